/*
 * Checks two shop windows against the real tables: the amount that ShopBuyWindow offers and the
 * hint of ShopGodEquipWindow.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { UIPackage } from '#engine/interface/UIPackage';
import { record } from '#net/records';
import { SPlayerShop, SShopItem } from '#protocol/shop';
import { ItemData } from '#rules/items/ItemData';
import { ShopCode, ShopConfig, shopProgress } from '#rules/shops/ShopConfig';
import { ShopMarketCache } from '#rules/shops/ShopMarketCache';
import { openWidgets } from '../../../test/openWidgets';
import { ShopBuyWindow } from './views/buyWindows';
import { ShopGodEquipWindow } from './views/ShopGodEquipWindow';

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Shop.bin', 'utf8'));
  // The buy window takes the number already bought from this cache.
  Object.assign(Cache, { shopMarket: new ShopMarketCache() });
});

test('whoever lacks an egg is offered as many as the day still has, and no more', () => {
  const { sellId, itemId, limit } = ShopConfig.getSellsByCode(ShopCode.Direct).find((row) => row.limit)!;
  const window = new ShopBuyWindow();
  // With a limit of 10 this buys 0, 7 and 10, which must leave 10, 3 and 0. The 0 matters: it must
  // not be taken for a missing limit.
  const offered = [0, limit - 3, limit].map((bought) => {
    const goods = { 1: record(SShopItem, { itemId: sellId, bought }) };
    Cache.shopMarket.addShopInfoList(record(SPlayerShop, { shopCode: ShopCode.Direct, goods }));
    window.show({ itemData: new ItemData(itemId) });
    return [window.view.numberInput2.max, window.view.txt_limit.text];
  });
  expect(offered).toEqual([limit, 3, 0].map((left) => [left, `剩余可购：${left}`]));
  window.hide();
});

test('whoever has locked mech parts reads what opens them, and nobody else does', () => {
  const window = new ShopGodEquipWindow();
  window.show();
  const { txt_hint } = window.view;
  expect([txt_hint.visible, txt_hint.text]).toEqual([true, '通关天界章节可解锁更多部件']);
  const { chapter } = shopProgress;
  // No chapter in the table is greater than infinity, so no piece counts as locked.
  shopProgress.chapter = () => Number.POSITIVE_INFINITY;
  window.updateAll();
  expect(txt_hint.visible).toBe(false);
  // shopProgress is shared, so the real function is put back for whatever runs next.
  shopProgress.chapter = chapter;
  window.hide();
});
