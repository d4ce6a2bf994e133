import { Lang } from '../config/Lang';
import { MathUtil } from './MathUtil';

/** From which power of ten on each unit is written, and with how many decimals there: each power more takes one away. */
const UNITS = [
  { from: 12, unit: '万亿', most: 3 },
  { from: 8, unit: '亿', most: 3 },
  { from: 5, unit: '万', most: 2 },
] as const;
const LAST_POWER = 15;

/** The same helpers, with numbers of four significant digits. */
export class MathUitl extends MathUtil {
  static override formatNum(given: number | string): string {
    const value = Number(given);
    const power = Math.min(LAST_POWER, String(Math.floor(Math.max(0, value))).length - 1);
    const found = UNITS.find(({ from }) => power >= from);
    if (!found) return String(given);
    const places = Math.max(0, found.most - (power - found.from));
    // the digits are rounded before the unit divides them: a half would get lost on the way
    return Math.round((value / 10 ** power) * 1000) / 10 ** places + Lang.get(found.unit);
  }
}
