/** Cuts the fonts down to the characters that the game really shows. */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import subsetFont from 'subset-font';

const need = createRequire(import.meta.url);

/** Titles and numbers; running text; what stands in where the first lacks a character. */
export const FONTS = {
  display: 'zcool-qingke-huangyou/files/zcool-qingke-huangyou-chinese-simplified-400-normal.woff2',
  text: 'noto-sans-sc/files/noto-sans-sc-chinese-simplified-500-normal.woff2',
  bold: 'noto-sans-sc/files/noto-sans-sc-chinese-simplified-900-normal.woff2',
} as const;

/** Arrows, stars and circled numbers are in none of the fonts: use icons for them. */
export const LATIN =
  Array.from({ length: 95 }, (_, i) => String.fromCharCode(32 + i)).join('') +
  '，。！？、；：“”‘’（）《》【】…—·～％＋－×÷／「」￥©•';

/** The 3755 everyday characters (first level of GB 2312), for text that is not known at build time, such as chat. */
export function everyday(): string {
  const d = new TextDecoder('gb2312');
  const out: string[] = [];
  for (let hi = 0xb0; hi <= 0xd7; hi++)
    for (let lo = 0xa1; lo <= (hi === 0xd7 ? 0xf9 : 0xfe); lo++) out.push(d.decode(new Uint8Array([hi, lo])));
  return out.join('');
}

/** Characters that a font knows, read from its character map. */
export function covered(sfnt: Buffer): Set<number> {
  const out = new Set<number>();
  const n = sfnt.readUInt16BE(4);
  for (let i = 0; i < n; i++) {
    const e = 12 + i * 16;
    if (sfnt.toString('latin1', e, e + 4) !== 'cmap') continue;
    const o = sfnt.readUInt32BE(e + 8),
      m = sfnt.readUInt16BE(o + 2);
    for (let k = 0; k < m; k++) {
      const t = o + sfnt.readUInt32BE(o + 4 + k * 8 + 4),
        kind = sfnt.readUInt16BE(t);
      if (kind === 12)
        for (let g = 0; g < sfnt.readUInt32BE(t + 12); g++)
          for (let c = sfnt.readUInt32BE(t + 16 + g * 12); c <= sfnt.readUInt32BE(t + 20 + g * 12); c++) out.add(c);
      if (kind === 4) {
        const s = sfnt.readUInt16BE(t + 6) / 2;
        for (let g = 0; g < s; g++)
          for (
            let c = sfnt.readUInt16BE(t + 16 + s * 2 + g * 2);
            c <= sfnt.readUInt16BE(t + 14 + g * 2) && c < 0xffff;
            c++
          )
            out.add(c);
      }
    }
  }
  return out;
}

export async function buildFonts(out: string, text: string): Promise<Record<string, { kB: number; missing: number }>> {
  await mkdir(join(out, 'font'), { recursive: true });
  const chars = [...new Set(text + LATIN)].join('');
  const report: Record<string, { kB: number; missing: number }> = {};
  for (const [name, file] of Object.entries(FONTS)) {
    const full = await readFile(need.resolve(`@fontsource/${file}`));
    const known = covered((await subsetFont(full, chars, { targetFormat: 'truetype' })) as Buffer);
    const small = await subsetFont(full, chars, { targetFormat: 'woff2' });
    await writeFile(join(out, 'font', `${name}.woff2`), small);
    report[name] = { kB: small.length >> 10, missing: [...chars].filter((c) => !known.has(c.codePointAt(0)!)).length };
  }
  return report;
}
