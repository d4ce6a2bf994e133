import assert from 'node:assert/strict';
import type { Browser, Page } from 'playwright-core';
import { notFetchedBefore } from './notFetchedBefore';
import { Player } from './Player';

/** Notes the paths of all scripts that the page asks for, and lets the first request for each matching one fail. */
function watch(asked: string[], lost?: RegExp): (page: Page) => Promise<void> {
  return async (page) => {
    await page.route(/\.js\b/, (route) => {
      const { pathname } = new URL(route.request().url());
      const isFirst = !asked.includes(pathname);
      asked.push(pathname);
      return isFirst && lost?.test(pathname) ? route.abort() : route.continue();
    });
  };
}

/** What the sign-in screen asks for besides scripts. All else would keep new players waiting for their first choice. */
const SIGN_IN = /^\/(Preloading|nxupdate|kolt_center|sandbox)\/|\/font\/\w+\.woff2$|\/fui\/theme\.json$/;
/** Bytes of the scripts that run before it, and of all that it shows, compressed. */
const MOST_SCRIPT = 216_000;
const MOST = 500_000;

async function checkFirstFiles({ page }: Player): Promise<void> {
  const html = await (await page.request.get(page.url())).text();
  const links = [...html.matchAll(/"(\w+)" href="(chunks[^"]+)"/g)];
  for (const [, , href] of links) assert.ok((await page.request.head(new URL(href!, page.url()).href)).ok(), href);
  const scripts = links.flatMap(([, when, href]) => (/modulepreload|next/.test(when!) ? [`/${href}`] : []));
  const files = await page.evaluate(() => {
    const all = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    // the first thing that is asked for when the screen stands
    const next = all.find(({ name }) => name.includes('/font/parts.txt'))!;
    const first = all.filter(({ startTime }) => startTime < next.startTime);
    return first.map(({ name, encodedBodySize }) => ({ path: new URL(name).pathname, size: encodedBodySize }));
  });
  const others = files.map(({ path }) => path).filter((path) => !path.endsWith('.js') && !SIGN_IN.test(path));
  assert.deepEqual(others, [], 'nothing else comes before the sign-in button');
  const bytes = (wanted: typeof files): number => wanted.reduce((sum, { size }) => sum + size, 0);
  const script = bytes(files.filter(({ path }) => scripts.includes(path)));
  assert.ok(script > 0 && script < MOST_SCRIPT, `${script} bytes of scripts come before the sign-in button`);
  const all = script + bytes(files.filter(({ path }) => !path.endsWith('.js')));
  assert.ok(all < MOST, `${all} bytes come before the sign-in button`);
}

/** From a blank page to the home screen, for a new player with a bad connection and for one who returns. */
export default async function start(browser: Browser, address: string): Promise<void> {
  const home = `${address}?account=starter`;
  const first: string[] = [];
  const newcomer = await Player.visit(browser, home, watch(first, /nxlib|js\/Game\.js/));
  await newcomer.sees('loginBtn');
  await newcomer.until(() => performance.getEntriesByType('resource').some(({ name }) => name.includes('parts.txt')));
  await checkFirstFiles(newcomer);
  await newcomer.enter();
  await newcomer.press('btn_ok');
  await newcomer.sees('txt_fight');
  assert.equal(first.filter((path) => path === '/js/Game.js').length, 2, 'a lost script is asked for again');
  assert.ok(!first.includes('/js/Game2.js'), 'new players wait for no later parts');
  await newcomer.page.close();

  const second: string[] = [];
  const regular = await Player.visit(browser, home, watch(second));
  await regular.enter();
  await regular.sees('txt_fight');
  for (const ending of ['bin', 'data'] as const) assert.deepEqual(await notFetchedBefore(regular, ending), []);
  assert.ok(second.includes('/js/Game3.js'));
  // on a slow line the page asks for its first script once more, which sees to it itself that it runs once
  const modules = second.filter((path) => path !== '/index.js');
  assert.deepEqual(modules, [...new Set(modules)], 'no module runs twice');
  await regular.page.close();
}
