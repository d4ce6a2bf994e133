import type { Browser, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, HOUR, weekOf } from '../sandbox/game/time/calendar';
import { findPressables } from '../tools/show/pressables';
import { Player } from './Player';
import { Sandbox } from './Sandbox';
import { see } from './soak/see';
import { settle, until } from './waits';

/** Open all the time, or whenever the server has something to announce. */
const FRAME: number[] = [ModuleType.Navbar, ModuleType.Home, PanelType.HomeBgView, PanelType.ChatBroadcastView];
/**
 * Parts that take presses but are no entrances: layers for others, the switch that folds the bar, the companion, and the
 * button that leads back home.
 */
const NO_DOOR = /^\/?UI_\w+$|Switch$|heroTouch$|btn_dating$/;
const EXIT = /close|back|return|mask/i;
/** So many looks find whatever comes at all, and in so many frames also a screen that has to be loaded. */
const LOOKS = 300;
const FRAMES = 3000;
/** Milliseconds of the game's clock between two looks. */
const PAUSE = 100;

const nameOf = (view: number): string | undefined => ModuleType[view] ?? PanelType[view];

/** Looks again and again until the result is as wanted; after a while returns the last result. */
async function lookUntil<T>(page: Page, look: () => Promise<T>, isGood: (seen: T) => boolean): Promise<T> {
  let seen = await look();
  for (let looks = 1; looks < LOOKS && !isGood(seen); looks++) {
    await settle(page, PAUSE);
    seen = await look();
  }
  return seen;
}

/**
 * What a press has led to, at this frame: the key of a screen, or the words of a message, which soon fades. That a screen
 * is still loading is no answer: given up, it would open over the next entrance. Runs in the page.
 */
function answerTo(frame: number[]): number | string | undefined {
  const views = theGame.root.children!.flatMap(({ children = [] }) => children) as unknown as {
    isShow?: boolean;
    uuid?: number;
    moduleType?: number;
  }[];
  const keys = views.filter(({ isShow }) => isShow).map(({ uuid, moduleType }) => uuid ?? moduleType);
  const said = theGame.parts({ name: 'txt_tips' }).find(({ text }) => !text?.includes('加载'));
  return keys.findLast((key) => key && !frame.includes(key)) ?? said?.text;
}

const comeHome = (page: Page): Promise<void> =>
  page.evaluate((home) => {
    ViewManager.closeAll();
    ViewManager.showView(home);
  }, ModuleType.Home);

/**
 * Presses an entrance of the home screen and returns what is wrong; nothing if it opens a screen, or a message says
 * when it will.
 */
async function tryDoor(page: Page, path: string): Promise<{ fault?: string; isOpen?: boolean }> {
  // some entrances appear one after another
  const find = () =>
    lookUntil(
      page,
      async () => (await page.evaluate(findPressables, [])).find((each) => each.path === path),
      (found) => !!found,
    );
  let door = await find();
  if (!door) {
    // on a slow machine a screen that was given up while it loaded opens over the next entrance
    await comeHome(page);
    door = await find();
  }
  if (!door) {
    const { top } = await page.evaluate(see, FRAME);
    return { fault: top ? `lies below ${nameOf(top)}` : 'has gone' };
  }
  // the home screen has just come back, and nobody presses what he hasn't seen
  await settle(page);
  // the last entrance may have said something, too
  await until(page, () => !theGame.parts({ name: 'txt_tips' }).length);
  await page.mouse.click(door.x, door.y);
  const answer = await until(page, answerTo, [...FRAME, ModuleType.Loading], FRAMES, `learn what ${path} does`).catch(
    () => null,
  );
  if (!answer) return { fault: 'does nothing' };
  // a message alone says what unlocks it
  if (typeof answer === 'string') return {};
  const useful = await lookUntil(
    page,
    async () =>
      (await page.evaluate(findPressables, FRAME)).filter((each) => !NO_DOOR.test(each.path) && !EXIT.test(each.path)),
    (found) => found.length > 0,
  );
  if (useful.length) return { isOpen: true };
  return { fault: `leads to ${nameOf(answer)}, where nothing can be done` };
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
      await comeHome(page);
    }
    await page.close();
  }
  if (faults.length) throw new Error(`doors that lead nowhere:\n${faults.join('\n')}`);
}
