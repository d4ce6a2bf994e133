/*
 * Feeds PackMsgHandler with server messages made by hand and checks the bags, the balances and the
 * notices that follow. The handler gets a small object in place of its controller, which keeps
 * each listener under its command, so the tests can call the listeners without a network. The
 * cache and the collected toasts are shared by the whole file; only the toasts are emptied before
 * each test.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { UIPackage } from '#engine/interface/UIPackage';
import { type Command, record } from '#net/records';
import {
  CMD_PLAYER_BAG_ITEM_OPER_LIST,
  CMD_PLAYER_MONEY_OPER_LIST,
  SPlayerBagItemOper,
  SPlayerBagItemOperList,
  SPlayerItem,
  SPlayerMoneyOper,
  SPlayerMoneyOperList,
} from '#protocol/bag';
import { BagKey } from '#rules/items/BagKey';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { PackSubscriber } from '#widgets/subscribers';
import { openWidgets, owned } from '../../../test/openWidgets';

const BLADE = 211001;
/**
 * The bag of pieces that a hero wears. The first test looks for that hero's cache under 1007 -
 * 1000 = 7.
 */
const WORN = 1007;
const listeners = new Map<Command<unknown>, (record: unknown) => void>();
const toasts: string[] = [];

beforeAll(async () => {
  await openWidgets();
  const { Tip } = await import('#widgets/Tip');
  // Notices end up in Tip.roll, which collects their text here without the colour tags, so that
  // the tests can compare plain words.
  vi.spyOn(Tip, 'roll').mockImplementation((text = '') => void toasts.push(text.replace(/<[^>]*>/g, '')));
  const { PackMsgHandler } = await import('./PackMsgHandler');
  // The constructor of PackMsgHandler calls nothing but addMsg, so this one method is enough.
  const controller = { addMsg: (command: Command<unknown>, listener: () => void) => listeners.set(command, listener) };
  new PackMsgHandler(controller as never);
});
// The array is emptied in place because the mock above keeps pushing to this same one.
beforeEach(() => void (toasts.length = 0));

/** The push as the server sends it, with a toast for each gain. */
function moveItems(...moves: [oper: number, bagType: number, count: number][]): void {
  // Each move concerns the piece with uid 5, so a removal and an addition in one call describe a
  // single piece that changes bags.
  const opers = moves.map(([operType, bagType, operNum]) => {
    const item = record(SPlayerItem, { itemUid: 5, itemId: BLADE, itemNum: 1, bagType });
    return record(SPlayerBagItemOper, { operType, operNum, item });
  });
  listeners.get(CMD_PLAYER_BAG_ITEM_OPER_LIST)!(record(SPlayerBagItemOperList, { source: 2, opers }));
}

test('a new piece is a gain; one that is taken off a hero only moves', () => {
  moveItems([1, 1, 1]);
  expect(toasts).toEqual(['获得旧水手战刃*1']);
  toasts.length = 0;
  // Type 2 takes the piece out of bag 1 and type 1 puts it into the hero's bag: -1 + 1 = 0, so
  // nothing is gained.
  moveItems([2, 1, 1], [1, WORN, 1]);
  expect(
    Cache.pack
      .getPackRoleCache(WORN - 1000)!
      .getEquips()
      .get(1)?.id,
  ).toBe(BLADE);
  moveItems([2, WORN, 1], [1, 1, 1]);
  // The toasts were last emptied before the piece was put on, so this covers both putting it on
  // and taking it off.
  expect(toasts).toEqual([]);
  expect(Cache.pack.itemPack.itemDatas).toHaveLength(1);
});

test('whoever follows the bag hears of a piece that only comes back to it', () => {
  const news = vi.fn();
  PackSubscriber.subscribe(BagKey.items, ItemUtil, ItemUtil.isCommonEquip, null, null, news);
  // The subscriber follows BagKey.items, so a change in the hero's bag doesn't reach it. The
  // change in bag 1 does, although its count is 0 and it makes no gain.
  moveItems([2, WORN, 0]);
  expect(news).not.toHaveBeenCalled();
  moveItems([1, 1, 0]);
  expect(news).toHaveBeenCalledOnce();
});

test('balances follow the list in its order, and each gain is told', () => {
  const opers = [
    [3, 100],
    [1, 50],
    [2, 30],
    [1, 7],
    // a kind that this client doesn't know
    [9, 1000],
  ].map(([operType, operNum]) => record(SPlayerMoneyOper, { operType, operNum, moneyId: MoneyId.coin }));
  listeners.get(CMD_PLAYER_MONEY_OPER_LIST)!(record(SPlayerMoneyOperList, { source: 2, opers }));
  // The balance goes from 100 to 150, 120 and then 127; the unknown kind leaves it as it is and
  // isn't told.
  expect(Cache.role.money.getMoney(MoneyId.coin)).toBe(127);
  expect(toasts.map((text) => text.replace(/.*\+/, ''))).toEqual(['100', '50', '7']);
});

test('the window of gains shows the last list', async () => {
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Pack.bin', 'utf8'));
  const { PackGetItemsWindow } = await import('./views/PackGetItemsWindow');
  const window = new PackGetItemsWindow();
  const gain = (...ids: number[]): number[] => {
    window.show(ids.map((id) => owned(id)) as never);
    return (window.view.list_item.data as ItemData[]).map((item) => item.id);
  };
  // The second call shows the coin alone, so a new list replaces the one before and isn't added to
  // it.
  expect([gain(BLADE, MoneyId.coin), gain(MoneyId.coin)]).toEqual([[BLADE, MoneyId.coin], [MoneyId.coin]]);
});
