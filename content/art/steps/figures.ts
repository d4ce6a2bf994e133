import { crew, heroes } from '../cast/cast';
import type { Step } from './Step';
import { clear, save } from './save';
import { sculptAll } from './sculpt';

/** Bones, moves, faces and meshes of everybody. */
export const figures: Step = {
  sources: ['cast', 'figure', 'geo', 'convert', 'packed.ts', 'steps/figures.ts', 'steps/sculptor.ts'],
  async build(files) {
    const all = await sculptAll();
    clear(files, 'model');
    for (const f of all) {
      if (f.name in crew) continue;
      save(files, `model/${f.name}.fig`, f.fig);
      // only heroes are looked at closely
      if (f.name in heroes) save(files, `model/${f.name}.full`, f.full);
    }
  },
};
