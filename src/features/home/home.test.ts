/*
 * Tests the home screen, the bar, the chat entrance and the companion by pressing buttons and
 * raising events, then reading positions, visibility and calls. The first test opens the packages,
 * and the later ones build their widgets without opening them again, so the order matters. Time is
 * moved by hand: Tween.advance for slides, timer.advance for the game's timer and the fake timers
 * of vitest for loading.
 */
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ViewIndex } from '#core/screens/ViewIndex';
import { guideTable } from '#core/tables/t_guide';
import { GComponent } from '#engine/interface/GComponent';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { CopyType } from '#rules/copies/CopyType';
import { guide } from '#ui/hooks/guide';
import { host3d } from '#ui/hooks/host3d';
import { PackageManager } from '#ui/packages/PackageManager';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { IconResId } from '#widgets/IconResId';
import { openGame, press } from '../../../test/openWidgets';
import { ChatEntrance } from '../chat/views/ChatEntrance';
import { HomeController } from './HomeController';
import { HomeModule } from './views/HomeModule';
import { HomeUIModel2d } from './views/HomeUIModel2d';
import { NavbarModule } from './views/NavbarModule';

test('a folded bar slides back when the tutorial points at one of its icons', async () => {
  await openGame(['Home', 'HomeIcon', 'Navbar', 'Chat']);
  // Keeps the companion from asking for a 3D model, which this test has no use for.
  vi.spyOn(HomeUIModel2d.prototype, 'onShow').mockReturnValue();
  const home = new HomeModule();
  home.show();
  home.addIcon(IconResId.PowerAngel);
  const icon = home.getIcon(IconResId.PowerAngel)!;
  // Lets a running slide finish before it measures, so each call also moves time on by 1000.
  const isOnPage = (): boolean => {
    Tween.advance(1000);
    return icon.localToGlobal().x < stage.width;
  };
  press(home.view.btn_topSwitch);
  expect(isOnPage()).toBe(false);
  const [step] = guideTable.where({ target: String(IconResId.PowerAngel) });
  // The call itself is what unfolds the bar, so it has to stand between the two measurements.
  expect(home.guideTarget(step!)).toBe(icon);
  expect(isOnPage()).toBe(true);
});

test.each([1700, 1280])('no icon on the left covers another, however many there are, on a page %i high', (height) => {
  const home = new HomeModule();
  home.show();
  // Object.values of a numeric enum lists the names as well. Number turns those into NaN, which
  // fails both comparisons, so only ids from 2100 to 2299 remain.
  const ids = Object.values(IconResId).filter((id): id is IconResId => Number(id) >= 2100 && Number(id) < 2300);
  for (const id of ids) home.addIcon(id);
  // a phone is turned, or its browser shows the address again
  stage.fit(720, height);
  const places = ids.map((id) => home.getIcon(id)!.localToGlobal());
  // Two icons are apart if they differ by at least 80 along one axis: (0, 0) and (0, 88) are, (0,
  // 0) and (40, 60) are not. An icon is not compared with itself.
  const isFree = places.map(({ x, y }, i) =>
    places.every((other, k) => i === k || Math.abs(other.x - x) >= 80 || Math.abs(other.y - y) >= 80),
  );
  expect(isFree).toEqual(ids.map(() => true));
});

test('the ninth icon begins a second row, which moves the buttons below it, but none under that of the chat', () => {
  const home = new HomeModule();
  home.show();
  const { group_tools, btn_trade, btn_topSwitch, icon_topContainer } = home.view;
  const before = group_tools.y;
  const ids = Object.values(IconResId).filter((id): id is IconResId => Number(id) > 2000 && Number(id) < 2099);
  // Added from last to first, to show that the place follows from the id and not from the order of
  // adding. nine[8] is the first id and stands at 0,0; nine[1] is the eighth and stands 7 × 80 =
  // 560 to the left; nine[0] is the ninth and opens the row at 88.
  const nine = ids.slice(0, 9).reverse();
  for (const id of nine) home.addIcon(id);
  const placeOf = (id: IconResId): string => `${home.getIcon(id)!.x},${home.getIcon(id)!.y}`;
  expect([placeOf(nine[8]!), placeOf(nine[1]!), placeOf(nine[0]!)]).toEqual(['0,0', '-560,0', '0,88']);
  expect(group_tools.y - before).toBe(88);
  const chat = new ChatEntrance();
  chat.show();
  // The top of the chat may touch the lower edge of btn_trade but not lie above it, even with the
  // second row pushing the buttons down.
  expect(chat.y).toBeGreaterThanOrEqual(btn_trade.localToGlobal().y + btn_trade.height);
  chat.hide();
  press(btn_topSwitch);
  Tween.advance(400);
  // Icons reach to -560 inside the container, so at 720 past the right edge even the leftmost
  // still starts 160 outside the page.
  expect(icon_topContainer.x).toBe(stage.width + 720);
  home.doIconShow();
  // The bar is still folded here, and doIconShow must not bring it back.
  expect(icon_topContainer.visible).toBe(false);
  // Eight icons fit into one row again, so the buttons return to where they were.
  home.removeIcon(nine[0]!);
  expect(group_tools.y).toBe(before);
});

test('the icons come when their pictures can be had again, however late that is', async () => {
  const home = new HomeController(ModuleType.Home);
  home.addListenerOnShow();
  home.initView().show();
  const load = vi.spyOn(PackageManager, 'load').mockResolvedValue(false);
  const loaded = vi.spyOn(PackageManager, 'isPackageLoaded').mockReturnValue(false);
  // Switched on before afterModuleShow, so that whatever waiting the loading does runs on the fake
  // clock.
  vi.useFakeTimers();
  home.afterModuleShow();
  // The package does not count as loaded yet, so the controller puts this icon on its waiting
  // list.
  Dispatcher.raise(LocalEventName.HomeAddIcon, IconResId.PowerAngel);
  await vi.advanceTimersByTimeAsync(10 * 60_000);
  expect(home.initView().getIcon(IconResId.PowerAngel)).toBeFalsy();
  load.mockResolvedValue(true);
  loaded.mockReturnValue(true);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(home.initView().getIcon(IconResId.PowerAngel)).toBeTruthy();
  vi.useRealTimers();
});

test('a battle that is on the screen leaves the lit button of the bar as it is', () => {
  const bar = new NavbarModule();
  bar.show();
  const { btn_cangku, btn_zhandou } = bar.view;
  // Pressing a button of the bar now changes only the bar and opens no screen.
  vi.spyOn(ViewManager, 'showView').mockReturnValue();
  press(btn_cangku);
  Dispatcher.raise(LocalEventName.ModuleHided, ModuleType.Pack, ViewIndex.One);
  vi.spyOn(Cache.copy, 'copyType', 'get').mockReturnValue(CopyType.MainLine);
  vi.spyOn(ViewManager, 'isShow').mockReturnValue(true);
  press(btn_zhandou);
  expect(btn_cangku.selected).toBe(false);
  // Otherwise isShow would go on answering true in the tests that follow.
  vi.restoreAllMocks();
});

test('the lesson after a second defeat leads to the heroes only if one of them has something to put on', () => {
  const bar = new NavbarModule();
  const [first] = guideTable.where({ guideId: 300100 });
  const dot = vi.spyOn(Cache.hero, 'checkEquipRedTip').mockReturnValue(0);
  // The two answers differ in meaning: null where the lesson does not apply, undefined where it
  // does. A check for a merely empty value would not tell them apart.
  expect(bar.guideTarget(first!)).toBeNull();
  dot.mockReturnValue(1);
  expect(bar.guideTarget(first!)).toBeUndefined();
});

test('the lessons after defeats lead back to the march only whoever has left it', () => {
  const bar = new NavbarModule();
  // The last step of the same guide whose first step the test above uses; each has its own
  // condition.
  const last = guideTable.where({ guideId: 300100 }).at(-1)!;
  const isShow = vi.spyOn(ViewManager, 'isShow').mockReturnValue(true);
  expect(bar.guideTarget(last)).toBeNull();
  isShow.mockReturnValue(false);
  expect(bar.guideTarget(last)).toBeUndefined();
  isShow.mockRestore();
});

test('the hint to go back to battle waits anew on each screen', () => {
  vi.spyOn(OpenConfig.progress, 'checkpoint').mockReturnValue(10);
  vi.spyOn(guide, 'isRunning').mockReturnValue(false);
  const bar = new NavbarModule();
  bar.show();
  // Moves the timer second by second and then reports whether the hint is showing. Time adds up
  // over the calls.
  const isHintedAfter = (seconds: number): boolean => {
    for (let i = 0; i < seconds; i++) timer.advance(1000);
    return bar.view.c_show.selectedIndex === 1;
  };
  // The elements are evaluated from left to right: no hint after 5 seconds, but one after the
  // sixth.
  expect([isHintedAfter(5), isHintedAfter(1)]).toEqual([false, true]);
  const screen = new BaseModule(null, PackNameEnum.Home, 'HomeTempleEntranceModule');
  LayerManager.UI_Main.addChild(screen);
  // Another screen has opened, so the count begins again and the same 5 and 1 seconds give the
  // same result.
  Dispatcher.raise(LocalEventName.ViewOpenComplete, 'HomeTempleEntranceModule', screen);
  expect([isHintedAfter(5), isHintedAfter(1)]).toEqual([false, true]);
});

test('the companion greets as soon as it can be seen, but nobody who has left', () => {
  vi.restoreAllMocks();
  // Both companions receive this one object, and onShow replaces its empty onLoaded. Calling
  // figure.onLoaded therefore plays the end of loading for whichever was shown last.
  const figure = { scene: new Scene3D('model'), play: vi.fn(), onLoaded() {} };
  vi.spyOn(host3d, 'create').mockReturnValue({ addModel3d: () => figure } as never);
  const speak = vi.spyOn(AudioManager, 'playVoice2').mockReturnValue(undefined as never);
  const [companion, missed] = [1, 2].map(() => new HomeUIModel2d(new GComponent(), new GComponent()));
  companion!.onShow();
  expect(speak).not.toHaveBeenCalled();
  figure.onLoaded();
  expect([speak.mock.calls.length, figure.play.mock.calls]).toEqual([1, [[10, 0.2]]]);
  companion!.onHide();
  missed!.onShow();
  missed!.onHide();
  // The model arrives after its companion was hidden, so the number of greetings must stay at one.
  figure.onLoaded();
  expect(speak).toHaveBeenCalledTimes(1);
});
