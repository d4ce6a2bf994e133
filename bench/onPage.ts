import { build, type Plugin } from 'esbuild';
import type { Page } from 'playwright-core';
import { openBrowser } from '../tools/chromium';

const ADDRESS = 'http://localhost/bench/';
/** Headers with which a page gets exact clocks. */
const ISOLATED = {
  'cross-origin-opener-policy': 'same-origin',
  'cross-origin-embedder-policy': 'require-corp',
};
const ROUNDS = 24;

interface Site {
  /** The script that runs on the page. */
  script: string;
  plugins?: Plugin[];
  /** Returns the file that the script asks for. */
  read?(path: string): Buffer;
}

export const median = (values: number[]): number => values.sort((a, b) => a - b)[values.length >> 1]!;

/** Opens a page of its own with one script, which defines a global function `run` when it is ready. */
export async function onPage<T>({ script, plugins, read }: Site, use: (page: Page) => Promise<T>): Promise<T> {
  const { outputFiles } = await build({
    entryPoints: [script],
    bundle: true,
    format: 'esm',
    write: false,
    keepNames: true,
    plugins,
  });
  const browser = await openBrowser();
  try {
    const page = await browser.newPage({ viewport: { width: 360, height: 780 } });
    page.on('console', (message) => {
      if (message.type() === 'error') console.error(message.text());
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
      return route.fulfill(read ? { body: read(path), headers: ISOLATED } : { status: 404 });
    });
    await page.goto(ADDRESS);
    await page.waitForFunction('window.run', null, { timeout: 30_000 });
    return await use(page);
  } finally {
    await browser.close();
  }
}

/** Runs both ways in turn in one page, so that other work on the machine slows both; returns their median times. */
export async function inTurns(
  page: Page,
  what: string,
  frames: number,
  warmUp: number,
  ways = ['ours', 'peer'],
): Promise<{ ours: number; peer: number }> {
  const times: Record<string, number[]> = { ours: [], peer: [] };
  for (const way of ways) await page.evaluate(`run('${what} ${way}', ${warmUp})`);
  for (let round = 0; round < ROUNDS; round++) {
    for (const way of ways) {
      times[way]!.push(...((await page.evaluate(`run('${what} ${way}', ${frames})`)) as number[]));
    }
  }
  return { ours: median(times.ours!), peer: median(times.peer!) };
}
