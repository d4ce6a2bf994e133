import type { Browser, Request, Route } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from '../Player';
import { settle } from '../waits';

const SCREENS = '**/chunks/screens-*';

/**
 * A screen whose script couldn't be loaded can be opened again, and one that comes late doesn't cover what the player has
 * chosen since; if an update has removed the script, the page offers to load again.
 */
export default async function lateScripts(browser: Browser, address: string): Promise<void> {
  // only what is asked for again gets through
  const fail = (route: Route): Promise<void> =>
    route.request().url().endsWith('?1') ? route.continue() : route.abort();
  const player = await Player.visit(browser, `${address}?account=late&stage=10`, (page) => page.route(SCREENS, fail));
  await player.enter();
  await player.seesHome();
  // in a quiet moment the page would fetch them ahead, and a press would ask for nothing
  await player.page.evaluate(() => {
    for (const link of document.querySelectorAll('link[rel=calm]')) link.remove();
  });
  await player.press('btn_mail');
  await player.reads('欢迎登舰');
  await player.press('btn_close');

  let arrive = (): void => {};
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  const scripts: Request[] = [];
  await player.page.route(SCREENS, async (route) => {
    await arrival;
    await route.continue();
  });
  // none may cover the screen that is pressed last
  const call = async (button: string): Promise<void> => {
    const asked = player.page.waitForRequest(SCREENS);
    await player.press(button);
    scripts.push(await asked);
  };
  for (const button of ['btn_shop', 'btn_cangku', 'loader_headBox']) await call(button);
  await player.press('btn_zhandou');
  await call('fightBossBtn');
  await player.press('btn_dating');
  arrive();
  for (const script of scripts) await script.response();
  await settle(player.page, 1000);
  const late = await player.page.evaluate(
    (screens) => screens.filter(ViewManager.isShow),
    [ModuleType.ShopMarket, ModuleType.Pack, ModuleType.PlayerZone, ModuleType.Formation],
  );
  if (late.length) throw new Error(`${late.map((screen) => ModuleType[screen])} came late`);

  await player.page.route(SCREENS, (route) => route.fulfill({ status: 404 }));
  await player.press('btn_evocation');
  await player.reads('游戏已更新');
}
