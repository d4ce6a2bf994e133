import { constTable } from '../tables/t_const';
import { StringUtil } from '../values/StringUtil';

/** Named constants of the game's rules. What the table lacks reads as empty. */
export class ConstConfig {
  static getList(name: string): string {
    return constTable.get(name)?.list ?? '';
  }
  static getMap(name: string): string {
    return constTable.get(name)?.map ?? '';
  }
  static getStr(name: string): string {
    return constTable.get(name)?.text ?? '';
  }
  static getValue(name: string): number {
    return constTable.get(name)?.value ?? 0;
  }
  static getValue2(name: string): number {
    return constTable.get(name)?.value2 ?? 0;
  }
  static getValue3(name: string): number {
    return constTable.get(name)?.value3 ?? 0;
  }
  /** The number that a map text gives a key. */
  static getMapValue(name: string, key: number): number {
    const pair = StringUtil.split(ConstConfig.getMap(name)).find(([first]) => Number(first) === key);
    return Number(pair?.[1] ?? 0);
  }
}
