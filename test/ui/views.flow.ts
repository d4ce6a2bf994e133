import assert from 'node:assert/strict';
import type { Browser, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { settle } from '../waits';
import { ITEM, openModules, openWindows, seesOnly, show, viewer } from './screens';

/** Phones, small and tall, and a tablet. */
const SCREENS = [
  { width: 720, height: 1280 },
  { width: 1080, height: 2340 },
  { width: 1024, height: 1366 },
];

async function pressTab(page: Page, index: number): Promise<void> {
  const { x, y } = await page.evaluate(
    ([pack, index]) => {
      const button = ViewManager.getView(pack!).tabs!.buttons.getChildAt(index!);
      return button.display.toGlobal({ x: button.width / 2, y: button.height / 2 });
    },
    [ModuleType.Pack, index],
  );
  await page.mouse.click(x, y);
  await settle(page);
}
/** The visible page; only its button must be marked. */
const chosenTab = (page: Page): Promise<PanelType | undefined> =>
  page.evaluate((pack) => {
    const { buttons, types, curType } = ViewManager.getView(pack).tabs!;
    const marked = types.filter((_, i) => buttons.getChildAt(i).selected);
    return marked.length === 1 && marked[0] === curType ? curType : undefined;
  }, ModuleType.Pack);

/** Tabs replace each other, opening a module closes what lay over the last one, and pop-ups close from the top. */
async function stacks(page: Page): Promise<void> {
  await show(page, ModuleType.Pack, PanelType.PackProp);
  await seesOnly(page, ModuleType.Pack);
  await pressTab(page, 0);
  assert.equal(await chosenTab(page), PanelType.PackEquip);
  // its feature is locked for a new player, and a message says so
  await pressTab(page, 5);
  assert.equal(await chosenTab(page), PanelType.PackEquip);

  await show(page, null, PanelType.HeroGetWindow);
  await show(page, null, PanelType.ItemGetWindow, `{ itemId: ${ITEM} }`);
  await seesOnly(page, ModuleType.Pack, PanelType.HeroGetWindow, PanelType.ItemGetWindow);
  await settle(page);
  const { width, height } = page.viewportSize()!;
  await page.mouse.click(width / 2, height / 2);
  await settle(page);
  await seesOnly(page, ModuleType.Pack, PanelType.HeroGetWindow, PanelType.ItemGetWindow);
  await page.mouse.click(width / 2, 4);
  await seesOnly(page, ModuleType.Pack, PanelType.HeroGetWindow);
  await settle(page);
  await page.mouse.click(width / 2, 4);
  await seesOnly(page, ModuleType.Pack);

  await show(page, null, PanelType.HeroGetWindow);
  await show(page, ModuleType.Home);
  await seesOnly(page);
}

/** Modules fill every screen, windows stay in its middle. */
async function fits(page: Page): Promise<void> {
  await show(page, ModuleType.Pack, PanelType.PackProp);
  await show(page, null, PanelType.HeroGetWindow);
  await seesOnly(page, ModuleType.Pack, PanelType.HeroGetWindow);
  for (const size of SCREENS) {
    await page.setViewportSize(size);
    await settle(page);
    const [module, window] = await page.evaluate(
      (keys) => keys.map(ViewManager.getView).map(({ x, y, width, height }) => ({ x, y, width, height })),
      [ModuleType.Pack, PanelType.HeroGetWindow],
    );
    const whole = await page.evaluate(() => ({ x: 0, y: 0, width: theGame.root.width, height: theGame.root.height }));
    assert.deepEqual(module, whole);
    assert.ok(Math.abs(window!.x * 2 + window!.width - whole.width) <= 1, 'in the middle across');
    assert.ok(Math.abs(window!.y * 2 + window!.height - whole.height) <= 1, 'in the middle down');
  }
  await show(page, ModuleType.Home);
  await seesOnly(page);
}

/** Pictures and packages that weren't used for minutes are freed, and loaded again when their views open. */
async function remembers(page: Page): Promise<void> {
  await openModules(page);
  await openWindows(page);
  await page.evaluate(async () => {
    const now = performance.now.bind(performance);
    performance.now = () => now() + 120_000;
    await new Promise((done) => setTimeout(done, 2500));
    performance.now = now;
  });
  await openModules(page);
  await openWindows(page);
}

/** Views of the real game: opening, stacking, and fitting the screen. */
export default async function views(browser: Browser, address: string): Promise<void> {
  const { page, errors } = await viewer(browser, address);
  await stacks(page);
  await fits(page);
  await remembers(page);
  assert.deepEqual(errors, []);
}
