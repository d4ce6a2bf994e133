import { type ConstName, constTable } from '../tables/t_const';
import { StringUtil } from '../values/StringUtil';

/** Named constants of the game's rules. What the table lacks reads as empty. */
export class ConstConfig {
  static getList(name: ConstName): string {
    return constTable.get(name)?.list ?? '';
  }
  static getMap(name: ConstName): string {
    return constTable.get(name)?.map ?? '';
  }
  static getStr(name: ConstName): string {
    return constTable.get(name)?.text ?? '';
  }
  static getValue(name: ConstName): number {
    return constTable.get(name)?.value ?? 0;
  }
  static getValue2(name: ConstName): number {
    return constTable.get(name)?.value2 ?? 0;
  }
  static getValue3(name: ConstName): number {
    return constTable.get(name)?.value3 ?? 0;
  }
  /** The number that a map text gives a key. */
  static getMapValue(name: ConstName, key: number): number {
    const pair = StringUtil.split(ConstConfig.getMap(name)).find(([first]) => Number(first) === key);
    return Number(pair?.[1] ?? 0);
  }
}
