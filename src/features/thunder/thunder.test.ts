/*
 * Tests the map, its windows, the controller and the cache of the Thunder module together, against
 * a sandbox server. The setup silences several requests and lets `getThunderInfo` write the
 * server's answer straight into the cache. Many tests share that world and the global `Cache`, so
 * what one of them does on the server can be seen by the next, and the later ones replace whole
 * caches. Time is moved by hand through `timer.advance`.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { ResultData } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { guideTable } from '#core/tables/t_guide';
import { shopSellTable } from '#core/tables/t_shop_sell';
import { ClockManager } from '#core/time/ClockManager';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { Identity, Identity12 } from '#net/Identity';
import { record } from '#net/records';
import { SCompleteThunderCopy } from '#protocol/copyresult';
import { TPlayerRole } from '#protocol/playerrows';
import { SEmployInfo, SHeroLife } from '#protocol/pvp';
import { RPC_Thunder_Proxy, SThunderInfo, SThunderPoint, SThunderShop } from '#protocol/thunder';
import { CopyType } from '#rules/copies/CopyType';
import { Fighter, FLOORS } from '#rules/copies/thunder';
import { FormationCache } from '#rules/formation/FormationCache';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import { MoneyId } from '#rules/player/MoneyId';
import { ownKey } from '#rules/player/ownKey';
import { ViewManager } from '#ui/ViewManager';
import { type Caller, type TestWorld, testWorld } from '../../../sandbox/testWorld';
import { openWidgets, press, tapAfter } from '../../../test/openWidgets';
import { GuideManager } from '../guide/GuideManager';
import './screens';
import { ThunderCache } from './ThunderCache';
import { ThunderController } from './ThunderController';
import './thunder';
import { type ThunderHireHeroItem, ThunderHireWindow } from './views/heroWindows';
import { ThunderBossWindow, type ThunderFormationGrid } from './views/ThunderBossWindow';
import { ThunderInfoView } from './views/ThunderInfoView';
import { type ThunderEventItem, type ThunderMapRowItem, ThunderModule } from './views/ThunderModule';
import { type ThunderShopItem, ThunderShopWindow } from './views/ThunderShopWindow';

let place: TestWorld;
let player: Caller;
beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Thunder.bin', 'utf8'));
  place = await testWorld();
  place.world.live(1);
  player = place.grown('guided', 60);
  // These requests do nothing here, so a window that sends one of them gets no reply unless its
  // test supplies it.
  vi.spyOn(GameProxy.thunder, 'getHeroLife').mockReturnValue();
  vi.spyOn(GameProxy.thunder, 'getRivalInfo').mockReturnValue();
  vi.spyOn(GameProxy.thunder, 'getSkills').mockReturnValue();
  // The answer is stored synchronously and no event is raised, which is why the tests call
  // `onThunderInfoUpdate` themselves when the map has to be redrawn.
  vi.spyOn(GameProxy.thunder, 'getThunderInfo').mockImplementation(() => {
    [Cache.thunder.thunderInfo] = player.call('RPC_Thunder_Proxy.async_getThunderInfo');
  });
});
afterAll(() => place.close());

test('the tutorial leads to somebody who can be hired at once, and ends when nobody is left', () => {
  const map = new ThunderModule();
  GameProxy.thunder.getThunderInfo();
  map.show();
  GuideManager.registerGuide(map);
  const [step] = guideTable.where({ guideId: 100430 });
  // The map has to be drawn before the guide is asked, since the target is one of its drawn items.
  map.onThunderInfoUpdate();
  const helper = GuideManager.getTargetPoint(step!) as ThunderEventItem;
  expect(helper.getData()).toMatchObject({ point: 2, index: 1 });

  // The hire goes to the server directly, past the proxy. The cache learns of it through the
  // reload that follows, and the map through the redraw.
  const [offers] = player.call('RPC_Thunder_Proxy.async_getEmployInfo', 2, 1);
  player.call('RPC_Thunder_Proxy.async_employ', 2, 1, offers[0]!.entityKey);
  GameProxy.thunder.getThunderInfo();
  map.onThunderInfoUpdate();
  expect(GuideManager.getTargetPoint(step!)).toBeNull();
});

test('a chosen place closes the others of its row at once, until the map is drawn anew', () => {
  player.call('RPC_Thunder_Proxy.async_getThunderInfo');
  const map = new ThunderModule();
  GameProxy.thunder.getThunderInfo();
  map.show();
  map.onThunderInfoUpdate();
  // The row right after the current point is the one in which a way can still be chosen.
  const ahead = Cache.thunder.currentThunderPoint!.point + 1;
  // Collects the indexes of the visible places in the row ahead. A hidden place, or one of another
  // row, gives an empty list, which `flatMap` drops.
  const seen = (): number[] => {
    const rows = map.view.mapPanel.list_map.children as ThunderMapRowItem[];
    const places = rows.flatMap(({ view }) => view.list_points.children as ThunderEventItem[]);
    return places.flatMap((each) => (each.visible && each.getData()?.point === ahead ? each.getData()!.index : []));
  };
  // A row can hold empty slots, so its first entry is read with care.
  const [chosen, ...others] = Cache.thunder.mapListData.find(([each]) => each?.point === ahead)!;
  expect(seen()).toHaveLength(others.length + 1);
  Dispatcher.raise(LocalEventName.ThunderZhaItem, chosen!);
  expect(seen()).toEqual([chosen!.index]);
  // Drawing the map anew is enough to open the row again; no message from the server is needed.
  map.onThunderInfoUpdate();
  expect(seen()).toHaveLength(others.length + 1);

  // The second half closes the row once more and opens it through a refusal instead of a redraw.
  Dispatcher.raise(LocalEventName.ThunderZhaItem, chosen!);
  const hire = vi.spyOn(RPC_Thunder_Proxy, 'async_employ').mockReturnValue();
  GameProxy.thunder.employ(chosen!, new Identity12());
  // The mocked call never answers, so its third argument, the refusal handler, is taken out and
  // run by hand with the proxy as `this`.
  const [proxy, , refused] = hire.mock.lastCall!;
  refused!.call(proxy, 1, '', undefined);
  expect(seen()).toHaveLength(others.length + 1);
});

test('a place that was passed leaves the others of its row behind', () => {
  GameProxy.thunder.getThunderInfo();
  const { thunder } = Cache;
  const ahead = thunder.currentThunderPoint!.point + 1;
  const [chosen, ...others] = thunder.mapListData.find(([each]) => each?.point === ahead)!;
  // No status is given, so the place gets the default, which the next check shows to be 2. The
  // point also becomes the current one.
  thunder.updateCurrentPointStatus(chosen!);
  expect(thunder.currentThunderPoint).toMatchObject({ point: ahead, index: chosen!.index, status: 2 });
  expect([chosen!, ...others].filter((each) => thunder.isNeedShowPoint(each))).toEqual([chosen]);
});

test('newcomers are told to choose a way while there is one', () => {
  const map = new ThunderModule();
  GameProxy.thunder.getThunderInfo();
  map.show();
  // The layer is changed in the cache and the map redrawn for each value: on layer 0 the hint is
  // visible, on the last one it is not.
  const isTold = [0, FLOORS].map((layer) => {
    Cache.thunder.thunderInfo!.layer = layer;
    map.onThunderInfoUpdate();
    return map.view.group_info.visible;
  });
  expect(isTold).toEqual([true, false]);
  map.hide();
});

test('a run that has ended behind a closed map calls nobody away when it opens again', () => {
  const called = vi.fn();
  // The mock stands for both the owner and the listener, as the dispatcher takes the two
  // separately.
  Dispatcher.on(LocalEventName.EnterHandUp, called, called);
  const map = new ThunderModule();
  GameProxy.thunder.getThunderInfo();
  map.show();
  map.onThunderInfoUpdate();
  // The map is hidden while the run still lasts, so the end falls into the time when it is closed.
  map.hide();
  const later = vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get');
  // One millisecond past the reset time is enough for the run to count as over.
  later.mockReturnValue(Cache.thunder.thunderInfo!.resetTime + 1);
  map.show();
  expect(called).not.toHaveBeenCalled();
  map.hide();
  later.mockRestore();
});

test('the end of a run is told when the gains of its last floor have been read', () => {
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // Every view counts as open, among them the window with the gains, which the result window has
  // to wait for.
  const isShow = vi.spyOn(ViewManager, 'isShow').mockReturnValue(true);
  const controller = new ThunderController(ModuleType.Thunder);
  controller.addListenerOnShow();
  Dispatcher.event(LocalEventName.ThunderComplete);
  // This is the full pause of the controller. The result window has been requested by now but is
  // held back, so nothing is shown yet.
  timer.advance(2000);
  expect(show).not.toHaveBeenCalled();
  // The gains must no longer count as open before their closing is announced, or the result window
  // would go on waiting.
  isShow.mockRestore();
  Dispatcher.raise(LocalEventName.ViewClosed, ModuleType.Pack, PanelType.PackGetItemsWindow);
  // The waiting window appears with a later tick of the timer, not within the event itself.
  timer.advance(1);
  expect(show.mock.calls.map(([, panel]) => panel)).toEqual([PanelType.ThunderResultWindow]);
  // nobody is called away from where he has gone since
  controller.hide();
  Dispatcher.event(LocalEventName.ThunderComplete);
  timer.advance(2000);
  // The one call counted is the earlier one: after `hide` the second completion opens nothing.
  expect(show).toHaveBeenCalledOnce();
  show.mockRestore();
});

test('the result of a fight leads back to the map, unless it is there already', () => {
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const isShow = vi.spyOn(ViewManager, 'isShow').mockReturnValue(false);
  // `start` is called instead of `addListenerOnShow`, because the result of a fight has to be
  // heard while the map is closed.
  new ThunderController(ModuleType.Thunder).start();
  Dispatcher.raise(LocalEventName.CopyComplete, record(SCompleteThunderCopy, { failed: true }), CopyType.Thunder);
  const { result } = show.mock.lastCall![2] as unknown as ResultData;
  // The same handler is pressed twice, first with the map closed and then with it open, which
  // shows that it asks anew each time.
  const opened = [false, true].map((isThere) => {
    isShow.mockReturnValue(isThere);
    show.mockClear();
    result.backHandler!();
    return show.mock.calls.map(([module]) => module);
  });
  // The mocked `showView` never runs the callback of the home screen, so the first press records
  // home alone and not the map after it.
  expect(opened).toEqual([[ModuleType.Home], []]);
  for (const spy of [show, isShow]) spy.mockRestore();
});

test('whoever lacks the diamonds for the goods of a shop is asked to buy some, and the shop closes', () => {
  // Goods without a price could be had without diamonds, so the first entry with a price is taken.
  const { sellId } = shopSellTable.all().find(({ price }) => price)!;
  const goods = UIPackage.createObject('Thunder', 'ThunderShopItem') as ThunderShopItem;
  const [short, hide] = [vi.spyOn(notices, 'short'), vi.spyOn(ViewManager, 'hideView')];
  // Both calls are recorded without taking effect, so no real notice or closing is needed.
  for (const spy of [short, hide]) spy.mockReturnValue();
  goods.setData(record(SThunderShop, { shopSellId: sellId }), 0, 1, true);
  press(goods.view.btn_buy);
  expect([short.mock.lastCall?.[0], hide.mock.lastCall]).toEqual([
    MoneyId.diamond,
    [ModuleType.Thunder, PanelType.ThunderShopWindow],
  ]);
});

test('a second tap on the way into a shop does not give it up', () => {
  GameProxy.thunder.getThunderInfo();
  // The next reload is swallowed once, so the cache keeps the information that was read just
  // before.
  vi.mocked(GameProxy.thunder.getThunderInfo).mockReturnValueOnce();
  vi.spyOn(GameProxy.thunder, 'getShopInfo').mockReturnValue();
  // The arrival is reported within the call, so the first tap already counts as having entered the
  // shop.
  vi.spyOn(GameProxy.thunder, 'goToShop').mockImplementation((_place, arrived) => arrived());
  const giveUp = vi.spyOn(GameProxy.thunder, 'shopEnd').mockReturnValue();
  const shop = new ThunderShopWindow();
  shop.show(Cache.thunder.thunderInfo!.layerInfo.points.at(-1) as never);
  // The first tap enters. The second comes 300 ms later and is ignored, and the third, after a
  // further 600 ms, gives the shop up, so the count runs 0, 0, 1.
  const given = [600, 300, 600].map((pause) => {
    tapAfter(pause, shop.view.btn_ok);
    return giveUp.mock.calls.length;
  });
  expect(given).toEqual([0, 0, 1]);
});

test('a battle with a guard begins one second after its button', () => {
  const enter = vi.fn();
  // The copy cache is replaced by a single function, which records how the battle would be
  // entered.
  Object.assign(Cache, { copy: { enterCopy: enter } });
  const guard = new ThunderBossWindow();
  guard.show(record(SThunderPoint, { point: 3, index: 1 }) as never);
  // The line-up is filled before the button is pressed, with five heroes in cells 1 to 5.
  guard.view.grid_my.updateByRoles(new Map([1, 2, 3, 4, 5].map((cell) => [cell, new HeroItemData()])));
  press(guard.view.btn_battle);
  timer.advance(999);
  // After 999 ms the window has closed already, but the battle has not begun; the last millisecond
  // starts it.
  expect([guard.isShow, enter.mock.calls.length]).toEqual([false, 0]);
  timer.advance(1);
  // The third argument is the place, which the entry of this copy type passes on to `fightRival`.
  expect(enter.mock.lastCall?.[2]).toMatchObject({ point: 3, index: 1 });
});

test.each([
  [1, true],
  [3, false],
  [5, true],
])('heroes of somebody of kind %i can be looked at: %s', (kind, isKnown) => {
  const [view, roll] = [vi.fn(), vi.spyOn(notices, 'roll').mockReturnValue(undefined as never)];
  roll.mockClear();
  Dispatcher.on(LocalEventName.CommonViewHero, view, view);
  const side = UIPackage.createObject('Thunder', 'ThunderFormationGrid') as ThunderFormationGrid;
  const hero = new HeroItemData(record(TPlayerRole, { roleId: 7 }));
  // The first number of the identity is the kind under test; the rest is the same in each case.
  side.updateByRoles(new Map([[1, Object.assign(hero, { entiyId: new Identity(kind, 1, 1, 9) })]]));
  side.view.item_1.event('click', {});
  // The listener goes before the check, so a failing case does not leave it behind for the next
  // one.
  Dispatcher.off(LocalEventName.CommonViewHero, view, view);
  // A known hero raises the event and no notice; for kind 3 it is the other way round.
  expect([view.mock.calls.length, roll.mock.calls]).toEqual(isKnown ? [1, []] : [0, [['该英雄来自异域，无法查看']]]);
  roll.mockRestore();
});

test('the hero who is chosen for hire is ticked', () => {
  const offers = [1, 2].map((combat) => record(SEmployInfo, { combat }));
  // The offers arrive within the request, so the list is already filled when `show` returns.
  vi.spyOn(GameProxy.thunder, 'getEmployInfo').mockImplementation((_place, told) => told(offers));
  const window = new ThunderHireWindow();
  window.show(record(SThunderPoint, { point: 2, index: 1 }) as never);
  const rows = window.view.list_hero.children as ThunderHireHeroItem[];
  press(rows[1]!);
  // The first row has to stay unticked, so a choice that ticked every row would fail as well.
  expect(rows.map(({ view }) => view.checkBox.selected)).toEqual([false, true]);
});

test('a press beside the rules of the map closes them', () => {
  ViewManager.register(PanelType.ThunderInfoView, ThunderInfoView);
  ViewManager.show(PanelType.ThunderInfoView);
  // The position is read after the window is shown, since the presses are measured from its left
  // and top edge.
  const { x, y } = ViewManager.getView(PanelType.ThunderInfoView) as ThunderInfoView;
  // The press inside has to come first: it leaves the window open, so the second one, 10 to the
  // left of the edge, has something to close.
  const seen = [x + 10, x - 10].map((stageX) => {
    stage.event('press', { stageX, stageY: y + 10 });
    return ViewManager.isShow(PanelType.ThunderInfoView);
  });
  expect(seen).toEqual([true, false]);
});

test.each([
  ['{"run":5,"places":[[3,7],null,[4,8]]}', [3]],
  ['{"run":4,"places":[[3,7]]}', []],
  ['{"run":5,"places":', []],
  ['null', []],
])('of the places of hired heroes stored as %s the cells %j count', (stored, cells) => {
  const thunder = new ThunderCache();
  Object.assign(Cache, { thunder, formation: new FormationCache() });
  // The text is stored before the cache gets its run and its lives, so it can be found when the
  // heroes are reported.
  LocalStorageUtil.setItem(ownKey('thunderPlaces'), stored);
  thunder.thunderInfo = record(SThunderInfo, { resetTime: 5 });
  // Hero 7 alone is hired. In the first case cell 3 therefore counts, the `null` is passed over
  // and cell 4 is dropped, as nobody has tag 8. The second case belongs to run 4 instead of 5, and
  // the last two hold no usable record.
  thunder.updateHeroLife([record(SHeroLife, { entityKey: new Identity12(Fighter.Hired, 0, 0, 0, 7) })]);
  expect([...(Cache.formation.battleEmployHeros.get(CopyType.Thunder)?.keys() ?? [])]).toEqual(cells);
});

test('heroes hired in the next run have the numbers of earlier ones, but a power of their own', () => {
  const thunder = new ThunderCache();
  Object.assign(Cache, { thunder, formation: new FormationCache() });
  // The reset time tells one run from another, so calling this twice with the same number means a
  // second report within one run.
  const hire = (resetTime: number): number[] => {
    thunder.thunderInfo = record(SThunderInfo, { resetTime });
    thunder.updateHeroLife([record(SHeroLife, { entityKey: new Identity12(Fighter.Hired, 0, 0, 0, 7) })]);
    return thunder.newcomers.map(({ tag }) => tag);
  };
  expect(hire(5)).toEqual([7]);
  thunder.hiredCombat.set(7, 900);
  // With a power stored for tag 7, run 5 has no newcomers left. In run 6 the same tag is new
  // again, so the 900 of the earlier hero is not carried over.
  expect([hire(5), hire(6)]).toEqual([[], [7]]);
});
