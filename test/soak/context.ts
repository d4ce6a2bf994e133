import type { Page } from 'playwright-core';
import sharp from 'sharp';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from '../Player';
import { withGame } from '../withGame';
import type { Trial } from './trial';

const LOSSES = 20;
/** What is open when the context is lost: only the home screen, a module, or a window over it. */
const OPEN: [module: ModuleType | null, panel: PanelType | null][][] = [
  [],
  [[ModuleType.Pack, null]],
  [
    [ModuleType.Player, null],
    [null, PanelType.HeroGetWindow],
  ],
  [[ModuleType.Handup, null]],
];
/** The mean difference from which on two small pictures count as different; figures always move a little. */
const OTHER = 12;
const SETTLED = 1500;

/** A small grey picture of the page: details don't matter for the comparison. */
async function look(page: Page): Promise<Buffer> {
  return sharp(await page.screenshot())
    .resize(27, 54, { fit: 'fill' })
    .greyscale()
    .raw()
    .toBuffer();
}
const difference = (a: Buffer, b: Buffer): number =>
  a.reduce((sum, value, i) => sum + Math.abs(value - b[i]!), 0) / a.length;

/** The graphics context is lost and restored, as on phones that run out of memory. */
export const context: Trial = (lose) =>
  withGame(async (browser, address) => {
    const player = await Player.visit(browser, address, (page) => page.addInitScript('drawEvery = 0'));
    const { page } = player;
    page.on('pageerror', lose);
    await player.settleIn();
    await page.evaluate(() => Object.assign(globalThis, { isSamePage: true }));
    for (let losses = 0; losses < LOSSES; losses++) {
      const open = OPEN[losses % OPEN.length]!;
      await page.evaluate((home) => ViewManager.showView(home), ModuleType.Home);
      for (const [module, panel] of open) {
        // the march needs its map, which this button loads
        if (module === ModuleType.Handup) await player.press('btn_zhandou');
        else await page.evaluate(([module, panel]) => ViewManager.showView(module!, panel), [module, panel] as const);
      }
      await player.loses('protxt');
      await page.waitForTimeout(SETTLED);
      const before = await look(page);
      await page.evaluate(async () => {
        const card = document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!;
        card.loseContext();
        await new Promise((done) => setTimeout(done, 300));
        card.restoreContext();
      });
      await page.waitForTimeout(SETTLED);
      const other = difference(before, await look(page));
      const isSamePage = await page.evaluate(() => 'isSamePage' in globalThis);
      if (other > OTHER || !isSamePage) {
        lose(`${JSON.stringify(open)}: ${isSamePage ? `the picture differs by ${other.toFixed(1)}` : 'reloaded'}`);
      }
    }
    return LOSSES;
  });
