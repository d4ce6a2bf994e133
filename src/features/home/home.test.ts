import { expect, test, vi } from 'vitest';
import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { guideTable } from '#core/tables/t_guide';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { guide } from '#ui/hooks/guide';
import { PackageManager } from '#ui/packages/PackageManager';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { IconResId } from '#widgets/IconResId';
import { openGame, press } from '../../../test/openWidgets';
import { HomeController } from './HomeController';
import { HomeHero } from './views/HomeHero';
import { HomeModule } from './views/HomeModule';
import { NavbarModule } from './views/NavbarModule';

test('a folded bar slides back when the tutorial points at one of its icons', async () => {
  await openGame(['Home', 'HomeIcon', 'Navbar']);
  vi.spyOn(HomeHero.prototype, 'onShow').mockReturnValue();
  const home = new HomeModule();
  home.show();
  home.addIcon(IconResId.PowerAngel);
  const icon = home.getIcon(IconResId.PowerAngel)!;
  const isOnPage = (): boolean => {
    Tween.advance(1000);
    return icon.localToGlobal().x < stage.width;
  };
  press(home.view.btn_topSwitch);
  expect(isOnPage()).toBe(false);
  const [step] = guideTable.where({ target: String(IconResId.PowerAngel) });
  expect(home.guideTarget(step!)).toBe(icon);
  expect(isOnPage()).toBe(true);
});

test('the icons come when their pictures can be had again, however late that is', async () => {
  const home = new HomeController(ModuleType.Home);
  home.addListenerOnShow();
  home.initView().show();
  const load = vi.spyOn(PackageManager, 'load').mockResolvedValue(false);
  const loaded = vi.spyOn(PackageManager, 'isPackageLoaded').mockReturnValue(false);
  vi.useFakeTimers();
  home.afterModuleShow();
  Dispatcher.raise(LocalEventName.HomeAddIcon, IconResId.PowerAngel);
  await vi.advanceTimersByTimeAsync(10 * 60_000);
  expect(home.initView().getIcon(IconResId.PowerAngel)).toBeFalsy();
  load.mockResolvedValue(true);
  loaded.mockReturnValue(true);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(home.initView().getIcon(IconResId.PowerAngel)).toBeTruthy();
  vi.useRealTimers();
});

test('the hint to go back to battle waits anew on each screen', () => {
  vi.spyOn(OpenConfig.progress, 'checkpoint').mockReturnValue(10);
  vi.spyOn(guide, 'isRunning').mockReturnValue(false);
  const bar = new NavbarModule();
  bar.show();
  const isHintedAfter = (seconds: number): boolean => {
    for (let i = 0; i < seconds; i++) timer.advance(1000);
    return bar.view.c_show.selectedIndex === 1;
  };
  expect([isHintedAfter(5), isHintedAfter(1)]).toEqual([false, true]);
  const screen = new BaseModule(null, PackNameEnum.Home, 'HomeTempleEntranceModule');
  LayerManager.UI_Main.addChild(screen);
  Dispatcher.raise(LocalEventName.ViewOpenComplete, 'HomeTempleEntranceModule', screen);
  expect([isHintedAfter(5), isHintedAfter(1)]).toEqual([false, true]);
});
