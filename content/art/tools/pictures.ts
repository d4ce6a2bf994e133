/**
 * Makes pictures of the lists in `pictures/lists/`, stores them, and lays them out on a sheet in `build/art/`:
 *   npx tsx content/art/tools/pictures.ts CopyHall                  all of a package
 *   npx tsx content/art/tools/pictures.ts CopyHall/itemBanner201    what begins so
 */
import { mkdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp, { type OverlayOptions } from 'sharp';
import { addressOf, photos, recipes } from '../pictures/list';
import { type Copies, Draughtsman } from '../recipes/draw';
import { photograph } from '../steps/pictures';

const files = join(import.meta.dirname, '../files');
const wanted = process.argv.slice(2).map((name) => addressOf(name.includes('/') ? name : `${name}/`));
const asked = ([address]: [string, unknown]): boolean => wanted.some((name) => address.startsWith(name));
const made = new Map<string, Buffer>();

await photograph(files, photos.filter(asked), (address, picture) => {
  made.set(address, picture);
  console.log(address, `${(picture.length / 1024).toFixed(1)} KB`);
});
const copies: Copies = {
  ...(JSON.parse(readFileSync(join(files, 'copies.json'), 'utf8')) as Copies),
  ...Object.fromEntries(recipes),
};
const draughtsman = await Draughtsman.open(files, copies);
for (const [address, recipe] of recipes.filter(asked)) made.set(address, await draughtsman.draw(recipe));
// what only serves another picture needn't be looked at twice
for (const [, { layers = [] }] of recipes.filter(asked)) for (const { of = '' } of layers) made.delete(of);
if (!made.size) throw new Error(`no list names ${wanted.join(' or ')}`);

/** Side by side on the panels' navy, with name and size, in rows of this width. */
const WIDTH = 1500;
const sheet: OverlayOptions[] = [];
let [x, y, row] = [8, 8, 0];
for (const [address, picture] of [...made].sort(([a], [b]) => a.localeCompare(b, 'en', { numeric: true }))) {
  const { width: w = 1, height: h = 1 } = await sharp(picture).metadata();
  const k = Math.min(1, 480 / w, 480 / h);
  const [width, height] = [Math.round(w * k), Math.round(h * k)];
  const cell = Math.max(width, 130);
  if (x + cell > WIDTH) [x, y, row] = [8, y + row + 28, 0];
  sheet.push({ input: await sharp(picture).resize(width, height).png().toBuffer(), left: x, top: y });
  const name = `${address.replace(/^.*\//, '')} ${w}x${h}`;
  sheet.push({
    input: Buffer.from(
      `<svg xmlns="http://www.w3.org/2000/svg" width="${cell}" height="16"><text y="12" font-size="11" font-family="sans-serif" fill="#9ab0e0">${name}</text></svg>`,
    ),
    left: x,
    top: y + height + 2,
  });
  x += cell + 10;
  row = Math.max(row, height);
}
const file = `build/art/${process.argv[2].replaceAll('/', '-')}.png`;
mkdirSync('build/art', { recursive: true });
await sharp({ create: { width: WIDTH + 16, height: y + row + 30, channels: 3, background: '#1c2b5c' } })
  .composite(sheet)
  .png()
  .toFile(file);
console.log(file);
