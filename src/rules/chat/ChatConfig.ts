import { Lang } from '#core/config/Lang';
import { type ProvinceRow, provinceTable } from '#core/tables/t_province';

const names = (prefix: string, count: number): string[] => Array.from({ length: count }, (_, i) => prefix + (i + 1));
const EXPRESSIONS = names('biaoqing', 24);
const VIP_EXPRESSIONS = names('guizu', 15);

/** What the chat reads from tables. */
export class ChatConfig {
  /** The names of all expressions. */
  static getExp(isVip = false): readonly string[] {
    return isVip ? VIP_EXPRESSIONS : EXPRESSIONS;
  }
  /** One row of each province. */
  static getProvinces(): ProvinceRow[] {
    const rows = provinceTable.all();
    return rows.filter(({ provinceId }, i) => rows.findIndex((row) => row.provinceId === provinceId) === i);
  }
  /** The first city that an address names. */
  static getTProvince(address: string): ProvinceRow | null {
    return provinceTable.all().find(({ city }) => address.includes(city.replace(Lang.get('市'), ''))) ?? null;
  }
}
