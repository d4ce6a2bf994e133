import { readdirSync } from 'node:fs';
import sharp from 'sharp';
import { everybody, heroes } from '../cast/cast';
import { openStudio } from '../studio/browser';
import { PORTRAIT, POSES } from '../studio/portrait';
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
      const studio = await openStudio('stage', folder);
      for (let name = queue.shift(); name; name = queue.shift()) {
        const look = everybody[name];
        const { race } = look;
        const pose = 'weapon' in look ? POSES[look.weapon] : undefined;
        // heroes are also shown large
        const [width, height] = name in heroes ? [560, 720] : [400, 420];
        for (const [kind, { backdrop, quality, ...shot }] of Object.entries(PORTRAIT)) {
          const picture = await studio.shoot({
            url: `/${name}.glb`,
            ...shot,
            ...(backdrop ? { race } : pose),
            light: race,
            type: 'image/png',
          });
          // figures without surroundings are cut out closely, so that each fills its place
          const cut = backdrop
            ? sharp(picture)
            : sharp(picture).trim({ threshold: 12 }).resize(width, height, { fit: 'inside' });
          const webp = cut.webp({ quality, alphaQuality: 70, effort: 6 });
          save(files, `icon/hero/${kind}/${name}.png`, await webp.toBuffer());
        }
      }
      await studio.close();
    };
    await Promise.all(Array.from({ length: CAMERAS }, photograph));
  },
};
