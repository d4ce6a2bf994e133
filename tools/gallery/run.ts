/**
 * Every component on contact sheets by package, in two screen heights: `npm run gallery [Package...]` writes
 * build/gallery/<Package>.webp. Add `--one Package/Component` to get a single picture at full size.
 */
import { copyFileSync, mkdirSync, readdirSync, writeFileSync } from 'node:fs';
import { build } from 'esbuild';
import type { Page } from 'playwright-core';
import sharp from 'sharp';
import { startSandbox } from '../../sandbox/sandbox';
import { openBrowser } from '../chromium';
import { fontFiles } from '../interface/fonts';
import { generateStale } from '../steps';

const OUT = 'build/gallery';
const SITE = 'build/site-gallery';
const HEIGHTS = [1280, 1560];
/** Size of one picture on a sheet. */
const CELL = { width: 360, height: 780 };
const COLUMNS = 8;

if (!process.env.NO_GENERATE) await generateStale();
const args = process.argv.slice(2);
const one = args[0] === '--one' ? args[1] : undefined;
const packages = readdirSync('content/interface')
  .filter((name) => name.endsWith('.ui'))
  .map((name) => name.slice(0, -'.ui'.length));
const wanted = one ? [one.split('/')[0]!] : args.length ? args : packages;

mkdirSync(`${SITE}/gallery`, { recursive: true });
mkdirSync(OUT, { recursive: true });
await build({
  entryPoints: ['tools/gallery/page.ts'],
  outfile: `${SITE}/page.js`,
  bundle: true,
  format: 'esm',
  keepNames: true,
  logLevel: 'error',
});
writeFileSync(`${SITE}/gallery/packages.json`, JSON.stringify(packages));
writeFileSync(
  `${SITE}/index.html`,
  '<!doctype html><meta charset="utf-8"><style>body{margin:0;background:#060a15}canvas{display:block}</style><body><script type="module" src="page.js"></script>',
);
for (const [name, file] of Object.entries(fontFiles))
  copyFileSync(`node_modules/@fontsource/${file}.woff2`, `${SITE}/gallery/${name}.woff2`);

const sandbox = await startSandbox({ port: 0, site: SITE });
const browser = await openBrowser();

interface Gallery {
  components(pkg: string): string[];
  show(pkg: string, name: string): Promise<{ width: number; height: number }>;
}
const gallery = <T>(page: Page, call: keyof Gallery, ...values: string[]): Promise<T> =>
  page.evaluate(
    ([name, rest]) =>
      (window as unknown as Record<string, Record<string, (...all: string[]) => unknown>>).gallery![name]!(...rest),
    [call, values] as const,
  ) as Promise<T>;

async function open(height: number, scale: number): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 720, height }, deviceScaleFactor: scale });
  page.on('pageerror', (error) => console.error(error.message));
  await page.goto(sandbox.address);
  await page.waitForFunction('window.gallery', null, { timeout: 60_000 });
  return page;
}

if (one) {
  const page = await open(HEIGHTS[0]!, 1);
  await gallery(page, 'show', ...one.split('/'));
  await page.screenshot({ path: `${OUT}/one.png` });
} else {
  const pages = await Promise.all(HEIGHTS.map((height) => open(height, 0.5)));
  for (const pkg of wanted) {
    const cells: Buffer[] = [];
    for (const name of await gallery<string[]>(pages[0]!, 'components', pkg)) {
      for (const page of pages) {
        const size = await gallery<{ width: number; height: number }>(page, 'show', pkg, name);
        const full = size.height >= HEIGHTS[0]!;
        if (!full && page !== pages[0]) continue;
        const clip = {
          x: 0,
          y: 0,
          width: Math.min(720, Math.max(8, size.width)),
          height: Math.min(1560, Math.max(8, size.height)),
        };
        cells.push(await page.screenshot({ clip }));
      }
    }
    await writeSheet(pkg, cells);
  }
}
await browser.close();
await sandbox.close();

async function writeSheet(pkg: string, cells: Buffer[]): Promise<void> {
  const columns = Math.min(COLUMNS, cells.length);
  let x = 0;
  let y = 0;
  let row = 0;
  const placed: { input: Buffer; left: number; top: number }[] = [];
  for (const input of cells) {
    const { width = 0, height = 0 } = await sharp(input).metadata();
    if (x + width > columns * CELL.width) {
      x = 0;
      y += row + 8;
      row = 0;
    }
    placed.push({ input, left: x, top: y });
    x += width + 8;
    row = Math.max(row, height);
  }
  const size = { width: Math.max(columns * CELL.width, 368), height: y + row };
  await sharp({ create: { ...size, channels: 3, background: '#05070d' } })
    .composite(placed)
    .webp({ quality: 80 })
    .toFile(`${OUT}/${pkg}.webp`);
  console.log(`${OUT}/${pkg}.webp`);
}
