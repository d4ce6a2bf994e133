/*
 * Opens the windows for selling, decomposing and composing over a bag filled by hand, and checks
 * the amounts they show and the data they pass on. Each test stocks the bag with carry, clicks its
 * way through a window, and then reads either the fields or the last call of a mocked function.
 * What one window hands to ViewManager is given to the next by the test itself, because showView
 * is mocked there. The views come from the built Pack package, which must exist before the tests
 * run.
 */
import { readFileSync } from 'node:fs';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { GButton } from '#engine/interface/GButton';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SRoleMech } from '#protocol/mech';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { ViewManager } from '#ui/ViewManager';
import { carry, openWidgets, owned, press } from '../../../test/openWidgets';
import { PackDecomposeConfirmWindow, PackDecomposeWindow } from './views/decomposeWindows';
import { MechComposeItem, MechComposeTips, MechComposeWindow, type MechYield } from './views/mechWindows';
import { PackPropSellItem, PackPropSellWindow } from './views/PackPropSellWindow';
import { PackDebrisItem } from './views/pages';
import { PackEquipSellConfirmWindow, PackEquipSellWindow, PackSellWindow } from './views/sellWindows';

/**
 * Both mocks call `done` at once, so the window goes on as it does after the server has agreed.
 */
const shopProxy = {
  sellItem: vi.fn((_: object, done: () => void) => done()),
  repoItem: vi.fn((_id: number, _num: number, done: () => void) => done()),
};

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Pack.bin', 'utf8'));
  UIExtensionManager.offer({ Pack: [MechComposeItem, PackPropSellItem, PackDebrisItem] });
  Object.assign(GameProxy, { shopProxy });
  Cache.role.money.sMoney = { 110030001: 1e6 };
});
// Puts the real functions back after each test, so the spies on notices and ViewManager don't leak
// into the next one.
afterEach(() => void vi.restoreAllMocks());

test('ticked props are sold and bought back', () => {
  carry(owned(307001, 5));
  const window = new PackPropSellWindow();
  window.show();
  const { sellList, selledList, sellBtn, moneyTxt } = window.view;
  sellList.event('clickItem', sellList.getChildAt(0));
  expect((sellList.getChildAt(0) as GButton).selected).toBe(true);
  // each visit begins anew
  window.hide();
  window.show();
  expect([(sellList.getChildAt(0) as GButton).selected, moneyTxt.text]).toEqual([false, '0']);
  sellList.event('clickItem', sellList.getChildAt(0));
  // The whole pile of 5 is sold, so the sum is five times the price of one.
  expect(Number(moneyTxt.text)).toBe(5 * owned(307001).sellMoneyNum);
  // The sale adds a child to the window for a while; this count is what the window must come back
  // to.
  const still = window.numChildren;
  press(sellBtn);
  // The sale is sent as item ids with their counts, not as uids.
  expect(shopProxy.sellItem.mock.lastCall?.[0]).toEqual({ 307001: 5 });
  expect(window.numChildren).toBe(still + 1);
  // The clocks are moved on by hand, the tweens by 2 × 600 and the timer by 600; after that the
  // added child has to be gone.
  for (let i = 0; i < 2; i++) Tween.advance(600);
  timer.advance(600);
  expect(window.numChildren).toBe(still);
  // Selecting a sold entry is enough to buy back the whole pile, and the entry then leaves the
  // list.
  selledList.selectedIndex = 0;
  expect(shopProxy.repoItem.mock.lastCall?.slice(0, 2)).toEqual([307001, 5]);
  expect(selledList.numItems).toBe(0);
});

test('equipment is sold by colour and star; one of each stays chosen', () => {
  const told = vi.spyOn(notices, 'roll').mockReturnValue(undefined as never);
  const opened = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  carry(owned(212001, 2), owned(213001, 1));
  const window = new PackEquipSellWindow();
  window.show();
  // Unticking is refused here: the box reads true again and a notice asks for at least one grade.
  window.view.cb_2.selected = false;
  expect([window.view.cb_2.selected, told.mock.lastCall?.[0]]).toEqual([true, '至少选择一个装备品级']);
  press(window.view.btn_ok);
  const items = opened.mock.lastCall?.[2] as unknown as ReturnType<typeof owned>[];
  // What is ticked when the window opens covers 212001 but not 213001, so only the first pile is
  // passed on.
  expect(items.map(({ id }) => id)).toEqual([212001]);
  const confirm = new PackEquipSellConfirmWindow();
  confirm.show(items as never);
  // The list has a single entry, but that pile holds two, and the text counts pieces.
  expect(confirm.view.txt_tip.text).toContain('2件');
  const single = new PackSellWindow();
  single.show(items[0] as never);
  expect(Number(single.view.txt_coin.text)).toBe(2 * items[0]!.sellMoneyNum);
});

test('fragments and god equipment show what they bring', () => {
  const opened = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // `extend` is JSON text, as it is in the item's record; the two refinings in it raise the yield
  // checked below.
  carry(owned(410301, 8), owned(612051, 1, { extend: '{"totalRefineCount":2}' }));
  const fragments = new PackDecomposeWindow();
  fragments.show();
  fragments.view.list_item.selectedIndex = 0;
  press(fragments.view.btn_decompose);
  const wanted = opened.mock.lastCall?.[2] as never;
  // The amount starts at 1, not at the 8 fragments that are held.
  expect(wanted).toMatchObject({ amount: 1 });
  const confirm = new PackDecomposeConfirmWindow();
  confirm.show(wanted);
  expect(confirm.view.list_item.numItems).toBeGreaterThan(0);
  const mechs = new MechComposeWindow();
  mechs.show();
  const { list_star, list_level, btn_compose } = mechs.view;
  const { itemLevel } = owned(612051);
  // Places count from 0, so a piece of level 3 is found at place 2. For level 1 no click is made.
  if (itemLevel > 1) list_star.event('clickItem', list_star.getChildAt(itemLevel - 1));
  for (const place of [1, 2]) list_level.event('clickItem', list_level.getChildAt(place));
  press(btn_compose);
  // The yield is a list with the uids first and two amounts after them. The second amount, 78,000,
  // is 60% of 130,000, the cost of both refinings.
  const yields = opened.mock.lastCall?.[2] as unknown as MechYield;
  // the parts it was made of, and 60% of the cost of two refinings
  expect(yields.slice(1)).toEqual([98, 78_000]);
  // The saved plan holds the very uids that were chosen, so the window has to count one piece as
  // part of a plan.
  Cache.hero = { roleMech: record(SRoleMech, { plan: { 1: yields[0] } }) } as never;
  const tips = new MechComposeTips();
  tips.show(yields as never);
  expect(tips.view.list.numItems).toBe(2);
  expect(tips.view.txt_plans.text).toBe('其中1件在已保存的方案中');
});

test('when a fragment is used up, the next one in its place is chosen', () => {
  const opened = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // Two piles of the same item; the uid 7 tells the second from the first.
  const [first, second] = [owned(410301, 8), owned(410301, 5, { itemUid: 7 })];
  carry(first, second);
  const window = new PackDecomposeWindow();
  window.show();
  window.view.list_item.selectedIndex = 0;
  // The bag now holds the second pile alone, and the event below lets the open window know.
  carry(second);
  Dispatcher.event(LocalEventName.PackDecomposeSuccess);
  press(window.view.btn_decompose);
  // Nothing was selected anew: place 0 now stands for the pile with uid 7, and the amount is 1
  // again.
  expect(opened.mock.lastCall?.[2]).toMatchObject({ itemData: { uid: 7 }, amount: 1 });
  window.hide();
});
