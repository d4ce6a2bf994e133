import { heroRows } from '../cast/rows';
import { pictures } from '../copies/pictures';
import { screens } from '../copies/screens';
import type { Step } from './Step';
import { save } from './save';

/** Tells the client's build which addresses share a picture. */
export const copies: Step = {
  sources: ['copies', 'cast', 'steps/copies.ts'],
  facts: () => heroRows(),
  async build(files) {
    save(files, 'copies.json', JSON.stringify(Object.fromEntries([...screens, ...pictures()]), null, 1));
  },
};
