/*
 * Walks through a table of entrances, pressing one or two parts for each and waiting until the
 * expected screen is open. A failure doesn't end the walk: it is noted, the home screen is
 * restored, and the next entrance is tried. All failures are thrown together at the end, so one
 * run names every entrance that didn't open.
 */
import type { Browser } from 'playwright-core';
import { ModuleType as M } from '#core/screens/ModuleType';
import type { PanelType as P } from '#core/screens/PanelType';
import { Player } from './Player';

/** The parts that are pressed one after another, and the screen that is open then. */
const WAYS: readonly [presses: string, opens: M | P][] = [
  ['btn_friend', M.Friend],
  ['btn_mail', M.Mail],
  ['btn_forge', M.Forge],
  ['btn_arena', M.Arena],
  ['btn_evocation', M.EvocationMainView],
  ['btn_crossBattle', M.CrossBattle],
  ['btn_video', M.Video],
  ['btn_achieve', M.DailyTasks],
  ['btn_rank', M.Rank],
  ['btn_treasue', M.TreasuresSeeking],
  ['btn_shop', M.ShopMarket],
  ['btn_training', M.Training],
  ['btn_preview', M.FunctionPreview],
  ['btn_assistant', M.Assistant],
  ['btn_copy btn_elementPalace', M.ElementTemple],
  ['btn_copy btn_tianjie', M.TianJie],
  ['btn_temple btn_stele', M.Stele],
  ['btn_temple btn_palace', M.ProphetPalaceModuleView],
  ['btn_temple btn_heroTemple', M.HeroPalaceModuleView],
  // icons of offers are named by their numbers
  ['2003', M.Welfare],
  ['2004', M.LimitActivitie],
  ['2100', M.Recharge],
  ['2101', M.superFirstRecharge],
  ['2102', M.dayFisrtRecharge],
  ['2103', M.NewServerExclusive],
];

/** A player of a high level opens every entrance of the home screen. */
export default async function home(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=wanderer&stage=60`);
  await player.enter();
  await player.seesHome();
  const shut: string[] = [];
  for (const [presses, opens] of WAYS) {
    try {
      // A space separates two presses, as in 'btn_copy btn_tianjie': the first part is pressed
      // until the second appears, then the second is pressed. Without a space, second is undefined
      // and one press is enough.
      const [first, second] = presses.split(' ') as [string, string?];
      await (second ? player.pressUntil(first, second) : player.press(first));
      if (second) await player.press(second);
      await player.until((key) => ViewManager.isShow(key), opens);
    } catch (error) {
      // Keeps the first line of the message, so the final report has one line for each entrance.
      shut.push(`${presses}: ${(error as Error).message.split('\n')[0]}`);
    }
    // Runs after success and failure alike. Otherwise a screen left open could cover the next
    // entrance and make it fail as well.
    await player.page.evaluate((home) => {
      ViewManager.closeAll();
      ViewManager.showView(home);
    }, M.Home);
  }
  if (shut.length) throw new Error(`doors that stay shut:\n${shut.join('\n')}`);
}
