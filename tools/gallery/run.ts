/**
 * Every component on contact sheets by package, in two screen heights: `npm run gallery [Package...]` writes
 * build/gallery/<Package>.webp. Add `--one Package/Component` to get a single picture at full size.
 * `Widgets` is no package: it shows the shared widgets at work, in all their states.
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
/**
 * The first height is the main one: what is lower than it gets a picture on that page alone.
 */
const HEIGHTS = [1280, 1560];
/** Size of one picture on a sheet. */
const CELL = { width: 360, height: 780 };
const COLUMNS = 8;
/** Packages pictured at the same time. */
const LANES = 3;
const KIT = 'Widgets';
/** The page that draws packages as they are, and the one with the game's classes. */
const PAGES = { page: 'index.html', kit: 'kit.html' };

// Any value that isn't empty skips this step, even 0.
if (!process.env.NO_GENERATE) await generateStale();
const args = process.argv.slice(2);
const one = args[0] === '--one' ? args[1] : undefined;
const packages = readdirSync('content/interface')
  .filter((name) => name.endsWith('.ui'))
  .map((name) => name.slice(0, -'.ui'.length));
/**
 * Without arguments the widgets and all packages are pictured.
 */
const wanted = args.length ? args : [KIT, ...packages];

mkdirSync(`${SITE}/gallery`, { recursive: true });
mkdirSync(OUT, { recursive: true });
// Each page becomes one script beside its HTML file. Names are kept even where bundling has to
// rename a class or function.
await build({
  entryPoints: Object.keys(PAGES).map((name) => `tools/gallery/${name}.ts`),
  outdir: SITE,
  bundle: true,
  format: 'esm',
  keepNames: true,
  logLevel: 'error',
});
// Lists all packages even if few are wanted, because the page loads what stands here before it
// shows anything.
writeFileSync(`${SITE}/gallery/packages.json`, JSON.stringify(packages));
for (const [script, file] of Object.entries(PAGES))
  writeFileSync(
    `${SITE}/${file}`,
    `<!doctype html><meta charset="utf-8"><style>body{margin:0;background:#060a15}canvas{display:block}</style><body><script type="module" src="${script}.js"></script>`,
  );
for (const [name, file] of Object.entries(fontFiles))
  copyFileSync(`node_modules/@fontsource/${file}.woff2`, `${SITE}/gallery/${name}.woff2`);

/**
 * Port 0 lets the system choose a free one, so the address has to be read from the sandbox.
 */
const sandbox = await startSandbox({ port: 0, site: SITE, players: `${OUT}/players` });
const browser = await openBrowser();

interface Gallery {
  components(pkg: string): string[];
  show(pkg: string, name: string): Promise<{ width: number; height: number }>;
}
/**
 * The inner function runs in the page and can't see variables of this process; the name and values
 * are therefore handed over as an argument.
 */
const gallery = <T>(page: Page, call: keyof Gallery, ...values: string[]): Promise<T> =>
  page.evaluate(
    ([name, rest]) =>
      (window as unknown as Record<string, Record<string, (...all: string[]) => unknown>>).gallery![name]!(...rest),
    [call, values] as const,
  ) as Promise<T>;

async function open(height: number, scale: number, file = PAGES.page): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 720, height }, deviceScaleFactor: scale });
  page.on('pageerror', (error) => console.error(error.message));
  await page.goto(sandbox.address + file);
  // Both pages set this object at the end of their start. Errors before that are printed by the
  // listener above, and the wait gives up after a minute.
  await page.waitForFunction('window.gallery', null, { timeout: 60_000 });
  return page;
}

/** A picture of each component; those that fill the screen are taken on every page. */
async function shoot(pages: Page[], pkg: string): Promise<Buffer[]> {
  const cells: Buffer[] = [];
  // The first page names the components for all pages. Pictures of one component follow each
  // other, the lower screen first.
  for (const name of await gallery<string[]>(pages[0]!, 'components', pkg)) {
    for (const page of pages) {
      const size = await gallery<{ width: number; height: number }>(page, 'show', pkg, name);
      // The size is known only after showing. With heights of 1280 and 1560, a button 80 high is
      // kept from the first page and skipped on the second, while a full screen is kept from both.
      if (size.height < HEIGHTS[0]! && page !== pages[0]) continue;
      // An empty area can't be captured, so a component without height still gives a strip of 8;
      // what is larger than the tallest screen is cut.
      const clip = {
        x: 0,
        y: 0,
        width: Math.min(720, Math.max(8, size.width)),
        height: Math.min(1560, Math.max(8, size.height)),
      };
      // The clip counts in page pixels, the picture in device pixels: at a scale of 0.5, 720 by
      // 1280 becomes 360 by 640.
      cells.push(await page.screenshot({ clip }));
    }
  }
  return cells;
}

if (one) {
  const [pkg, name] = one.split('/') as [string, string];
  const page = await open(HEIGHTS[0]!, 1, pkg === KIT ? PAGES.kit : PAGES.page);
  await gallery(page, 'show', pkg, name);
  await page.screenshot({ path: `${OUT}/one.png` });
} else {
  // single widgets are written at full size
  if (wanted.includes(KIT)) await writeSheet(KIT, await shoot([await open(HEIGHTS[1]!, 1, PAGES.kit)], KIT));
  const rest = wanted.filter((name) => name !== KIT);
  // The lanes share one list. Taking a name from it is a single step without waiting, so no two
  // lanes get the same entry, and a lane that is done early simply takes the next. Each has its
  // own pair of pages, as a page shows one component at a time.
  const lanes = Array.from({ length: Math.min(LANES, rest.length) }, async () => {
    const pages = await Promise.all(HEIGHTS.map((height) => open(height, 0.5)));
    for (let pkg = rest.shift(); pkg; pkg = rest.shift()) await writeSheet(pkg, await shoot(pages, pkg));
  });
  await Promise.all(lanes);
}
// Closed only when all sheets are written, since the lanes use both until then.
await browser.close();
await sandbox.close();

async function writeSheet(pkg: string, cells: Buffer[]): Promise<void> {
  // some packages contain only fonts
  if (!cells.length) return;
  const columns = Math.min(COLUMNS, cells.length);
  let x = 0;
  let y = 0;
  let row = 0;
  const placed: { input: Buffer; left: number; top: number }[] = [];
  // Fills rows from left to right with gaps of 8. With eight or more pictures a row may be 2880
  // wide: one of 200 that would start at 2700 would end at 2900, so it opens the next row.
  for (const input of cells) {
    const { width = 0, height = 0 } = await sharp(input).metadata();
    if (x + width > columns * CELL.width) {
      x = 0;
      // Moves down by the tallest picture of the finished row, so that rows of mixed heights don't
      // overlap.
      y += row + 8;
      row = 0;
    }
    placed.push({ input, left: x, top: y });
    x += width + 8;
    row = Math.max(row, height);
  }
  // The last row isn't yet part of y, so its height is added here.
  const size = { width: Math.max(columns * CELL.width, 368), height: y + row };
  await sharp({ create: { ...size, channels: 3, background: '#05070d' } })
    .composite(placed)
    .webp({ quality: 80 })
    .toFile(`${OUT}/${pkg}.webp`);
  console.log(`${OUT}/${pkg}.webp`);
}
