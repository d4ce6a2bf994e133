/** Draws pictures and packs them into the sheets of a package. */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { MaxRectsPacker as Packer } from 'maxrects-packer';
import sharp from 'sharp';
import type { ImageDescription } from '#engine/interface/packageFormat';
import type { Skin } from './theme/shapes';
import { skinOf } from './theme/skins';

const { MaxRectsPacker } = createRequire(import.meta.url)('maxrects-packer') as { MaxRectsPacker: typeof Packer };

/** Pixels for each design unit. */
export const RESOLUTION = 2;
const LARGEST = 2048;
const CACHE = 'build/cache/skins';
/** Sheets are packed by this code, so a change here packs them anew. */
const CODE = readFileSync(new URL(import.meta.url), 'utf8');
/** Half the size of a PNG without a visible difference. Browsers recognise the format by the content. */
const SHEET = { nearLossless: true, quality: 20, effort: 5 };

export interface Picture {
  name: string;
  width: number;
  height: number;
  slice?: Skin['slice'];
  /** Everything that decides how it looks. */
  source: string;
  draw(): Promise<Buffer>;
}

const keyOf = (...parts: unknown[]): string =>
  createHash('sha256')
    .update(JSON.stringify([RESOLUTION, ...parts]))
    .digest('hex')
    .slice(0, 24);

/** Drawn pictures are cached, since the theme changes seldom and panels often. */
async function draw(svg: string): Promise<Buffer> {
  const file = `${CACHE}/${keyOf(svg)}.png`;
  if (existsSync(file)) return readFileSync(file);
  const png = await sharp(Buffer.from(svg), { density: 72 * RESOLUTION })
    .png({ compressionLevel: 2 })
    .toBuffer();
  mkdirSync(CACHE, { recursive: true });
  writeFileSync(file, png);
  return png;
}

export function skinPicture(name: string): Picture {
  const { w, h, slice, svg } = skinOf(name);
  return { name, width: w, height: h, slice, source: svg, draw: () => draw(svg) };
}

export interface Sheets {
  /** Frames of all pictures by name. */
  images: Record<string, ImageDescription>;
  files: Buffer[];
}

/** Packs pictures as densely as possible, and only again if they have changed. */
export async function packSheets(pictures: Picture[]): Promise<Sheets> {
  if (!pictures.length) return { images: {}, files: [] };
  const sorted = [...pictures].sort((a, b) => (a.name < b.name ? -1 : 1));
  const memory = `${CACHE}/${keyOf(
    CODE,
    sorted.map(({ name, slice, source }) => [name, slice, source]),
  )}`;
  if (existsSync(`${memory}.json`)) {
    const { images, count } = JSON.parse(readFileSync(`${memory}.json`, 'utf8'));
    return { images, files: Array.from({ length: count }, (_, i) => readFileSync(`${memory}.${i}.webp`)) };
  }
  const sheets = await pack(sorted);
  mkdirSync(CACHE, { recursive: true });
  for (const [i, file] of sheets.files.entries()) writeFileSync(`${memory}.${i}.webp`, file);
  writeFileSync(`${memory}.json`, JSON.stringify({ images: sheets.images, count: sheets.files.length }));
  return sheets;
}

async function pack(pictures: Picture[]): Promise<Sheets> {
  const packer = new MaxRectsPacker(LARGEST, LARGEST, 2, {
    smart: true,
    pot: true,
    square: false,
    allowRotation: false,
  });
  for (const picture of pictures) packer.add(picture.width * RESOLUTION, picture.height * RESOLUTION, picture);
  const images: Sheets['images'] = {};
  const files = packer.bins.map(async (bin, sheet) => {
    const placed = bin.rects.map(({ x, y, data }) => ({ x, y, picture: data as Picture }));
    for (const { x, y, picture } of placed) {
      const frame: ImageDescription['f'] = [x / RESOLUTION, y / RESOLUTION, picture.width, picture.height];
      images[picture.name] = { t: 'image', a: sheet, f: frame, ...(picture.slice && { s: picture.slice }) };
    }
    const layers = placed.map(async ({ x, y, picture }) => ({ input: await picture.draw(), left: x, top: y }));
    return sharp({ create: { width: bin.width, height: bin.height, channels: 4, background: '#00000000' } })
      .composite(await Promise.all(layers))
      .webp(SHEET)
      .toBuffer();
  });
  return { images, files: await Promise.all(files) };
}
