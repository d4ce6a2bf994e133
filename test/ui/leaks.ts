import assert from 'node:assert/strict';
import type { Browser, Page } from 'playwright-core';
import { Sandbox } from '../Sandbox';
import { settle } from '../waits';
import { Census, type Living } from './Census';
import { viewer } from './screens';

/** Objects that may come or go between two counts. */
const FEW = 10;

/** The first rounds fill pools and caches; after that they must leave less in memory than the smallest screen has. */
async function leaksNothing(page: Page, open: (page: Page) => Promise<void>, rounds: number): Promise<void> {
  const census = await Census.of(page);
  const take = async (): Promise<Living> => {
    for (let round = 0; round < rounds; round++) await open(page);
    await settle(page, 1500);
    await census.rests();
    return census.take();
  };
  const counts = [await take()];
  // some come and go, such as the tabs of a screen that is gone, which their red dots keep until another one is attached:
  // only what grows each time is left behind
  for (let chances = 4; chances >= 0; chances--) {
    const now = await take();
    const changed = (['objects', 'textures', 'listeners'] as const).filter((kind) =>
      counts.every((before) => Math.abs(now[kind] - before[kind]) >= FEW),
    );
    counts.push(now);
    if (!changed.length) return;
    const told = changed.map((kind) => `${kind}: ${counts.map((each) => each[kind]).join(', ')}`).join('; ');
    assert.ok(chances, `${open.name}: ${told}`);
  }
}

/** Opens screens again and again, each way so many times between two counts, and looks whether memory grows. */
export async function leakNothing(
  browser: Browser,
  address: string,
  ways: readonly [open: (page: Page) => Promise<void>, rounds: number][],
): Promise<void> {
  const { page, errors } = await viewer(browser, address);
  // messages of neighbours would change what the page keeps
  await new Sandbox(address).pretend({ still: true });
  // drawing takes most of the time
  await page.evaluate('globalThis.drawEvery = Infinity');
  for (const [open, rounds] of ways) await leaksNothing(page, open, rounds);
  assert.deepEqual(errors, []);
}
