import type { Browser, CDPSession, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from '../test/Player';
import { Sandbox } from '../test/Sandbox';
import { withGame } from '../test/withGame';
import type { Measure } from './measure';
import { median } from './onPage';

const ROUNDS = 5;
/** A phone far from the next mast: milliseconds until an answer, and bytes a second. */
const LATENCY = 300;
const SPEED = 125_000;

/**
 * What a page has loaded so far over such a line, compressed as it was sent. The line's time is reckoned from that and
 * from how often a request had to wait for the answer to another, since the machine may be slower than a phone.
 */
class Traffic {
  script = 0;
  /** When the sign-in screen was there, and the next files were asked for. */
  signIn?: Loaded;
  private all = 0;
  private rounds = 0;

  static async of(page: Page): Promise<Traffic> {
    const traffic = new Traffic();
    const session = await page.context().newCDPSession(page);
    const scripts = new Set<string>();
    const open = new Map<string, number>();
    session.on('Network.requestWillBeSent', ({ requestId, request }) => {
      if (!request.url.startsWith('http')) return;
      const { pathname } = new URL(request.url);
      if (pathname.endsWith('.js')) scripts.add(requestId);
      if (pathname.endsWith('font/parts.txt')) traffic.signIn = traffic.now;
      open.set(requestId, traffic.rounds + 1);
    });
    session.on('Network.dataReceived', ({ requestId, encodedDataLength }) => {
      traffic.all += encodedDataLength;
      if (scripts.has(requestId)) traffic.script += encodedDataLength;
    });
    session.on('Network.loadingFinished', ({ requestId }) => {
      traffic.rounds = Math.max(traffic.rounds, open.get(requestId) ?? 0);
    });
    await session.send('Network.enable');
    const line = { offline: false, latency: LATENCY, downloadThroughput: SPEED, uploadThroughput: SPEED / 4 };
    await session.send('Network.emulateNetworkConditions', line);
    return traffic;
  }
  get now(): Loaded {
    return { bytes: this.all / 1000, line: (this.all / SPEED) * 1000 + this.rounds * LATENCY };
  }
}
interface Loaded {
  bytes: number;
  line: number;
}

async function visit(browser: Browser, address: string): Promise<{ player: Player; traffic: Traffic }> {
  let traffic: Traffic | undefined;
  const player = await Player.visit(browser, address, async (page) => {
    traffic = await Traffic.of(page);
  });
  await player.sees('loginBtn');
  return { player, traffic: traffic! };
}

/** The way of a new player who never waits: sign-in, the first story, the first fight of the party. */
let first: Promise<{ script: number; signIn: Loaded; story: Loaded; fight: Loaded }> | undefined;
const firstVisit = (): NonNullable<typeof first> =>
  (first ??= withGame(async (browser, address) => {
    await new Sandbox(`${new URL(address).origin}/`).pretend({ settled: false });
    const { player, traffic } = await visit(browser, address);
    const { script, signIn = traffic.now } = traffic;
    await player.enter();
    await player.reaches('btnNext');
    const story = traffic.now;
    await player.press('btnNext');
    // its map has loaded when nothing tells how far it is
    await player.until((march) => ViewManager.isShow(march), ModuleType.Handup);
    await player.loses('protxt');
    return { script: script / 1000, signIn, story, fight: traffic.now };
  }));

/** For a player with a role but an empty browser cache: what the home screen needs. */
let grown: Promise<Loaded> | undefined;
const home = (): Promise<Loaded> =>
  (grown ??= withGame(async (browser, address) => {
    const stage = `${address}&stage=45`;
    const { player, traffic } = await visit(browser, stage);
    await player.enter();
    await player.seesHome();
    return traffic.now;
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

const loaded = (name: string, run: () => Promise<Loaded>): Measure[] => [
  { name: `start.${name}`, unit: 'KB', run: async () => ({ ours: (await run()).bytes }) },
  { name: `start.${name}.line`, unit: 'ms', run: async () => ({ ours: (await run()).line }) },
];

export const measures: Measure[] = [
  { name: 'start.script', unit: 'KB', run: async () => ({ ours: (await firstVisit()).script }) },
  ...loaded('signin', async () => (await firstVisit()).signIn),
  ...loaded('story', async () => (await firstVisit()).story),
  ...loaded('fight', async () => (await firstVisit()).fight),
  ...loaded('grown', home),
  { name: 'start.home', unit: 'ms', run: async () => ({ ours: (await enter()).time }) },
  { name: 'start.home.script', unit: 'ms', run: async () => ({ ours: (await enter()).script }) },
];
