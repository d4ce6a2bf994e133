/** The painted distance as the party sees it: from the horizon up, in bright air. */
import sharp from 'sharp';
import { Painting } from '../../content/art/maps/Painting';
import type { Place } from '../../content/art/maps/skyline';
import type { Air } from './scene';

const WIDTH = 2048;
const HEIGHT = 640;
/** Where the haze begins that hides the foot of the picture. */
const HAZE = 0.8;
/** How much brighter than painted; more would let the client's glow burn it white. */
const BRIGHTER = 1.14;

export const brightAir = ({ air }: Place): Air => ({
  ...air,
  fog: air.fog.replace(/[0-9a-f]{2}/gi, (part) =>
    Math.min(255, Math.round(Number.parseInt(part, 16) * BRIGHTER))
      .toString(16)
      .padStart(2, '0'),
  ),
});

export function paintDistance({ air, paint, seed }: Place): Promise<Buffer> {
  const painting = new Painting(WIDTH, HEIGHT, seed);
  paint(painting);
  return sharp(painting.haze(air.fog, HAZE).finish()).linear(BRIGHTER, 0).webp({ quality: 80 }).toBuffer();
}
