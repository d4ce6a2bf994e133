/*
 * Sculpts everybody anew and stores the packed results under `model`, one or two files a figure.
 * The old folder is cleared only after sculpting has succeeded, so a failure there leaves the
 * committed files untouched.
 */
import { crew, heroes } from '../cast/cast';
import type { Step } from './Step';
import { clear, save } from './save';
import { sculptAll } from './sculpt';
import type { Sculpted } from './sculptor';

/** Bones, moves, faces and meshes of everybody. */
export const figures: Step = {
  sources: ['cast', 'figure', 'geo', 'convert', 'packed.ts', 'steps/figures.ts', 'steps/sculptor.ts'],
  async build(files) {
    const all = await sculptAll();
    clear(files, 'model');
    all.forEach((figure) => keep(files, figure));
  },
};

export function keep(files: string, { name, fig, full }: Sculpted): void {
  if (name in crew) return;
  save(files, `model/${name}.fig`, fig);
  // only heroes are looked at closely
  if (name in heroes) save(files, `model/${name}.full`, full);
}
