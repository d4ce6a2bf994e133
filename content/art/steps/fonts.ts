import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import subsetFont from 'subset-font';
import { EARLY, LATE, LATIN, WELCOME, WELCOME_TITLES, without } from '../fonts/characters';
import type { Step } from './Step';
import { clear, save } from './save';

const need = createRequire(import.meta.url);

const partsAfter = (start: Set<string>): Record<string, Set<string>> =>
  Object.fromEntries([['', start], ...[...EARLY, ...LATE].map((signs, i) => [`-${i}`, without(signs, start)])]);

interface Font {
  pack: string;
  file: string;
  /** By the ending of the file: what the sign-in screen needs, and the parts that follow. */
  parts: Record<string, Set<string>>;
}

/** By the names that texts use. */
const FONTS: Record<string, Font> = {
  // for reading
  ruizi: {
    pack: '@fontsource/noto-sans-sc',
    file: 'noto-sans-sc-chinese-simplified-500-normal',
    parts: partsAfter(WELCOME),
  },
  // for titles and large buttons
  hy: {
    pack: '@fontsource/zcool-qingke-huangyou',
    file: 'zcool-qingke-huangyou-chinese-simplified-400-normal',
    parts: partsAfter(WELCOME_TITLES),
  },
  // for numbers, also those of titles: `hy` draws 5 like S and 0 like O
  num: { pack: '@fontsource/saira-condensed', file: 'saira-condensed-latin-700-normal', parts: { '': LATIN } },
};

/** A line a part; an empty one stands after those that are needed early. */
const partList = (): string =>
  [EARLY, LATE].map((parts) => parts.map((signs) => [...signs].join('')).join('\n')).join('\n\n');

export const fonts: Step = {
  sources: ['fonts', 'steps/fonts.ts'],
  async build(files) {
    clear(files, 'font');
    // the game asks for the part that holds a sign, and draws the texts anew when it has arrived
    save(files, 'font/parts.txt', partList());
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
