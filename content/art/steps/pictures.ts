import { effects, TINT } from '../fx/effects';
import { photos } from '../pictures/list';
import { Photographer } from '../pictures/Photographer';
import type { Step } from './Step';
import { save } from './save';
import { glbFolder } from './sculpt';

const CAMERAS = 4;

/** Takes these pictures of the lists, several at a time; `shown` is told of each. */
export async function photograph(
  files: string,
  wanted: typeof photos,
  shown?: (address: string, picture: Buffer) => void,
): Promise<void> {
  const models = await glbFolder();
  const queue = [...wanted];
  const work = async (): Promise<void> => {
    const photographer = await Photographer.open(models);
    for (let next = queue.shift(); next; next = queue.shift()) {
      const [address, photo] = next;
      const picture = await photographer.take(photo);
      save(files, address, picture);
      shown?.(address, picture);
    }
    await photographer.close();
  };
  await Promise.all(Array.from({ length: Math.min(CAMERAS, wanted.length) }, work));
}

/** What panels and tables show besides the heroes' portraits: banners, places, things, badges. */
export const pictures: Step = {
  sources: [
    'pictures',
    'props',
    'cast',
    'figure',
    'geo',
    'fx/atlas.ts',
    'fx/player.ts',
    'fx/sprites.ts',
    'look',
    'maps',
    'studio/scene.ts',
    'steps/pictures.ts',
  ],
  // most effects are in no picture, and all pictures take many minutes
  facts: () => photos.flatMap(([, photo]) => (photo.effects ?? []).map(({ name, race }) => effects(TINT[race])[name])),
  build: (files) => photograph(files, photos),
};
