import { effectAtlas } from '../fx/atlas';
import { effects as sets, TINT } from '../fx/effects';
import type { Step } from './Step';
import { clear, save } from './save';

/** Hits, skills and states as numbers, in the colours of each race, and the sheet of their particles. */
export const effects: Step = {
  sources: ['fx', 'steps/effects.ts'],
  async build(files) {
    clear(files, 'effect');
    const all = Object.entries(TINT).flatMap(([race, tint]) =>
      Object.entries(sets(tint)).map(([name, effect]) => [`${name}_${race}`, effect] as const),
    );
    save(files, 'effect/effects.json', JSON.stringify(Object.fromEntries(all)));
    save(files, 'effect/sheet.png', await effectAtlas());
  },
};
