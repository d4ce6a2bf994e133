import type { Browser, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, HOUR, weekOf } from '../sandbox/game/time/calendar';
import { findPressables } from '../tools/show/pressables';
import { Player } from './Player';
import { Sandbox } from './Sandbox';
import { see } from './soak/see';
import { settle } from './waits';

/** Open all the time, or whenever the server has something to announce. */
const FRAME: number[] = [ModuleType.Navbar, ModuleType.Home, PanelType.HomeBgView, PanelType.ChatBroadcastView];
/**
 * Parts that take presses but are no entrances: layers for others, the switch that folds the bar, and the companion.
 */
const NO_DOOR = /^\/?UI_\w+$|Switch$|heroTouch$/;
const EXIT = /close|back|return|mask/i;
/** So many looks find whatever comes at all, and so many a screen that only has to be loaded. */
const LOOKS = 300;
const SOON = 15;
/** Milliseconds of the game's clock between two looks. */
const PAUSE = 100;

/** Looks again and again until the result is as wanted; after a while returns the last result. */
async function lookUntil<T>(
  page: Page,
  look: () => Promise<T>,
  isGood: (seen: T) => boolean,
  most = LOOKS,
): Promise<T> {
  let seen = await look();
  for (let looks = 1; looks < most && !isGood(seen); looks++) {
    await settle(page, PAUSE);
    seen = await look();
  }
  return seen;
}

/**
 * Presses an entrance of the home screen and returns what is wrong; nothing if it opens a screen, or a message says
 * when it will.
 */
async function tryDoor(page: Page, path: string): Promise<{ fault?: string; isOpen?: boolean }> {
  const look = () => page.evaluate(see, FRAME);
  // some entrances appear one after another
  const door = await lookUntil(
    page,
    async () => (await page.evaluate(findPressables, [])).find((each) => each.path === path),
    (found) => !!found,
  );
  if (!door) return { fault: 'has gone' };
  const before = await look();
  // the home screen has just come back, and nobody presses what he hasn't seen
  await settle(page);
  await page.mouse.click(door.x, door.y);
  const after = await lookUntil(page, look, ({ print }) => print !== before.print);
  if (after.print === before.print) return { fault: 'does nothing' };
  // a message alone says what unlocks it
  if (!(await lookUntil(page, look, ({ top }) => top > 0, SOON)).top) return {};
  const { top } = await lookUntil(page, look, ({ top }) => top !== ModuleType.Loading);
  if (!top) return {};
  const useful = await lookUntil(
    page,
    async () =>
      (await page.evaluate(findPressables, FRAME)).filter((each) => !NO_DOOR.test(each.path) && !EXIT.test(each.path)),
    (found) => found.length > 0,
  );
  if (useful.length) return { isOpen: true };
  return { fault: `leads to ${ModuleType[top] ?? PanelType[top]}, where nothing can be done` };
}

/**
 * On this day of the week every entrance of the home screen either opens a screen with something to do, or says what
 * unlocks it, for players of each of these levels.
 */
export async function tryDoors(browser: Browser, address: string, weekday: number, levels: number[]): Promise<void> {
  const clockAhead = weekOf(Date.now()) + (6 + weekday) * DAY + 14 * HOUR - Date.now();
  await new Sandbox(address).pretend({ clockAhead });
  const faults: string[] = [];
  /** Entrances that a player of a lower level had. */
  const known = new Set<string>();
  for (const level of levels) {
    const player = await Player.visit(browser, `${address}?account=guest${level}&stage=${level}`);
    const { page } = player;
    await player.enter();
    await player.seesHome();
    const doors = (await page.evaluate(findPressables, [])).filter(({ path }) => !NO_DOOR.test(path));
    for (const { path } of doors) {
      if (known.has(path)) continue;
      const { fault, isOpen } = await tryDoor(page, path);
      if (isOpen) known.add(path);
      if (fault) faults.push(`level ${level}: ${path} ${fault}`);
      await page.evaluate((home) => {
        ViewManager.closeAll();
        ViewManager.showView(home);
      }, ModuleType.Home);
    }
    await page.close();
  }
  if (faults.length) throw new Error(`doors that lead nowhere:\n${faults.join('\n')}`);
}
