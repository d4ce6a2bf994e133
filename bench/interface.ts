import { readFileSync } from 'node:fs';
import { build } from 'esbuild';
import type { Page } from 'playwright-core';
import { openBrowser } from '../tools/chromium';
import type { Measure } from './measure';

/** Pages of this name get exact clocks, given the headers below. */
const ADDRESS = 'http://localhost/interface/';
const ISOLATED = {
  'cross-origin-opener-policy': 'same-origin',
  'cross-origin-embedder-policy': 'require-corp',
};
const ROUNDS = 24;
const FRAMES = 12;

const median = (values: number[]): number => values.sort((a, b) => a - b)[values.length >> 1]!;

async function serve(page: Page): Promise<void> {
  const { outputFiles } = await build({
    entryPoints: ['bench/interface/page.ts'],
    bundle: true,
    format: 'esm',
    write: false,
    keepNames: true,
  });
  await page.route(`${ADDRESS}**`, (route) => {
    const path = route.request().url().slice(ADDRESS.length);
    if (!path) {
      const body = '<!doctype html><style>body{margin:0}</style><body><script type="module" src="page.js"></script>';
      return route.fulfill({ body, contentType: 'text/html', headers: ISOLATED });
    }
    if (path === 'page.js') {
      const body = Buffer.from(outputFiles[0]!.contents);
      return route.fulfill({ body, contentType: 'text/javascript', headers: ISOLATED });
    }
    const file = path === 'ui/theme.json' ? 'theme.json' : path;
    return route.fulfill({ body: readFileSync(`build/assets/fui/${file}`), headers: ISOLATED });
  });
}

/** A page of its own for each measure, ready to run the named scenes. */
async function onPage<T>(scenes: string, use: (page: Page) => Promise<T>): Promise<T> {
  const browser = await openBrowser();
  try {
    const page = await browser.newPage({ viewport: { width: 360, height: 780 } });
    page.on('console', (message) => {
      if (message.type() === 'error') console.error(message.text());
    });
    await serve(page);
    await page.goto(ADDRESS);
    await page.waitForFunction('window.prepare', null, { timeout: 30_000 });
    await page.evaluate(`prepare('${scenes}')`);
    return await use(page);
  } finally {
    await browser.close();
  }
}

/** Both ways take turns in one page, so that other work on the machine meets both. */
const compare = (scenes: string, what: string) => (): Promise<{ ours: number; peer: number }> =>
  onPage(scenes, async (page) => {
    const times: Record<string, number[]> = { ours: [], peer: [] };
    for (const way of ['ours', 'peer']) await page.evaluate(`run('${what} ${way}', 60)`);
    for (let round = 0; round < ROUNDS; round++) {
      for (const way of ['ours', 'peer']) {
        times[way]!.push(...((await page.evaluate(`run('${what} ${way}', ${FRAMES})`)) as number[]));
      }
    }
    return { ours: median(times.ours!), peer: median(times.peer!) };
  });

const countDraws = (): Promise<{ ours: number; peer: number }> =>
  onPage('still', async (page) => ({
    ours: (await page.evaluate(`run('idle ours', 2), draws('idle ours')`)) as number,
    peer: (await page.evaluate(`run('idle peer', 2), draws('idle peer')`)) as number,
  }));

const countRows = (): Promise<{ ours: number }> =>
  onPage('scrolling', async (page) => ({
    ours: (await page.evaluate(`run('scroll ours', 600), objects()`)) as number,
  }));

/** Script time against the same scene put together by hand in plain PixiJS. */
export const measures: Measure[] = [
  /** The hero screen with a page and the navigation bar, from its package to the first frame. */
  { name: 'interface.open', unit: 'ms', run: compare('opening', 'open') },
  { name: 'interface.draws', unit: '', run: countDraws },
  /** A frame in which nothing changes. */
  { name: 'interface.idle', unit: 'ms', run: compare('still', 'idle') },
  { name: 'interface.text', unit: 'ms', run: compare('texts', 'text') },
  /** A frame of a list of ten thousand rows that moves, and the most objects it ever had. */
  { name: 'interface.scroll', unit: 'ms', run: compare('scrolling', 'scroll') },
  { name: 'interface.rows', unit: '', run: countRows },
];
