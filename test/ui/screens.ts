import type { Browser, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { readSamples } from '../../tools/show/screens';
import { Player } from '../Player';
import { settle, until } from '../waits';

/** An item that exists in the tables. */
export const ITEM = 301001;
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
export const show = (page: Page, module: ModuleType | null, panel: PanelType | null = null, data = 'null') =>
  page.evaluate(`ViewManager.showView(${module}, ${panel}, ${data})`);
async function sees(page: Page, ...keys: number[]): Promise<void> {
  await until(page, (keys) => keys.every((key) => ViewManager.getView(key)?.isShow), keys);
}
/** Waits until exactly these of the tested views are open. */
export async function seesOnly(page: Page, ...wanted: number[]): Promise<void> {
  const all = [...WINDOWS, ...MODULES.map(([module]) => module)];
  await until(
    page,
    ([all, wanted]) => all.every((key) => !!ViewManager.getView(key)?.isShow === wanted.includes(key)),
    [all, wanted] as const,
  );
}

/** Opens modules in place of each other. */
export async function openModules(page: Page): Promise<void> {
  for (const [module, tabs] of MODULES) {
    for (const tab of tabs.length ? tabs : [null]) await show(page, module, tab, sampleOf(ModuleType[module]));
    await sees(page, module);
  }
  await goHome(page);
}
/** Opens windows over each other. */
export async function openWindows(page: Page): Promise<void> {
  await show(page, ModuleType.Formation, null, sampleOf('Formation'));
  for (const panel of WINDOWS) await show(page, null, panel, sampleOf(PanelType[panel]));
  await sees(page, ...WINDOWS);
  await goHome(page);
}
/** Opens each screen after the last one has gone: there are more than the game keeps, so it builds them anew. */
export async function openInTurn(page: Page): Promise<void> {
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

/** A player on the home screen, where nothing opens by itself any more; whatever goes wrong on the page is an error. */
export async function viewer(browser: Browser, address: string): Promise<{ page: Page; errors: string[] }> {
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
  return { page, errors };
}
