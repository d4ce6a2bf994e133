import { pictures } from '../copies/pictures';
import { screens } from '../copies/screens';
import { voices } from '../copies/voices';
import type { Step } from './Step';
import { save } from './save';

const all = (): [address: string, file: string][] => [...screens, ...pictures(), ...voices()];

/** Tells the client's build which addresses share a file. */
export const copies: Step = {
  sources: ['steps/copies.ts'],
  facts: all,
  async build(files) {
    save(files, 'copies.json', JSON.stringify(Object.fromEntries(all()), null, 1));
  },
};
