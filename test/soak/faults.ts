import type { Page } from 'playwright-core';
import { Player } from '../Player';
import { withGame } from '../withGame';
import type { Trial } from './trial';

/** How a visit is disturbed, and what the player must read then; nothing where the game goes on. */
interface Fault {
  prepare?(page: Page): Promise<unknown>;
  /** Once the sign-in screen is there; otherwise the player goes into the game. */
  atSignIn?(page: Page): Promise<unknown>;
  tells?: RegExp;
}
const USUAL = /很抱歉出错了/;
const missing = (files: RegExp) => (page: Page) => page.route(files, (route) => route.fulfill({ status: 404 }));
const garbled = (files: RegExp) => (page: Page) =>
  page.route(files, (route) => route.fulfill({ body: '<!doctype html>' }));

const FAULTS: Record<string, Fault> = {
  'no WebGL': {
    prepare: (page) =>
      page.addInitScript(() => {
        HTMLCanvasElement.prototype.getContext = () => null;
      }),
    tells: /WebGL/,
  },
  'the graphics card stays away': {
    atSignIn: (page) =>
      page.evaluate(() => {
        document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!.loseContext();
      }),
    tells: /画面/,
  },
  'no sign-in panels': { prepare: missing(/Login\.bin/), tells: USUAL },
  'a page instead of the theme': { prepare: garbled(/theme\.json/), tells: USUAL },
  'a page instead of the tables': { prepare: garbled(/preloadData/), tells: USUAL },
  'a page instead of the versions': { prepare: garbled(/filesVersion/) },
  'no home screen': { prepare: missing(/Home\.bin/), tells: /重新进入/ },
  'a page instead of the home screen': { prepare: garbled(/Home\.bin/), tells: /重新进入/ },
  'no sounds and letters': { prepare: missing(/\.(mp3|woff2)/) },
};
const PATIENCE = 60_000;
/** The button with which the game itself offers to begin anew. */
const ANEW = '重新进入';

/** Nothing ends without a word: the player reads what is wrong, or the game goes on. */
export const faults: Trial = (lose) =>
  withGame(async (browser, address) => {
    const first = await Player.visit(browser, address);
    await first.signUp();
    await first.page.close();
    for (const [name, { prepare, atSignIn, tells }] of Object.entries(FAULTS)) {
      const player = await Player.visit(browser, address, async (page) => void (await prepare?.(page)));
      const { page } = player;
      const box = page.locator('#reloadView');
      const told = Promise.race([
        box.waitFor({ timeout: PATIENCE }).then(() => box.innerText()),
        player.reads(ANEW).then(() => ANEW),
      ]).catch(() => '');
      const goesOn = (async () => {
        await player.reaches('loginBtn');
        if (atSignIn) return atSignIn(page).then(() => told);
        await player.enter();
        await player.seesHome();
        return '';
      })().catch(() => told);
      const found = await Promise.race([told, goesOn]);
      if (tells ? !tells.test(found) : found) lose(`${name}: the player reads "${found}"`);
      await page.close();
    }
    return Object.keys(FAULTS).length;
  });
