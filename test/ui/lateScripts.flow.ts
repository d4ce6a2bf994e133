import assert from 'node:assert/strict';
import type { Browser, Route } from 'playwright-core';
import { Player } from '../Player';

const SCREENS = '**/chunks/screens-*';

/**
 * A screen whose script couldn't be loaded can be opened again; if an update has removed the script, the page offers to
 * load again.
 */
export default async function lateScripts(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=late`);
  await player.settleIn();
  // else the page fetches them all in a quiet moment
  await player.page.evaluate(() => {
    for (const link of document.querySelectorAll('link[rel=calm]')) link.remove();
  });
  const asked: string[] = [];
  const fail = (route: Route): Promise<void> => {
    asked.push(route.request().url());
    return asked.length === 1 ? route.abort() : route.continue();
  };
  await player.page.route(SCREENS, fail);
  await player.press('btn_mail');
  await player.reads('欢迎登舰');
  assert.match(asked.at(-1)!, /\?1$/);
  await player.page.unroute(SCREENS, fail);
  await player.press('btn_close');

  await player.page.route(SCREENS, (route) => route.fulfill({ status: 404 }));
  await player.press('btn_evocation');
  await player.reads('游戏已更新');
}
