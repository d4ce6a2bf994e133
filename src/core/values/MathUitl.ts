import { Lang } from '../config/Lang';
import { MathUtil } from './MathUtil';

/** Where each unit begins, and by what it divides. */
const UNITS = [
  { from: 1e12, unit: '万亿', most: 3 },
  { from: 1e8, unit: '亿', most: 3 },
  { from: 1e5, unit: '万', most: 2 },
] as const;

/** The same helpers, with numbers of four significant digits. */
export class MathUitl extends MathUtil {
  static override formatNum(given: number | string): string {
    const value = Number(given);
    const found = UNITS.find(({ from }) => value >= from);
    if (!found) return String(given);
    const places = Math.max(0, found.most - Math.floor(Math.log10(value / found.from) + 1e-9));
    const divisor = found.unit === '万' ? 1e4 : found.from;
    const factor = 10 ** places;
    return Math.round((value / divisor) * factor) / factor + Lang.get(found.unit);
  }
}
