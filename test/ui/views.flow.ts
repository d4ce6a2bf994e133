import assert from 'node:assert/strict';
import type { Browser, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { readSamples } from '../../tools/show/screens';
import { Player } from '../Player';
import { Sandbox } from '../Sandbox';
import { settle, until } from '../waits';
import { Census, type Living } from './Census';

/** Phones, small and tall, and a tablet. */
const SCREENS = [
  { width: 720, height: 1280 },
  { width: 1080, height: 2340 },
  { width: 1024, height: 1366 },
];
const ROUNDS = 10;

/** An item that exists in the tables. */
const ITEM = 301001;
/** Stand-alone panels. */
const WINDOWS: PanelType[] = [
  PanelType.ItemGetWindow,
  PanelType.HeroGetWindow,
  PanelType.ModuleDescWindow,
  PanelType.RewardViewWindow,
  PanelType.AdvanceSucceedWindow,
  PanelType.UpgradeSucceedWindow,
  PanelType.PackGetItemsWindow,
  PanelType.PackUseWindow,
  PanelType.HeroUpgradeWindow,
  PanelType.HeroUpStageSuccessWindow,
  PanelType.FormationRestraintWindow,
  PanelType.FastFight,
  PanelType.FastFightReward,
  PanelType.HandupOffline,
  PanelType.HomeTempleEntranceModule,
  PanelType.HomeExploreEntranceModule,
];
const MODULES: [module: ModuleType, tabs: PanelType[]][] = [
  [ModuleType.Pack, [PanelType.PackProp, PanelType.PackEquip, PanelType.PackDebris]],
  [ModuleType.Player, [PanelType.PlayerHero, PanelType.PlayerIllustration]],
  [ModuleType.Hero, [PanelType.HeroUpgrade]],
  [ModuleType.EvocationMainView, []],
  [ModuleType.Formation, []],
];

const samples = await readSamples();
const sampleOf = (screen: string): string => samples[screen] ?? 'null';
const show = (page: Page, module: ModuleType | null, panel: PanelType | null = null, data = 'null') =>
  page.evaluate(`ViewManager.showView(${module}, ${panel}, ${data})`);
async function sees(page: Page, ...keys: number[]): Promise<void> {
  await until(page, (keys) => keys.every((key) => ViewManager.getView(key)?.isShow), keys);
}
/** Waits until exactly these of the tested views are open. */
async function seesOnly(page: Page, ...wanted: number[]): Promise<void> {
  const all = [...WINDOWS, ...MODULES.map(([module]) => module)];
  await until(
    page,
    ([all, wanted]) => all.every((key) => !!ViewManager.getView(key)?.isShow === wanted.includes(key)),
    [all, wanted] as const,
  );
}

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

/** Opens modules in place of each other. */
async function openModules(page: Page): Promise<void> {
  for (const [module, tabs] of MODULES) {
    for (const tab of tabs.length ? tabs : [null]) await show(page, module, tab, sampleOf(ModuleType[module]));
    await sees(page, module);
  }
  await goHome(page);
}
/** Opens windows over each other. */
async function openWindows(page: Page): Promise<void> {
  await show(page, ModuleType.Formation, null, sampleOf('Formation'));
  for (const panel of WINDOWS) await show(page, null, panel, sampleOf(PanelType[panel]));
  await sees(page, ...WINDOWS);
  await goHome(page);
}
/** Opens each screen after the last one has gone: there are more than the game keeps, so it builds them anew. */
async function openInTurn(page: Page): Promise<void> {
  for (const [module] of MODULES) {
    await show(page, module, null, sampleOf(ModuleType[module]));
    await sees(page, module);
    // long lists make their last rows in the next frames
    await settle(page);
    await goHome(page);
    await settle(page);
  }
  for (const panel of WINDOWS) {
    await show(page, null, panel, sampleOf(PanelType[panel]));
    await sees(page, panel);
    await settle(page);
    // some open another one when they close
    await page.evaluate(
      (panels) => panels.forEach((each) => void (ViewManager.isShow(each) && ViewManager.hideView(null, each))),
      [panel, ...WINDOWS],
    );
    await seesOnly(page);
    await settle(page);
  }
}
async function goHome(page: Page): Promise<void> {
  await show(page, ModuleType.Home);
  await seesOnly(page);
}

/** The first rounds fill pools and caches; after that they must leave less in memory than the smallest screen has. */
async function leaksNothing(page: Page, open: (page: Page) => Promise<void>, rounds: number): Promise<void> {
  const census = await Census.of(page);
  const take = async (): Promise<Living> => {
    for (let round = 0; round < rounds; round++) await open(page);
    await settle(page, 1500);
    await census.rests();
    return census.take();
  };
  const counts = [await take()];
  // some come and go, such as the tabs of a screen that is gone, which their red dots keep until another one is attached:
  // only what grows each time is left behind
  for (let chances = 4; chances >= 0; chances--) {
    const now = await take();
    const changed = (['objects', 'textures', 'listeners'] as const).filter((kind) =>
      counts.every((before) => Math.abs(now[kind] - before[kind]) >= ROUNDS),
    );
    counts.push(now);
    if (!changed.length) return;
    const told = changed.map((kind) => `${kind}: ${counts.map((each) => each[kind]).join(', ')}`).join('; ');
    assert.ok(chances, `${open.name}: ${told}`);
  }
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

/** Views of the real game: opening, stacking, fitting the screen, and leaving nothing in memory. */
export default async function views(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=viewer`);
  const { page } = player;
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(`${error.message}\n${error.stack}`));
  await player.enter();
  await player.press('btn_ok');
  // on the first visit a gift opens by itself
  await player.reads('点击任意位置继续');
  await page.reload();
  await player.enter();
  await player.reaches('btn_cangku');
  await stacks(page);
  await fits(page);
  await remembers(page);
  // messages of neighbours would change what the page keeps
  await new Sandbox(address).pretend({ still: true });
  // drawing takes most of the time
  await page.evaluate('globalThis.drawEvery = Infinity');
  await leaksNothing(page, openModules, ROUNDS);
  await leaksNothing(page, openWindows, ROUNDS);
  await leaksNothing(page, openInTurn, 2);
  assert.deepEqual(errors, []);
}
