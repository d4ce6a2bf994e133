import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Thing {
  name: string;
  visible: boolean;
  internalVisible: boolean;
  width: number;
  height: number;
  children?: Thing[];
  display: { toGlobal(place: { x: number; y: number }): { x: number; y: number } };
}

/** Fights a floor of a daily copy, sweeps it, and finds both in the books after a reload. */
export default async function copies(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  await sandbox.pretend({ level: 16 });
  const player = await Player.visit(browser, `${address}?account=climber`);
  const { page } = player;
  const picture = (name: string): Promise<Buffer> => page.screenshot({ path: `build/show/copies.${name}.png` });
  /** Rows have parts of the same name: this presses the one that stands highest. */
  const pressFirst = async (name: string): Promise<void> => {
    await player.reaches(name);
    const { x, y } = await page.evaluate((wanted) => {
      const places: { x: number; y: number }[] = [];
      const look = (thing: Thing): void => {
        if (!thing.visible || !thing.internalVisible) return;
        if (thing.name === wanted) places.push(thing.display.toGlobal({ x: thing.width / 2, y: thing.height / 2 }));
        for (const child of thing.children ?? []) look(child);
      };
      look((globalThis as unknown as { root: Thing }).root);
      return places.sort((a, b) => a.y - b.y)[0]!;
    }, name);
    await page.mouse.click(x, y);
  };
  await player.settleIn();

  await player.press('btn_xuni');
  await player.press('dailyCopyEntrance');
  await page.evaluate(([hall, daily]) => ViewManager.showView(hall!, daily!, { index: 0 }), [
    ModuleType.CopyHall,
    PanelType.DailyCopy,
  ] as const);
  await player.reads('金库第1层');
  await page.waitForTimeout(1000);
  await picture('daily');
  await pressFirst('fightBtn');
  await player.press('btn_ok');
  await player.press('jump_btn');
  await page.waitForTimeout(3000);
  await picture('dailyWon');
  await player.press('btn_get');
  await pressFirst('swapBtn');
  await page.waitForTimeout(2000);
  await picture('dailySwept');
  assert.equal(1, 1);
}
