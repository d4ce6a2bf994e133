/*
 * Photographs figures from their .glb files and stores a picture of each kind listed in
 * `PORTRAIT`, plus a jointed puppet for pictures without a backdrop. `build` finds the figures and
 * clears the old pictures; `portray` can also be called alone for a few names, and then clears
 * nothing. Several workers share one queue of names, each with its own studio.
 */
import { readdirSync } from 'node:fs';
import sharp from 'sharp';
import { crew, everybody, heroes } from '../cast/cast';
import { openStudio } from '../studio/browser';
import { PORTRAIT, poseOf } from '../studio/portrait';
import { puppet } from '../studio/puppet';
import type { Step } from './Step';
import { clear, save } from './save';
import { glbFolder } from './sculpt';

const CAMERAS = 4;

/** Pictures of everybody: heads for lists, whole figures for cards and dialogues. */
export const portraits: Step = {
  sources: ['cast', 'figure', 'geo', 'look', 'studio', 'steps/portraits.ts'],
  async build(files) {
    const folder = await glbFolder();
    // Sculpting doesn't empty this folder, so it may still hold figures that have left the cast;
    // the filter below drops them.
    const names = readdirSync(folder).map((file) => file.replace('.glb', ''));
    clear(files, 'icon/hero/icon', 'icon/hero/picture', 'spine');
    await portray(
      files,
      folder,
      names.filter((name) => name in everybody),
    );
  },
};

export async function portray(files: string, folder: string, names: readonly string[]): Promise<void> {
  const queue = [...names];
  const photograph = async (): Promise<void> => {
    const studio = await openStudio('stage', folder);
    // Taking a name is synchronous, so no two workers get the same one.
    for (let name = queue.shift(); name; name = queue.shift()) {
      const look = everybody[name];
      const { race } = look;
      const pose = 'weapon' in look ? poseOf(look.race) : undefined;
      // heroes are also shown large
      const [width, height] = name in heroes || name in crew ? [560, 720] : [400, 420];
      for (const [kind, { backdrop, quality, ...shot }] of Object.entries(PORTRAIT)) {
        const picture = await studio.shoot({
          url: `/${name}.glb`,
          ...shot,
          ...(backdrop ? { race } : pose),
          light: race,
          type: 'image/png',
        });
        // The name ends in .png, but the content is WebP on both paths below.
        const address = `icon/hero/${kind}/${name}.png`;
        const webp = { quality, alphaQuality: 70, effort: 6 };
        if (backdrop) {
          save(files, address, await sharp(picture).webp(webp).toBuffer());
          continue;
        }
        // cut out closely, so that each figure fills its place
        const cut = await sharp(picture).trim({ threshold: 12 }).toBuffer({ resolveWithObject: true });
        const { data, info } = await sharp(cut.data)
          .resize(width, height, { fit: 'inside' })
          .webp(webp)
          .toBuffer({ resolveWithObject: true });
        save(files, address, data);
        // One factor serves both axes, because `inside` keeps the proportions: a cut of 1000 by
        // 1200 fitted into 560 by 720 becomes 560 by 672, scale 0.56. Trim offsets are negative,
        // so with 100 pixels cut off at the left, a joint at x 300 moves to (300 - 100) * 0.56 =
        // 112.
        const scale = info.width / cut.info.width;
        const place = ([x, y]: [number, number]): [number, number] => [
          (x + (cut.info.trimOffsetLeft ?? 0)) * scale,
          (y + (cut.info.trimOffsetTop ?? 0)) * scale,
        ];
        const joints = Object.fromEntries(
          Object.entries(await studio.joints()).map(([joint, at]) => [joint, place(at)]),
        );
        // The picture's path is relative to `spine`, where the puppet is saved.
        const figure = puppet(`../${address}`, info.width, info.height, joints);
        if (figure) save(files, `spine/${name}.json`, JSON.stringify(figure));
      }
    }
    await studio.close();
  };
  // The count is fixed before a worker takes a name; an empty list opens no studio.
  await Promise.all(Array.from({ length: Math.min(CAMERAS, queue.length) }, photograph));
}
