/** The game's fonts, and the widths of their signs, so that texts break alike with and without a browser. */
import { readFileSync } from 'node:fs';
import opentype from 'opentype.js';
import type { FontMetrics } from '#engine/stage/textLayout';

const FOLDER = 'node_modules/@fontsource';
export const fontFiles = {
  ruizi: 'noto-sans-sc/files/noto-sans-sc-chinese-simplified-500-normal',
  hy: 'zcool-qingke-huangyou/files/zcool-qingke-huangyou-chinese-simplified-400-normal',
  /** Numbers and letters, also those of titles. */
  num: 'saira-condensed/files/saira-condensed-latin-700-normal',
};

/**
 * Widths are fractions of the font size, rounded to three decimals.
 */
function measure(file: string): FontMetrics {
  const bytes = readFileSync(`${FOLDER}/${file}.woff`);
  // A Buffer can be a view into a larger block of memory, so just the bytes of this file are cut
  // out.
  const font = opentype.parse(bytes.buffer.slice(bytes.byteOffset, bytes.byteOffset + bytes.length));
  const width = (char: string): number => Number((font.charToGlyph(char).advanceWidth! / font.unitsPerEm).toFixed(3));
  const cjk = width('升');
  const other: Record<string, number> = {};
  // Only signs that the font has and that differ from `cjk` are listed, which keeps the table
  // small.
  for (let code = 0xa0; code < 0x3000; code++) {
    const char = String.fromCharCode(code);
    if (font.charToGlyphIndex(char) && width(char) !== cjk) other[code] = width(char);
  }
  // The printable signs from 32 to 126, placed by code minus 32: `A`, 65, is at 33.
  return { cjk, ascii: Array.from({ length: 95 }, (_, i) => width(String.fromCharCode(32 + i))), other };
}

const reading = measure(fontFiles.ruizi);
const { ascii } = measure(fontFiles.num);

/**
 * `hy` and `num` share the Latin widths of the number font; `num` takes its other widths from
 * `ruizi`.
 */
export const fontMetrics: Record<string, FontMetrics> = {
  ruizi: reading,
  hy: { ...measure(fontFiles.hy), ascii },
  num: { ...reading, ascii },
};
