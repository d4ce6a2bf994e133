/** The painted distance as the party sees it: from the horizon up, in bright air. */
import sharp from 'sharp';
import { Painting } from '../../content/art/maps/Painting';
import type { Place } from '../../content/art/maps/skyline';
import type { Air } from './scene';

const WIDTH = 2048;
const HEIGHT = 640;
/** Where the haze begins that hides the foot of the picture. */
const HAZE = 0.8;
/** The highest row goes on upwards, where each star in it would be a line: stars begin this many rows lower. */
const BARE = 16;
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

export async function paintDistance({ air, paint, seed }: Place): Promise<Buffer> {
  const painting = new Painting(WIDTH, HEIGHT, seed);
  painting.isStill = false;
  paint(painting);
  const painted = sharp(painting.haze(air.fog, HAZE).finish()).linear(BRIGHTER, 0);
  const bright = await painted.png().toBuffer();
  const top = sharp(bright).extract({ left: 0, top: 0, width: WIDTH, height: BARE }).median(BARE);
  return sharp(bright)
    .composite([{ input: await top.toBuffer(), left: 0, top: 0 }])
    .webp({ quality: 80 })
    .toBuffer();
}

/** A tile of flat clouds in three tones, to be tinted by the air. */
export function paintClouds(): Promise<Buffer> {
  const tones = '.80 .86 .92 .97 1';
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="512" height="512"><filter id="clouds" x="0" y="0" width="1" height="1">
    <feTurbulence type="fractalNoise" baseFrequency="0.0117 0.0273" numOctaves="3" seed="4" stitchTiles="stitch"/>
    <feColorMatrix values="2.4 0 0 0 -.7  2.4 0 0 0 -.7  2.4 0 0 0 -.7  0 0 0 0 1"/>
    <feComponentTransfer><feFuncR type="discrete" tableValues="${tones}"/><feFuncG type="discrete" tableValues="${tones}"/><feFuncB type="discrete" tableValues=".84 .89 .94 .98 1"/></feComponentTransfer>
  </filter><rect width="512" height="512" filter="url(#clouds)"/></svg>`;
  return sharp(Buffer.from(svg)).blur(0.8).webp({ quality: 60 }).toBuffer();
}
