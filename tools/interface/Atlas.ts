/** Draws pictures and packs them into the sheets of a package. */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { MaxRectsPacker as Packer } from 'maxrects-packer';
import sharp from 'sharp';
import type { ImageDescription } from '#engine/interface/packageFormat';
import type { ComponentNode } from './markup';
import type { Skin } from './theme/shapes';
import { skinOf } from './theme/skins';

const { MaxRectsPacker } = createRequire(import.meta.url)('maxrects-packer') as { MaxRectsPacker: typeof Packer };

/** Pixels for each design unit. */
export const RESOLUTION = 2;
const LARGEST = 2048;
const DRAWN = 'build/cache/skins';

export interface Picture {
  name: string;
  width: number;
  height: number;
  slice?: Skin['slice'];
  png: Buffer;
}

/** Drawn once and kept by what it shows: the theme changes seldom, panels all the time. */
async function draw(svg: string): Promise<Buffer> {
  const file = `${DRAWN}/${createHash('sha256').update(`${RESOLUTION}${svg}`).digest('hex').slice(0, 24)}.png`;
  if (existsSync(file)) return readFileSync(file);
  const png = await sharp(Buffer.from(svg), { density: 72 * RESOLUTION })
    .png({ compressionLevel: 2 })
    .toBuffer();
  mkdirSync(DRAWN, { recursive: true });
  writeFileSync(file, png);
  return png;
}

export async function drawSkin(name: string): Promise<Picture> {
  const skin = skinOf(name);
  return { name, width: skin.w, height: skin.h, slice: skin.slice, png: await draw(skin.svg) };
}

/** The frames of a clip: every layer is a skin whose alpha, scale and rotation run through the given values. */
export async function drawClip(component: ComponentNode): Promise<Picture[]> {
  const width = Number(component.set.w);
  const height = Number(component.set.h);
  const count = Number(component.set.frames);
  const layers = await Promise.all(
    component.children.map(async ({ skin: name, set }) => {
      const skin = skinOf(name!);
      const png = await draw(skin.svg);
      return {
        set,
        w: Number(set.w ?? skin.w),
        h: Number(set.h ?? skin.h),
        href: `data:image/png;base64,${png.toString('base64')}`,
      };
    }),
  );
  const frame = (time: number): string => {
    const images = layers.map(({ set, w, h, href }) => {
      const turn = `translate(${width / 2},${height / 2}) rotate(${valueAt(set.rotation, 0, time)}) scale(${valueAt(set.scale, 1, time)})`;
      return `<image href="${href}" x="${-w / 2}" y="${-h / 2}" width="${w}" height="${h}" opacity="${valueAt(set.alpha, 1, time)}" transform="${turn}"/>`;
    });
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${images.join('')}</svg>`;
  };
  return Promise.all(
    Array.from({ length: count }, async (_, i) => ({
      name: `${component.name}#${i}`,
      width,
      height,
      png: await draw(frame(i / count)),
    })),
  );
}

/** `0>1>0` runs through its values as time goes from 0 to 1. */
function valueAt(values: string | undefined, usual: number, time: number): number {
  const stops = values?.split('>').map(Number) ?? [usual];
  if (stops.length < 2) return stops[0]!;
  const place = time * (stops.length - 1);
  const before = Math.min(stops.length - 2, Math.floor(place));
  return stops[before]! + (stops[before + 1]! - stops[before]!) * (place - before);
}

export interface Sheets {
  /** Frames of all pictures by name. */
  images: Record<string, ImageDescription>;
  files: Buffer[];
}

export async function packSheets(pictures: Picture[]): Promise<Sheets> {
  const packer = new MaxRectsPacker(LARGEST, LARGEST, 2, {
    smart: true,
    pot: true,
    square: false,
    allowRotation: false,
  });
  for (const picture of [...pictures].sort((a, b) => (a.name < b.name ? -1 : 1))) {
    packer.add(picture.width * RESOLUTION, picture.height * RESOLUTION, picture);
  }
  const images: Sheets['images'] = {};
  const files = packer.bins.map((bin, sheet) => {
    const placed = bin.rects.map(({ x, y, data }) => ({ x, y, picture: data as Picture }));
    for (const { x, y, picture } of placed) {
      const frame: ImageDescription['f'] = [x / RESOLUTION, y / RESOLUTION, picture.width, picture.height];
      images[picture.name] = { t: 'image', a: sheet, f: frame, ...(picture.slice && { s: picture.slice }) };
    }
    return sharp({ create: { width: bin.width, height: bin.height, channels: 4, background: '#00000000' } })
      .composite(placed.map(({ x, y, picture }) => ({ input: picture.png, left: x, top: y })))
      .png({ compressionLevel: 9 })
      .toBuffer();
  });
  return { images, files: await Promise.all(files) };
}
