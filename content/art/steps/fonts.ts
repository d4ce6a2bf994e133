import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import subsetFont from 'subset-font';
import { FIRST, REST } from '../fonts/characters';
import type { Step } from './Step';
import { clear, save } from './save';

const need = createRequire(import.meta.url);

/** By the names that texts use: one for reading, one for titles, buttons and numbers. */
const FONTS = {
  ruizi: ['@fontsource/noto-sans-sc', 'noto-sans-sc-chinese-simplified-500-normal'],
  hy: ['@fontsource/zcool-qingke-huangyou', 'zcool-qingke-huangyou-chinese-simplified-400-normal'],
};

/** Each font in two files: `hy.woff2` for the way to the home screen, `hy-rest.woff2` for later. */
export const fonts: Step = {
  sources: ['fonts', 'steps/fonts.ts'],
  async build(files) {
    clear(files, 'font');
    for (const [name, [pack, file]] of Object.entries(FONTS)) {
      const folder = dirname(need.resolve(`${pack}/package.json`));
      const whole = readFileSync(join(folder, 'files', `${file}.woff2`));
      const cut = (characters: Set<string>): Promise<Buffer> =>
        subsetFont(whole, [...characters].join(''), { targetFormat: 'woff2' });
      save(files, `font/${name}.woff2`, await cut(FIRST));
      save(files, `font/${name}-rest.woff2`, await cut(REST));
      save(files, `font/${name}-licence.txt`, readFileSync(join(folder, 'LICENSE')));
    }
  },
};
