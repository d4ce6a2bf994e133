import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import subsetFont from 'subset-font';
import { FIRST, REST, WELCOME } from '../fonts/characters';
import type { Step } from './Step';
import { clear, save } from './save';

const need = createRequire(import.meta.url);

/** By the names that texts use: one for reading, one for titles, buttons and numbers. */
const FONTS = {
  ruizi: ['@fontsource/noto-sans-sc', 'noto-sans-sc-chinese-simplified-500-normal'],
  hy: ['@fontsource/zcool-qingke-huangyou', 'zcool-qingke-huangyou-chinese-simplified-400-normal'],
};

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
    for (const [name, [pack, file]] of Object.entries(FONTS)) {
      const folder = dirname(need.resolve(`${pack}/package.json`));
      const whole = readFileSync(join(folder, 'files', `${file}.woff2`));
      const cut = (characters: Set<string>): Promise<Buffer> =>
        subsetFont(whole, [...characters].join(''), { targetFormat: 'woff2' });
      save(files, `font/${name}.woff2`, await cut(WELCOME));
      for (const [part, characters] of Object.entries(LATER)) {
        save(files, `font/${name}-${part}.woff2`, await cut(characters));
      }
      save(files, `font/${name}-licence.txt`, readFileSync(join(folder, 'LICENSE')));
    }
  },
};
