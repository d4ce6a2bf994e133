import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import subsetFont from 'subset-font';
import { FIRST, LATIN, REST, WELCOME, without } from '../fonts/characters';
import type { Step } from './Step';
import { clear, save } from './save';

const need = createRequire(import.meta.url);

/** By the names that texts use: one for reading, one for titles, buttons and numbers. */
const FONTS: Record<string, [pack: string, file: string]> = {
  ruizi: ['@fontsource/noto-sans-sc', 'noto-sans-sc-chinese-simplified-500-normal'],
  hy: ['@fontsource/zcool-qingke-huangyou', 'zcool-qingke-huangyou-chinese-simplified-400-normal'],
};

/** Numbers and letters of titles: those of `hy` are hard to tell apart, 5 from S and 0 from O. */
const NUMBERS = ['@fontsource/saira-condensed', 'saira-condensed-latin-700-normal'] as const;

/** What comes after the sign-in screen, and later. */
const LATER = { first: FIRST, rest: REST };

/** Each font in three files: `hy.woff2` for the sign-in screen, `hy-first.woff2` and `hy-rest.woff2` for later. */
export const fonts: Step = {
  sources: ['fonts', 'steps/fonts.ts'],
  async build(files) {
    clear(files, 'font');
    // texts with these signs are drawn anew when their part has arrived
    for (const [part, characters] of Object.entries(LATER)) {
      save(files, `font/${part}.txt`, Buffer.from([...characters].join('')));
    }
    const cut = async (name: string, [pack, file]: readonly [string, string], parts: Record<string, Set<string>>) => {
      const folder = dirname(need.resolve(`${pack}/package.json`));
      const whole = readFileSync(join(folder, 'files', `${file}.woff2`));
      for (const [part, characters] of Object.entries(parts))
        save(files, `font/${part}.woff2`, await subsetFont(whole, [...characters].join(''), { targetFormat: 'woff2' }));
      save(files, `font/${name}-licence.txt`, readFileSync(join(folder, 'LICENSE')));
    };
    for (const [name, source] of Object.entries(FONTS)) {
      const now = name === 'hy' ? without(WELCOME, LATIN) : WELCOME;
      await cut(name, source, { [name]: now, [`${name}-first`]: FIRST, [`${name}-rest`]: REST });
    }
    await cut('hy-numbers', NUMBERS, { 'hy-numbers': LATIN });
  },
};
