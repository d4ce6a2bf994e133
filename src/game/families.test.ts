import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { UIPackage } from '#engine/interface/UIPackage';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { PackageScreens } from '#ui/packages/PackageScreens';
import { ViewManager } from '#ui/ViewManager';
import { openWidgets } from '../../test/openWidgets';

const told = vi.spyOn(Framework, 'logError').mockReturnValue();

beforeAll(async () => {
  vi.stubGlobal('document', { addEventListener() {} });
  await openWidgets();
  await Promise.all([import('#battle/battle'), import('./families')]);
  Cache.init();
  ControllerManager.init();
  vi.unstubAllGlobals();
});

test('every judge of a red dot sits where it is asked', () => {
  expect(told.mock.calls).toEqual([]);
});

test.each([
  [ModuleType.Friend, 'Friend', '8级开启'],
  [ModuleType.Forge, 'Forge', '9级开启'],
  [ModuleType.Rank, 'Rank', '6级开启'],
])('screen %i, whose tabs are all closed, says from when on and stays closed', async (module, pkg, text) => {
  OpenConfig.progress.level = () => 4;
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${pkg}.bin`, 'utf8'));
  for (const missing of PackageScreens.missing(module)) await PackageScreens.load(missing);
  ViewManager.showView(module);
  expect([ViewManager.isShow(module), roll.mock.calls]).toEqual([false, [[text]]]);
  roll.mockRestore();
});
