import { worldSite } from '../test/world/site';
import { openBrowser } from '../tools/chromium';
import type { Measure } from './measure';

const ROUNDS = 24;
const FRAMES = 12;

const median = (values: number[]): number => values.sort((a, b) => a - b)[values.length >> 1]!;

/** Both ways take turns in one page, so that other work on the machine meets both. */
async function compare(what: string, ways = ['ours', 'peer']): Promise<{ ours: number; peer?: number }> {
  const browser = await openBrowser();
  try {
    const page = await browser.newPage();
    page.on('console', (message) => {
      if (message.type() === 'error') console.error(message.text());
    });
    const site = await worldSite('bench/world/page.ts', ['captain', 'butcher', 'ashblade']);
    await site.open(page);
    await page.waitForFunction('window.run', null, { timeout: 30000 });
    const times: Record<string, number[]> = { ours: [], peer: [] };
    // first frames compile shaders and programs
    for (const way of ways) await page.evaluate(`run('${what} ${way}', 150)`);
    for (let round = 0; round < ROUNDS; round++) {
      for (const way of ways) {
        times[way]!.push(...((await page.evaluate(`run('${what} ${way}', ${FRAMES})`)) as number[]));
      }
    }
    return { ours: median(times.ours!), ...(ways.includes('peer') && { peer: median(times.peer!) }) };
  } finally {
    await browser.close();
  }
}

/** Script time of a frame, against three.js' own renderer inside PixiJS. */
export const measures: Measure[] = [
  { name: 'world.scene', unit: 'ms', run: () => compare('scene') },
  { name: 'world.views', unit: 'ms', run: () => compare('views') },
  { name: 'world.pose', unit: 'ms', run: () => compare('crowd') },
  { name: 'world.particles', unit: 'ms', run: () => compare('particles', ['ours']) },
];
