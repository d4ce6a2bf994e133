import { readdirSync } from 'node:fs';
import { everybody } from '../cast/cast';
import { openStudio } from '../studio/browser';
import { PORTRAIT } from '../studio/portrait';
import type { Step } from './Step';
import { clear, save } from './save';
import { glbFolder } from './sculpt';

const CAMERAS = 4;

/** Pictures of everybody: heads for lists, whole figures for cards and dialogues. */
export const portraits: Step = {
  sources: ['cast', 'figure', 'geo', 'look', 'studio', 'steps/portraits.ts'],
  async build(files) {
    const folder = await glbFolder();
    const queue = readdirSync(folder)
      .map((file) => file.replace('.glb', ''))
      .filter((name) => name in everybody);
    clear(files, 'icon/hero');
    const photograph = async (): Promise<void> => {
      const studio = await openStudio('content/art/studio/stage.ts', folder);
      for (let name = queue.shift(); name; name = queue.shift()) {
        const { race } = everybody[name];
        for (const [kind, { backdrop, ...shot }] of Object.entries(PORTRAIT)) {
          const picture = await studio.shoot({ url: `/${name}.glb`, ...shot, ...(backdrop && { race }), light: race });
          save(files, `icon/hero/${kind}/${name}.png`, picture);
        }
      }
      await studio.close();
    };
    await Promise.all(Array.from({ length: CAMERAS }, photograph));
  },
};
