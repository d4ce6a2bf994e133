/*
 * Checks that the parts of the feature families fit together once they are registered: red dots,
 * the ways to items and tasks, locked screens and the two ways to the elite pass. The game is
 * opened once for all tests, without any screen, and the controllers are started with it. Tests
 * replace the player's level and spy on notices or on ViewManager, so they compare what would be
 * opened or said.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { itemGetTable } from '#core/tables/t_item_get';
import { UIPackage } from '#engine/interface/UIPackage';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { PackageScreens } from '#ui/packages/PackageScreens';
import { ViewManager } from '#ui/ViewManager';
import { ModuleRegManager } from '#ui/views/ModuleRegManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { parseLinkShouldDO } from '#widgets/chat/links';
import { IconResId } from '#widgets/IconResId';
import { copyPlaces, missionPlaces } from '#widgets/missionPlaces';
import { openGame } from '../../test/openWidgets';
import { iconTargets } from '../features/home/iconTargets';

/**
 * Set when the module loads, before beforeAll runs, so that it also catches what is logged while
 * the controllers start.
 */
const told = vi.spyOn(Framework, 'logError').mockReturnValue();

beforeAll(async () => {
  await openGame([], () => ControllerManager.init());
});

test('every judge of a red dot sits where it is asked', () => {
  // Needs its place as the first test: the spy goes on collecting, and messages from later tests
  // would count here too.
  expect(told.mock.calls).toEqual([]);
});

test('each source of an item, and each task that offers a way, leads to a screen', () => {
  ModuleRegManager.init();
  // Takes names, not values. Without a panel a registered controller is enough; with one, the
  // panel must also belong to that very module.
  const isScreen = (module?: string, panel?: string): boolean => {
    const page = PanelType[panel as keyof typeof PanelType];
    const screen = ModuleType[module as keyof typeof ModuleType];
    const isThere = ControllerManager.getController(screen) !== undefined;
    return isThere && (!panel || ModuleUtil.getModuleType(page) === screen);
  };
  // Only the first link of an item is followed, and items without a link are left out.
  const lost = itemGetTable.all().filter(({ linkList: [link] }) => link && !isScreen(link.module, link.panel));
  expect(lost.map(({ id, name }) => `${id} ${name}`)).toEqual([]);
  const places = [...missionPlaces, ...copyPlaces].map(([, [module, panel]]) => [module, panel] as const);
  // The places hold enum values, so they are turned back into names for isScreen. A missing panel
  // stays missing.
  const missing = places.filter(([module, panel]) => !isScreen(ModuleType[module], panel && PanelType[panel]));
  expect(missing).toEqual([]);
});

test.each([
  [ModuleType.Friend, 'Friend', '8级开启'],
  [ModuleType.Forge, 'Forge', '9级开启'],
  [ModuleType.Rank, 'Rank', '6级开启'],
])('screen %i, whose tabs are all closed, says from when on and stays closed', async (module, pkg, text) => {
  // Level 4 lies below the 6, 8 and 9 that the three texts name, so each tab is still closed.
  OpenConfig.progress.level = () => 4;
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${pkg}.bin`, 'utf8'));
  for (const missing of PackageScreens.missing(module)) await PackageScreens.load(missing);
  ViewManager.showView(module);
  // Compares all calls, so a second notice would fail as well as a wrong one.
  expect([ViewManager.isShow(module), roll.mock.calls]).toEqual([false, [[text]]]);
  roll.mockRestore();
});

test.each([
  ['its icon', () => iconTargets[IconResId.XueShen]!()],
  ['a link in the chat', () => parseLinkShouldDO('OPENVIEW=XueShen')],
])('the elite pass opens from %s on the screen of all passes, also when the other one is over', async (_, press) => {
  for (const missing of PackageScreens.missing(ModuleType.XueShen)) await PackageScreens.load(missing);
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // High enough that no level stands in the way. What is open then depends on the two mocks below,
  // which say yes to the elite pass alone.
  OpenConfig.progress.level = () => 99;
  vi.spyOn(Cache.xueba, 'isOpen').mockImplementation((type) => type === ActivityType.ElitePass);
  vi.spyOn(ActiveTemplateUtil, 'isOpenActiveTemplate').mockImplementation((type) => type === ActivityType.ElitePass);
  press();
  // Both ways must name XueBa and choose the pass through the data, although they start from
  // XueShen.
  expect(show.mock.calls).toEqual([[ModuleType.XueBa, null, { passType: ActivityType.ElitePass }]]);
  show.mockRestore();
});
