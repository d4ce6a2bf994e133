import type { Browser, Route } from 'playwright-core';
import { Player } from '../Player';

const SCREENS = '**/chunks/screens-*';

/**
 * A screen whose script couldn't be loaded can be opened again; if an update has removed the script, the page offers to
 * load again.
 */
export default async function lateScripts(browser: Browser, address: string): Promise<void> {
  // the page may fetch them ahead in a quiet moment: only what is asked for again gets through
  const fail = (route: Route): Promise<void> =>
    route.request().url().endsWith('?1') ? route.continue() : route.abort();
  const player = await Player.visit(browser, `${address}?account=late`, (page) => page.route(SCREENS, fail));
  await player.settleIn();
  await player.press('btn_mail');
  await player.reads('欢迎登舰');
  await player.press('btn_close');

  await player.page.route(SCREENS, (route) => route.fulfill({ status: 404 }));
  await player.press('btn_evocation');
  await player.reads('游戏已更新');
}
