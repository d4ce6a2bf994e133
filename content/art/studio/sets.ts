/** Grounds with their distance, ready to be photographed. */
import sharp from 'sharp';
import { writeStill } from '../figure/glb';
import { type Ground, ground } from '../maps/grounds';
import { Painting } from '../maps/Painting';
import { TILE } from '../maps/scenery';
import { PLACES } from '../maps/skyline';
import type { Studio } from './browser';
import type { SceneShot } from './scene';

/** Puts a ground and a sky of the picture's size into the studio. `horizon` is its height in the picture, from 0 at the top, and `sky` the part of the skyline that is seen, 0 left to 1 right. */
export async function buildSet(
  studio: Studio<SceneShot>,
  kind: Ground,
  width: number,
  height: number,
  horizon = 0.42,
  sky = 0.5,
): Promise<Pick<SceneShot, 'width' | 'height' | 'ground' | 'back' | 'air'>> {
  const { air, paint, seed } = PLACES[kind];
  // the skyline is drawn for a wide wall: show its middle, so high that its foot lies on the horizon
  const scale = Math.max(width / 2048, (height * (horizon + 0.06)) / 640);
  const painting = new Painting(2048, 640, seed);
  paint(painting);
  const wall = await sharp(painting.haze(air.fog).finish())
    .resize(Math.round(2048 * scale))
    .toBuffer();
  const left = Math.max(0, Math.round((2048 * scale - width) * sky));
  const seen = await sharp(wall)
    .extract({ left, top: 0, width, height: Math.min(height, Math.floor(640 * scale)) })
    .toBuffer();
  const back = await sharp({ create: { width, height, channels: 3, background: air.fog } })
    .composite([{ input: seen, left: 0, top: 0 }])
    .png()
    .toBuffer();
  studio.files.set(`/${kind}.png`, back);
  studio.files.set(`/${kind}.glb`, await writeStill(kind, ground(kind)));
  return {
    width,
    height,
    air,
    back: `/${kind}.png`,
    ground: { url: `/${kind}.glb`, length: TILE.length, from: -3, to: 1 },
  };
}
