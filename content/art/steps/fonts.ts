import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import subsetFont from 'subset-font';
import { FIRST, LATIN, REST, WELCOME, without } from '../fonts/characters';
import type { Step } from './Step';
import { clear, save } from './save';

const need = createRequire(import.meta.url);

const LATER = { '-first': FIRST, '-rest': REST };

interface Font {
  pack: string;
  file: string;
  /** By the ending of the file: what the sign-in screen needs, what comes after it, and later. */
  parts: Record<string, Set<string>>;
}

/** By the names that texts use. */
const FONTS: Record<string, Font> = {
  // for reading
  ruizi: {
    pack: '@fontsource/noto-sans-sc',
    file: 'noto-sans-sc-chinese-simplified-500-normal',
    parts: { '': WELCOME, ...LATER },
  },
  // for titles and large buttons
  hy: {
    pack: '@fontsource/zcool-qingke-huangyou',
    file: 'zcool-qingke-huangyou-chinese-simplified-400-normal',
    parts: { '': without(WELCOME, LATIN), ...LATER },
  },
  // for numbers, also those of titles: `hy` draws 5 like S and 0 like O
  num: { pack: '@fontsource/saira-condensed', file: 'saira-condensed-latin-700-normal', parts: { '': LATIN } },
};

export const fonts: Step = {
  sources: ['fonts', 'steps/fonts.ts'],
  async build(files) {
    clear(files, 'font');
    // texts with these signs are drawn anew when their part has arrived
    for (const [part, characters] of Object.entries({ first: FIRST, rest: REST })) {
      save(files, `font/${part}.txt`, Buffer.from([...characters].join('')));
    }
    for (const [name, { pack, file, parts }] of Object.entries(FONTS)) {
      const folder = dirname(need.resolve(`${pack}/package.json`));
      const whole = readFileSync(join(folder, 'files', `${file}.woff2`));
      for (const [ending, characters] of Object.entries(parts)) {
        const cut = await subsetFont(whole, [...characters].join(''), { targetFormat: 'woff2' });
        save(files, `font/${name}${ending}.woff2`, cut);
      }
      save(files, `font/${name}-licence.txt`, readFileSync(join(folder, 'LICENSE')));
    }
  },
};
