/** Words as outlines, for titles that are pictures. */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import opentype from 'opentype.js';
import subsetFont from 'subset-font';

/**
 * Looked up when the module loads, so a missing font package fails at import and not at the first
 * title.
 */
const FONT = createRequire(import.meta.url).resolve(
  '@fontsource/zcool-qingke-huangyou/files/zcool-qingke-huangyou-chinese-simplified-400-normal.woff2',
);

/** SVG path data around one middle line. */
export interface Outlines {
  /**
   * Starts at x = 0 with the middle line at y = 0; callers move it into place with a transform.
   */
  path: string;
  width: number;
}
/** `sizes` are the heights of the characters, the last one counts for all that follow. */
export type Letters = (text: string, sizes: number[], gap?: number) => Outlines;

export async function openLetters(characters: string): Promise<Letters> {
  // The font file is woff2, and the parser below needs plain TrueType data.
  const sfnt = await subsetFont(readFileSync(FONT), characters, { targetFormat: 'truetype' });
  // A Buffer may be a window into a larger ArrayBuffer, so just its own bytes are cut out for the
  // parser.
  const font = opentype.parse(sfnt.buffer.slice(sfnt.byteOffset, sfnt.byteOffset + sfnt.length));
  return (text, sizes, gap = 0) => {
    let at = 0;
    let path = '';
    // Spreading splits by code point, so a character outside the basic plane stays whole and
    // counts once for its size.
    [...text].forEach((character, i) => {
      const size = sizes[Math.min(i, sizes.length - 1)];
      // The baseline goes 0.37 of the size below zero, 99.16 for size 268, so characters of
      // different sizes share a middle line.
      for (const { type, x1, y1, x2, y2, x, y } of font.getPath(character, at, size * 0.37, size).commands) {
        // Commands carry different numbers of coordinates, and the order here is the one SVG
        // expects. Comparing with undefined keeps coordinates that are 0.
        const numbers = [x1, y1, x2, y2, x, y].filter((v) => v !== undefined);
        path += `${type}${numbers.map((v) => v.toFixed(1)).join(' ')} `;
      }
      at += font.getAdvanceWidth(character, size) + gap;
    });
    // Takes off the gap added after the last character; empty text therefore gives a width of
    // -gap.
    return { path, width: at - gap };
  };
}

/** A word in one line, lit from above; its colours from top to bottom. */
export function word(letters: Letters, text: string, size: number, [top, middle, low, rim]: string[]): Buffer {
  // All measures follow the size: at 100 the margin is 18 and the widest stroke reaches out 10, so
  // the edge stays inside the picture.
  const { path, width } = letters(text, [size], size * 0.04);
  const margin = size * 0.18;
  const [w, h] = [Math.ceil(width + margin * 2), Math.ceil(size * 1.2)];
  const letter = `<path transform="translate(${margin} ${h / 2})" d="${path}"`;
  return Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}"><defs><linearGradient id="f" x1="0" y1="0" x2="0" y2="1">
    <stop offset="0" stop-color="${top}"/><stop offset=".5" stop-color="${middle}"/><stop offset="1" stop-color="${low}"/></linearGradient></defs>
    ${letter} fill="#0a0c26" stroke="#0a0c26" stroke-width="${size * 0.2}" stroke-linejoin="round"/>
    ${letter} fill="${rim}" stroke="${rim}" stroke-width="${size * 0.1}" stroke-linejoin="round"/>
    ${letter} fill="#141432" stroke="#141432" stroke-width="${size * 0.045}" stroke-linejoin="round"/>${letter} fill="url(#f)"/></svg>`);
}
