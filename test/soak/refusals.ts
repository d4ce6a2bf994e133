import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { Conditions } from '../../sandbox/conditions';
import { startSandbox } from '../../sandbox/sandbox';
import { openBrowser } from '../../tools/chromium';
import { clearScreens, HOME } from '../../tools/show/clearScreens';
import { findPressables } from '../../tools/show/pressables';
import { familyScreens, readSamples } from '../../tools/show/screens';
import { Player } from '../Player';
import { Sandbox } from '../Sandbox';
import { see } from './see';
import type { Trial } from './trial';

const FRAME: number[] = [ModuleType.Home, ModuleType.Navbar, PanelType.HomeBgView];
/** Buttons that lead out, and layers, which take presses for the parts on them. */
const APART = /close|back|return|exit|switch|mask|UI_\w+$/i;
/** How many are tried; each run chooses others. */
const SCREENS = 15;
const BUTTONS = 15;
/** Milliseconds for a movement, for a screen to open, for a request with its answer, and for a new connection. */
const SOON = 600;
const OPENING = 8000;
const ANSWER = 3000;
const LINE = 90_000;
/** After so many looks for the request the button is pressed again. */
const AGAIN = 30;
/** Some buttons can't be pressed again for a few seconds. */
const REST = 5000;
/** Pages look things up, sign in again, end battles that were left and save their settings by themselves. */
const BY_ITSELF = /async_((get|query|is)[A-Z]|loginGame$|finishCopy$|saveConfig$)/;
/** Calls are refused if their name ends like this: all of them. */
const EVERYTHING = [''];

/** Buttons that still wait for an answer. Runs in the page. */
function findDeaf(): string[] {
  const deaf: string[] = [];
  const left = [theGame.root];
  for (let thing = left.pop(); thing; thing = left.pop()) {
    if (thing.isDeaf) deaf.push(thing.name);
    left.push(...(thing.children ?? []));
  }
  return deaf;
}

/** Opens a screen as if for the first time; false when it isn't open to the player. */
async function open({ page }: Player, module: number): Promise<boolean> {
  await page.evaluate(clearScreens, HOME);
  await page.evaluate((module) => ViewManager.showView(module), module);
  const end = Date.now() + OPENING;
  while ((await page.evaluate(see, FRAME)).top !== module) {
    if (Date.now() > end) return false;
    await page.waitForTimeout(SOON / 4);
  }
  // it slides in
  await page.waitForTimeout(SOON);
  return true;
}

/** What a button asks for is refused twice, then the line is cut before the answer: it must ask again, and be free. */
export const refusals: Trial = async (lose) => {
  const players = mkdtempSync(join(tmpdir(), 'players-'));
  let refused: string[] = [];
  const hears = (news: string): void => void refused.push(news.split(' ')[0]!);
  const { address, close } = await startSandbox({ port: 0, players, conditions: { settled: true }, hears });
  const sandbox = new Sandbox(address);
  const browser = await openBrowser();
  let tried = 0;
  try {
    const home = `${address}?account=patient&stage=60`;
    const player = await Player.visit(browser, home, async (page) => {
      await page.addInitScript('globalThis.drawEvery = Infinity');
    });
    const { page } = player;
    const errors: Error[] = [];
    page.on('pageerror', (error) => errors.push(error));
    // a busy page takes its time, so what counts is whether the press has sent anything
    let sent = 0;
    let isCut = false;
    page.on('websocket', (line) => {
      line.on('framesent', () => sent++);
      line.on('close', () => (isCut = true));
    });
    await player.enter();
    await player.seesHome();

    /** Some buttons lead out of the game. */
    const comeBack = async (): Promise<void> => {
      await page.waitForLoadState();
      // a press that failed may have left them
      await sandbox.pretend({ refuse: [], loseAnswer: [] });
      if (!(await page.evaluate(see, FRAME)).isOutside) return;
      await page.evaluate(() => sessionStorage.clear());
      await page.goto(home);
      await player.enter();
      await player.seesHome();
    };
    /** The call that was refused, if the button is there and asked for one. */
    const press = async (
      module: number,
      path: string,
      conditions: Partial<Conditions>,
      wanted = '',
    ): Promise<string | undefined> => {
      await comeBack();
      const find = async () => {
        await open(player, module);
        return (await page.evaluate(findPressables, FRAME)).find((each) => each.path === path);
      };
      // what an earlier press has brought may lie over it
      const button = (await find()) ?? (await find());
      if (!button) return undefined;
      await sandbox.pretend(conditions);
      refused = [];
      sent = 0;
      isCut = false;
      await page.mouse.click(button.x, button.y);
      // requests leave with the next frame, which takes its time on a busy machine
      await page.evaluate(async () => {
        for (let i = 0; i < 3; i++) await new Promise(requestAnimationFrame);
      });
      await page.waitForTimeout(SOON / 4);
      const asked = (): string | undefined =>
        refused.find((call) => (wanted ? call === wanted : !BY_ITSELF.test(call)));
      const end = Date.now() + (wanted ? LINE : sent ? ANSWER : 0);
      for (let looks = 1; !asked() && !isCut && Date.now() < end; looks++) {
        await page.waitForTimeout(SOON / 4);
        // the first press may have come before the screen was ready for it
        if (wanted && looks % AGAIN === 0) await page.mouse.click(button.x, button.y);
      }
      await sandbox.pretend({ refuse: [], loseAnswer: [] });
      return asked();
    };
    const tryButton = async (module: number, path: string): Promise<void> => {
      const asked = await press(module, path, { refuse: EVERYTHING });
      if (!asked) return;
      tried++;
      const name = `${ModuleType[module]}: ${path}`;
      await page.waitForTimeout(REST);
      if (!(await press(module, path, { refuse: EVERYTHING }, asked))) lose(`${name} asks for ${asked} only once`);
      await press(module, path, { loseAnswer: EVERYTHING }, asked);
      await page.waitForFunction('network.Network.connected', undefined, { timeout: LINE });
      await page.waitForTimeout(SOON);
      const deaf = await page.evaluate(findDeaf);
      if (deaf.length) lose(`${name} lost its answer, and ${deaf.join(', ')} wait for ever`);
    };

    const samples = await readSamples();
    const modules = [...familyScreens().values()].flat().flatMap(({ module }) => module ?? []);
    // the page of a hero, say, is never opened without one
    const left = modules.filter((module) => !FRAME.includes(module) && !samples[ModuleType[module]!]);
    for (let seen = 0; seen < SCREENS && left.length; ) {
      const [module] = left.splice(Math.floor(Math.random() * left.length), 1) as [number];
      await comeBack();
      const isOpen = await open(player, module);
      // without data that only their own code has, some can't open
      if (!isOpen) errors.length = 0;
      if (!isOpen) continue;
      seen++;
      const paths = (await page.evaluate(findPressables, FRAME)).map(({ path }) => path);
      const buttons = [...new Set(paths)].filter((path) => !APART.test(path));
      for (const path of buttons.slice(0, BUTTONS))
        await tryButton(module, path).catch((error: Error) => lose(`${ModuleType[module]}: ${path}: ${error.message}`));
      errors.splice(0).forEach(lose);
    }
  } finally {
    await browser.close();
    await close();
    rmSync(players, { recursive: true, force: true });
  }
  return tried;
};
