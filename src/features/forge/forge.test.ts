/*
 * Tests the forge from its cache up to its windows, with real views opened from the built
 * interface package. Requests stop at mocks: compound stands in for the shop proxy, and the rune
 * calls are spied on where a test needs them. Each test starts with a new forge cache, 1560 coins
 * and an empty bag, then fills the bag through carry. Most numbers follow from one recipe: three
 * of item 211001 and 460 coins make one 212001.
 */
import { readFileSync } from 'node:fs';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { skillTable } from '#core/tables/t_skill';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';
import { MoneyId } from '#rules/player/MoneyId';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { LayerManager } from '#ui/views/LayerManager';
import { PackSubscriber } from '#widgets/subscribers';
import { ToolTipManager } from '#widgets/tooltips/ToolTipManager';
import { carry, openWidgets, owned, press } from '../../../test/openWidgets';
import { ForgeCache } from './ForgeCache';
import { ForgeConfig } from './ForgeConfig';
import { RuneProxy } from './RuneProxy';
import { ForgeEquipItem, ForgeEquipPanel } from './views/ForgeEquipPanel';
import { ForgeRuneCell, ForgeRunePanel } from './views/ForgeRunePanel';
import { ForgeConfirmWindow, ForgeRecordItem } from './views/forgeWindows';
import { ForgeRuneGetGiftView, ForgeRuneSelectItem, ForgeSelectRuneView } from './views/runeChoice';

const compound = vi.fn();

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Forge.bin', 'utf8'));
  UIExtensionManager.offer({ Forge: [ForgeEquipItem, ForgeRecordItem, ForgeRuneCell, ForgeRuneSelectItem] });
  Object.assign(GameProxy, { rune: new RuneProxy(), shopProxy: { compound } });
});
beforeEach(() => {
  // A new cache drops the chosen runes and the mark that the forge was entered, both of which
  // would leak into the next test.
  Object.assign(Cache, { forge: new ForgeCache() });
  // 1560 coins pay for three forgings at 460 and leave 180, too little for the next recipe.
  Cache.role.money.sMoney = { [MoneyId.coin]: 460 * 2 + 640 };
  Cache.pack.itemPack.setbag([]);
  vi.spyOn(notices, 'roll').mockReturnValue(undefined as never);
});
afterEach(() => void vi.restoreAllMocks());

/**
 * Opens a tab page without its module; the names passed in are those that ForgeModule gives its
 * pages.
 */
function open<T extends ForgeEquipPanel | ForgeRunePanel>(page: T, name: string): T {
  page.viewName = name;
  page.setParent(LayerManager.UI_Popup);
  page.show();
  return page;
}

test('the plan uses what it makes and ends where coins do', () => {
  // Nine pieces make three of 212001 for 1380 coins. Two of those three would make one 212101, but
  // the remaining 180 coins don't pay for it, so it stays in the plan with 0.
  carry(owned(211001, 9));
  const plan = Cache.forge.getForgeEquipCalcInfo(1);
  expect([plan.ids, plan.consumeCoin]).toEqual([{ 212001: 3, 212101: 0 }, 1380]);
  // With 5000 coins the second step goes through: it uses up two of the three 212001, so one of
  // each output is left.
  Cache.role.money.sMoney = { [MoneyId.coin]: 5000 };
  const rich = Cache.forge.getForgeEquipCalcInfo(1);
  expect([rich.ids, [...rich.outItems]]).toEqual([
    { 212001: 3, 212101: 1 },
    [
      [212001, 1],
      [212101, 1],
    ],
  ]);
  const window = new ForgeConfirmWindow();
  // The plan is handed straight to the window, and its button must send the same ids unchanged.
  window.show(rich as never);
  press(window.view.btn_ok);
  expect(compound).toHaveBeenLastCalledWith(rich.ids);
});

test('the furnace forges as many as the bag and the coins allow', () => {
  carry(owned(211001, 7));
  const { view } = open(new ForgeEquipPanel(PackNameEnum.Forge), 'ForgeEquipPanel');
  // Seven pieces suffice for two forgings although the coins would pay for three, so the field
  // shows 2 and the cost is 2 × 460 = 920.
  expect([view.numberInput.value, view.txt_coin.text, view.itemName1.text]).toEqual([2, '920', owned(211001).name]);
  press(view.btn_one);
  expect(compound).toHaveBeenLastCalledWith({ 212001: 2 });
  // A number lowered by hand must survive a general bag update and the gain of a rune; only a
  // change in equipment puts it back to the highest, 2.
  view.numberInput.value = 1;
  carry(owned(211001, 7), owned(205201, 1));
  Dispatcher.event(NetEventName.PackItemsUpdate);
  PackSubscriber.dealwith([owned(205201, 1)]);
  expect(view.numberInput.value).toBe(1);
  PackSubscriber.dealwith([owned(211001, 7)]);
  expect(view.numberInput.value).toBe(2);
});

test('a recipe shows as many pieces as it takes', () => {
  const { view } = open(new ForgeEquipPanel(PackNameEnum.Forge), 'ForgeEquipPanel');
  const shown = (): number =>
    [view.baseItem_1, view.baseItem_2, view.baseItem_3].filter((cell) => cell.internalVisible).length;
  Cache.forge.getRecipes(1).forEach(({ id }, place) => {
    // Selecting a row lays out its recipe as a click would, so the visible cells can be compared
    // with the count in the table.
    view.list_equip.selectedIndex = place;
    expect(shown()).toBe(ForgeConfig.inputOf(ForgeConfig.getById(id)!).count);
  });
});

test.each([
  ['金币不足', 3],
  ['暂时没有任何可以合成的装备', 2],
])('whoever forges all at once without coins reads %s with %i pieces', (words, pieces) => {
  Cache.role.money.sMoney = {};
  carry(owned(211001, pieces));
  press(open(new ForgeEquipPanel(PackNameEnum.Forge), 'ForgeEquipPanel').view.btn_onekey);
  expect(notices.roll).toHaveBeenLastCalledWith(words);
});

test('the forge calls until the player has been there', () => {
  const calls = (): boolean => !!Cache.forge.isHomeForgeBtnNeedRedPoint();
  carry(owned(211001, 3));
  expect(calls()).toBe(true);
  // Showing the panel marks the forge as entered. From then on the call stays off, even when the
  // bag gains pieces for another recipe.
  open(new ForgeEquipPanel(PackNameEnum.Forge), 'ForgeEquipPanel');
  expect(calls()).toBe(false);
  carry(owned(211001, 3), owned(212001, 9));
  expect(calls()).toBe(false);
});

test('runes put in by one press replace an older choice; both ways of a try empty the cells', () => {
  const runes = [1, 2, 3].map((itemUid) => owned(205201, 1, { itemUid }));
  carry(...runes, owned(205301, 1, { itemUid: 9 }));
  // Rune 9 is of another item than the three others and is chosen beforehand, so that it must be
  // gone after the press.
  Cache.forge.runeSelectAddItem(owned(205301, 1, { itemUid: 9 }));
  Cache.role.money.sMoney = { [MoneyId.coin]: 24_000 };
  const { view } = open(new ForgeRunePanel(PackNameEnum.Forge), 'ForgeRunePanelUI');
  press(view.oneKeyPutInBtn);
  expect([[...Cache.forge.runeUid_indexMap.keys()], view.txt_rate.text]).toEqual([[1, 2, 3], '成功率：40%']);
  // The mock calls done with false at once, which plays through a failed try without a server.
  const sent = vi
    .spyOn(NetProxy.equip, 'async_compoundRune')
    .mockImplementation((_, done) => void (done as (success: boolean) => void)(false));
  press(view.forgeBtn);
  // The fourth argument holds the uids, after the caller and two callbacks.
  expect(sent.mock.lastCall?.[3]).toEqual([1, 2, 3]);
  expect([Cache.forge.curSelectRuneNum, view.c_success.selectedIndex]).toEqual([0, 0]);
});

test('one press puts in plain runes before those with a high skill', () => {
  // Each rune's uid is also the level of its skill, which makes ids 210011 to 210013. Rune 3 is
  // carried first and must still be left out of the first group.
  carry(...[3, 1, 2].map((level) => owned(205201, 1, { itemUid: level, extend: `{"sk":[${210010 + level}]}` })));
  expect(Cache.pack.itemPack.getRuneForge(2)[0].map(({ uid }) => uid)).toEqual([1, 2]);
});

test('whoever melts a rune with a high skill is asked first', () => {
  carry(...[1, 3].map((level) => owned(205201, 1, { itemUid: level, extend: `{"sk":[${210010 + level}]}` })));
  Cache.role.money.sMoney = { [MoneyId.coin]: 24_000 };
  const { view } = open(new ForgeRunePanel(PackNameEnum.Forge), 'ForgeRunePanelUI');
  press(view.oneKeyPutInBtn);
  const sent = vi.spyOn(NetProxy.equip, 'async_compoundRune').mockReturnValue();
  const asked = vi.spyOn(Alert, 'show').mockReturnValue(undefined);
  press(view.forgeBtn);
  expect(sent).not.toHaveBeenCalled();
  // Nothing may be sent before the answer. Calling the alert's callback with YES plays the
  // consent, and then both runes go out.
  asked.mock.lastCall![1]!.callBack!(AlertType.YES);
  expect(sent.mock.lastCall?.[3]).toEqual([1, 3]);
});

test('runes of one colour are chosen, and the gift waits for its points', () => {
  carry(owned(205201, 1, { itemUid: 1, extend: '{"sk":[210011]}' }), owned(205301, 1, { itemUid: 2 }));
  const window = new ForgeSelectRuneView();
  window.show();
  const { runeList, txt_about } = window.view;
  // Both rows are clicked, but the second rune has another colour than the first, so only uid 1
  // ends up chosen.
  for (const row of runeList.children) row.event('click', {});
  // all of a colour look alike
  runeList.selectedIndex = 0;
  runeList.event('clickItem', runeList.getChildAt(0));
  expect(txt_about.text).toBe(skillTable.get(210011)!.name);
  expect([...Cache.forge.runeUid_indexMap.keys()]).toEqual([1]);
  const gift = new ForgeRuneGetGiftView();
  gift.show();
  // The wallet holds coins only and no smelting points, so the gift can't be taken yet.
  expect([gift.view.getBtn.enabled, gift.view.baseItem.itemData?.color]).toEqual([false, 6]);
  const told = vi.spyOn(ToolTipManager, 'showByItem').mockReturnValue(undefined as never);
  // The link is read from the text on display, so the test also proves that the text contains one.
  gift.view.desTxt.event('link', /ITEM=\d+/.exec(gift.view.desTxt.text)![0]);
  expect(told.mock.lastCall?.[0]).toMatchObject({ color: 6 });
});
