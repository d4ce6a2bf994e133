import type { CDPSession, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from '../test/Player';
import { withGame } from '../test/withGame';
import type { Measure } from './measure';
import { median } from './onPage';

const ROUNDS = 5;

/** The bytes sent to a page so far, compressed as they were sent. */
class Traffic {
  script = 0;
  all = 0;

  static async of(page: Page): Promise<Traffic> {
    const traffic = new Traffic();
    const session = await page.context().newCDPSession(page);
    const scripts = new Set<string>();
    session.on('Network.requestWillBeSent', ({ requestId, request }) => {
      if (new URL(request.url).pathname.endsWith('.js')) scripts.add(requestId);
    });
    session.on('Network.dataReceived', ({ requestId, encodedDataLength }) => {
      traffic.all += encodedDataLength;
      if (scripts.has(requestId)) traffic.script += encodedDataLength;
    });
    await session.send('Network.enable');
    return traffic;
  }
}

/** A new player's first visit. */
let first: Promise<{ script: number; bytes: number }> | undefined;
const firstVisit = (): Promise<{ script: number; bytes: number }> =>
  (first ??= withGame(async (browser, address) => {
    let traffic: Traffic | undefined;
    const player = await Player.visit(browser, address, async (page) => {
      traffic = await Traffic.of(page);
    });
    await player.sees('loginBtn');
    const { script } = traffic!;
    await player.enter();
    // the home screen is there: a new player is asked for a name above it, and everything else loads in the background
    await player.page.waitForFunction((home) => globalThis.ViewManager?.isShow(home), ModuleType.Home);
    return { script: script / 1000, bytes: traffic!.all / 1000 };
  }));

/** From the press on "enter" to the home screen, for a player with a role but an empty browser cache. */
let entries: Promise<{ time: number; script: number }> | undefined;
const enter = (): Promise<{ time: number; script: number }> =>
  (entries ??= withGame(async (browser, address) => {
    const newcomer = await Player.visit(browser, address);
    await newcomer.signUp();
    await newcomer.page.close();
    const times: number[] = [];
    const scripts: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      const player = await Player.visit(browser, address);
      const session = await player.page.context().newCDPSession(player.page);
      await session.send('Performance.enable');
      await player.sees('loginBtn');
      const before = await scriptTime(session);
      const start = performance.now();
      await player.enter();
      await player.seesHome();
      times.push(performance.now() - start);
      scripts.push((await scriptTime(session)) - before);
      await player.page.close();
    }
    return { time: median(times), script: median(scripts) };
  }));

async function scriptTime(session: CDPSession): Promise<number> {
  const { metrics } = await session.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'ScriptDuration')!.value * 1000;
}

export const measures: Measure[] = [
  { name: 'start.script', unit: 'KB', run: async () => ({ ours: (await firstVisit()).script }) },
  { name: 'start.bytes', unit: 'KB', run: async () => ({ ours: (await firstVisit()).bytes }) },
  { name: 'start.home', unit: 'ms', run: async () => ({ ours: (await enter()).time }) },
  { name: 'start.home.script', unit: 'ms', run: async () => ({ ours: (await enter()).script }) },
];
