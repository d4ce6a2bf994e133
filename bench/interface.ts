import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import type { Measure } from './measure';
import { inTurns, onPage } from './onPage';

const onScenes = <T>(scenes: string, use: (page: Page) => Promise<T>): Promise<T> =>
  onPage(
    {
      script: 'bench/interface/page.ts',
      read: (path) => readFileSync(`build/assets/fui/${path === 'ui/theme.json' ? 'theme.json' : path}`),
    },
    async (page) => {
      await page.evaluate(`prepare('${scenes}')`);
      return use(page);
    },
  );

const compare = (scenes: string, what: string) => (): Promise<{ ours: number; peer: number }> =>
  onScenes(scenes, (page) => inTurns(page, what, 12, 60));

const countDraws = (): Promise<{ ours: number; peer: number }> =>
  onScenes('still', async (page) => ({
    ours: (await page.evaluate(`run('idle ours', 2), draws('idle ours')`)) as number,
    peer: (await page.evaluate(`run('idle peer', 2), draws('idle peer')`)) as number,
  }));

const countRows = (): Promise<{ ours: number }> =>
  onScenes('scrolling', async (page) => ({
    ours: (await page.evaluate(`run('scroll ours', 600), objects()`)) as number,
  }));

/** Script time against the same scene put together by hand in plain PixiJS. */
export const measures: Measure[] = [
  /** Opens the hero screen with a page and the navigation bar: from its package to the first frame. */
  { name: 'interface.open', unit: 'ms', run: compare('opening', 'open') },
  { name: 'interface.draws', unit: '', run: countDraws },
  /** A frame in which nothing changes. */
  { name: 'interface.idle', unit: 'ms', run: compare('still', 'idle') },
  { name: 'interface.text', unit: 'ms', run: compare('texts', 'text') },
  /** A frame of a scrolling list with ten thousand rows, and the greatest number of display objects. */
  { name: 'interface.scroll', unit: 'ms', run: compare('scrolling', 'scroll') },
  { name: 'interface.rows', unit: '', run: countRows },
];
