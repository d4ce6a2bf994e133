/*
 * Renders the interface's large pictures as WebP files in `screen`. One studio shoots all views
 * and then the terrace; harbour and rays need no studio and are made after it is closed. Files
 * that a shot loads by address must be put into `studio.files` before that shot.
 */
import sharp from 'sharp';
import { writeStill } from '../figure/glb';
import { effectAtlas } from '../fx/atlas';
import { prow } from '../maps/prow';
import { openStudio } from '../studio/browser';
import { buildSet } from '../studio/sets';
import { DECK, rays, VIEWS } from '../studio/views';
import { harbour } from '../title/harbour';
import type { Step } from './Step';
import { clear, save } from './save';
import { glbFolder } from './sculpt';

/** Backgrounds and banners of the interface. */
export const screens: Step = {
  sources: [
    'maps',
    'cast/roster.ts',
    'look',
    'studio/scene.ts',
    'studio/sets.ts',
    'studio/views.ts',
    'steps/screens.ts',
  ],
  async build(files) {
    clear(files, 'screen');
    const studio = await openStudio('scene', await glbFolder());
    studio.files.set('/sheet.png', await effectAtlas());
    // Views with actors keep their full brightness; those without are dimmed to 80 %.
    for (const [name, { ground, width, height, horizon, sky, camera, actors }] of Object.entries(VIEWS)) {
      // The set is built in the same studio that shoots it, so the views are handled one after
      // another.
      const set = await buildSet(studio, ground, width, height, horizon, sky);
      // the interface lies on top: a little less light
      const shot = sharp(await studio.shoot({ ...set, actors, camera })).modulate({
        brightness: actors.length ? 1 : 0.8,
      });
      save(files, `screen/${name}.webp`, await shot.webp({ quality: 78, effort: 6 }).toBuffer());
    }
    // Added only now, since it is made for the `DECK` shot that follows.
    studio.files.set('/prow.glb', await writeStill('prow', prow(false)));
    save(
      files,
      'screen/terrace.webp',
      await sharp(await studio.shoot(DECK))
        .webp({ quality: 80, effort: 6 })
        .toBuffer(),
    );
    await studio.close();
    save(files, 'screen/harbour.webp', await sharp(harbour()).webp({ quality: 80, effort: 6 }).toBuffer());
    for (const [name, colour] of [
      ['raysGold', '#ffc44a'],
      ['raysBlue', '#7a9ae8'],
    ]) {
      save(files, `screen/${name}.webp`, await sharp(rays(colour)).webp({ quality: 70, effort: 6 }).toBuffer());
    }
  },
};
