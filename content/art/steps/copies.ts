import { pictures } from '../copies/pictures';
import { screens } from '../copies/screens';
import { voices } from '../copies/voices';
import { photos, recipes } from '../pictures/list';
import type { Recipe } from '../recipes/Recipe';
import type { Step } from './Step';
import { save } from './save';

const all = (): [address: string, made: string | Recipe][] => {
  const own = new Set(photos.map(([address]) => address));
  return [...screens, ...pictures(), ...voices(), ...recipes].filter(([address]) => !own.has(address));
};

/** One address a line. */
const write = (entries: [string, string | Recipe][]): string =>
  `{\n${[...new Map(entries)].map(([address, made]) => ` ${JSON.stringify(address)}: ${JSON.stringify(made)}`).join(',\n')}\n}`;

/** Tells the client's build which addresses share a file, and which pictures it makes by itself. */
export const copies: Step = {
  sources: ['steps/copies.ts'],
  facts: all,
  async build(files) {
    save(files, 'copies.json', write(all()));
  },
};
