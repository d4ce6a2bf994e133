/*
 * Measures frames of the game's 3D scenes in a real browser, mostly beside a peer. It opens a page
 * that holds the drawing code, waits until that is ready, and lets `inTurns` ask for frames of one
 * subject. Each measure has a browser of its own, which is closed even when something fails.
 */
import { worldSite } from '../test/world/site';
import { openBrowser } from '../tools/chromium';
import type { Measure } from './measure';
import { inTurns } from './onPage';

const FRAMES = 12;
/** The first frames compile shaders and programs. */
const WARM_UP = 150;

async function compare(what: string, ways?: string[]): Promise<{ ours: number; peer: number }> {
  const browser = await openBrowser();
  try {
    const page = await browser.newPage();
    page.on('console', (message) => {
      // Passes on the page's errors, since a page that fails to start would show here only as a
      // timeout.
      if (message.type() === 'error') console.error(message.text());
    });
    const site = await worldSite('bench/world/page.ts', ['captain', 'butcher', 'ashblade']);
    await site.open(page);
    // The page sets `run` as its last step, when the models are loaded and every way is built.
    await page.waitForFunction('window.run', null, { timeout: 30000 });
    return await inTurns(page, what, FRAMES, WARM_UP, ways);
  } finally {
    await browser.close();
  }
}

/** Script time of a frame, against three.js' own renderer inside PixiJS. */
export const measures: Measure[] = [
  { name: 'world.scene', unit: 'ms', run: () => compare('scene') },
  { name: 'world.views', unit: 'ms', run: () => compare('views') },
  { name: 'world.pose', unit: 'ms', run: () => compare('crowd') },
  { name: 'world.particles', unit: 'ms', run: async () => ({ ours: (await compare('particles', ['ours'])).ours }) },
];
