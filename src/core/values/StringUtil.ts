/*
 * Turns numbers, table texts and colour marks into what players read, and checks what they write.
 * Large numbers are shortened by cutting digits, with units that pass through Lang. Placeholders
 * are left to `fillPlaceholders`, forbidden words to the shared Filter.
 */
import { Lang } from '../config/Lang';
import { notices } from '../device/notices';
import { Color } from './Color';
import { Filter } from './Filter';
import { fillPlaceholders } from './placeholders';

const OPENING_COLOR = /<c\s*(\d{1,9})\s*>/g;
const CLOSING_COLOR = /<\/c\s*\d{1,9}\s*>/g;
/**
 * The position matters: 0 to 9 are the digits, 10 to 13 the units ten, hundred, thousand and ten
 * thousand.
 */
const NUMERALS = '零一二三四五六七八九十百千万';

/** Cuts digits off instead of rounding: players must never read more than they have. */
function cut(value: number, places: number): number {
  // Ten places absorb the noise of floating point: 28.999999999999996 becomes 29 and is not cut to
  // 28.
  const [whole, fraction = ''] = value.toFixed(10).split('.');
  return Number(`${whole}.${fraction.slice(0, places)}`);
}

export class StringUtil {
  static isEmpty(text: string | null | undefined): boolean {
    return !text;
  }

  /** The lists of the tables: `1#2&3#4` gives [[1, 2], [3, 4]] as texts. */
  static split(text: string | null | undefined, between = '&', within = '#'): string[][] {
    return text ? text.split(between).map((entry) => entry.split(within)) : [];
  }
  static repeat(text: string, times: number): string {
    // `repeat` throws on a negative count, so that becomes an empty text.
    return text.repeat(Math.max(0, times));
  }
  static formatNum(value: number, digits: number): string {
    return String(value).padStart(digits, '0');
  }
  /** Display width: latin signs count one, others two. */
  static getWorldNum(text: string): number {
    let width = 0;
    for (let i = 0; i < text.length; i++) width += text.charCodeAt(i) > 255 ? 2 : 1;
    return width;
  }
  static format(text: string | null | undefined, ...values: unknown[]): string {
    return text ? fillPlaceholders(text, values) : '';
  }
  /** `<c2>...</c2>` is the second colour of the palette. */
  static color(text: unknown, ...values: unknown[]): string {
    // Colours are replaced before the values go in, so marks inside a value stay as they are. An
    // unknown colour number gives white.
    const marked = String(text)
      .replace(
        OPENING_COLOR,
        (_, index: string) => `<font color='${Color.getStrColor(Number(index)) ?? Color.Color_1}'>`,
      )
      .replace(CLOSING_COLOR, '</font>');
    return values.length ? fillPlaceholders(marked, values) : marked;
  }

  /** Whole up to a million, then 万 and 亿. */
  static formatNumber(value: number, places = 2): string {
    if (value >= 1e8) return cut(value / 1e8, places) + Lang.get('亿');
    // No decimals here, whatever `places` says: 1234567 gives 123万.
    if (value >= 1e6) return Math.floor(value / 1e4) + Lang.get('万');
    return String(value);
  }
  /** The same, with 万 from ten thousand on. */
  static formatNumber3(value: number, places = 2): string {
    // 12345 gives 1.23万; from a million on `formatNumber` takes over.
    if (value >= 1e4 && value < 1e6) return cut(value / 1e4, places) + Lang.get('万');
    return StringUtil.formatNumber(value, places);
  }
  static formatNumber2(value: number): string {
    if (value >= 1e6) return `${Math.floor(value / 1e6)}M`;
    return value >= 1000 ? `${Math.floor(value / 1000)}K` : String(value);
  }

  static getItem(index: number): string {
    return NUMERALS[index] ? Lang.get(NUMERALS[index]) : '';
  }
  static getChineseNum(value: number | null | undefined): string {
    if (value == null || Number.isNaN(value)) return '0';
    if (value < 0) return String(value);
    if (value <= 10) return StringUtil.getItem(value);
    const digits = [...String(Math.floor(value))].reverse();
    const written = digits.map((digit, place) => {
      // Digits run from the right, so place 1 gets ten and place 4 ten thousand; a zero gets no
      // unit. 105 is written 一百零五.
      const unit = digit !== '0' && place > 0 ? StringUtil.getItem(10 + ((place - 1) % 4)) : '';
      return StringUtil.getItem(Number(digit)) + unit;
    });
    const zero = StringUtil.getItem(0);
    const text = written
      .reverse()
      .join('')
      .replace(new RegExp(`${zero}+`, 'g'), zero);
    // A zero at the end is not spoken: 110 gives 一百一十.
    const tidy = text.endsWith(zero) ? text.slice(0, -zero.length) : text;
    const ten = StringUtil.getItem(10);
    // A leading 一十 is shortened, so 12 gives 十二.
    return tidy.startsWith(StringUtil.getItem(1) + ten) ? tidy.slice(StringUtil.getItem(1).length) : tidy;
  }

  static trimAll(text: string | null | undefined): string {
    return text ? text.replace(/\s+/g, '') : '';
  }
  static getValidString(text: string | null | undefined): string {
    return Filter.ins.filter(text, '*');
  }
  /** Names may not contain spaces and punctuation marks; with `isName` off they are allowed. */
  static checkBlackWord(text: string, tells = true, isName = true): boolean {
    // `isName` decides whether spaces and punctuation marks are masked too, and any mask makes the
    // text fail.
    if (Filter.ins.isClean(text, isName)) return true;
    if (tells) notices.roll(Lang.get('含有非法字符'));
    return false;
  }
}
