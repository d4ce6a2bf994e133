/*
 * Opens two shop windows on panels read from the build output, one with goods from the table and
 * one with goods laid out in slots. The first test goes from the list through a click on the buy
 * button to the view that opens. The second puts a shop record into the cache before the window is
 * shown, then reads the refresh text and the state of the cells.
 */
import { readFileSync } from 'node:fs';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { UIPackage } from '#engine/interface/UIPackage';
import { record } from '#net/records';
import { SPlayerShop, SShopItem } from '#protocol/shop';
import { ShopConfig } from '#rules/shops/ShopConfig';
import { ShopMarketCache } from '#rules/shops/ShopMarketCache';
import type { GButton } from '#ui/parts/GButton';
import type { GList } from '#ui/parts/GList';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { ViewManager } from '#ui/ViewManager';
import { openWidgets } from '../../../test/openWidgets';
import { GoodsCell } from './GoodsCell';
import { ShopWindow } from './ShopWindow';

/**
 * Both classes add nothing to `GoodsCell`; they exist to be offered to their packages under these
 * names.
 */
class WeekChampionShopItem extends GoodsCell {}
class CrossArenaShopItem extends GoodsCell {}

beforeAll(async () => {
  await openWidgets();
  // The files must have been built before the tests run, or reading them throws.
  for (const name of ['WeekChampion', 'CrossArena'])
    UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${name}.bin`, 'utf8'));
  UIExtensionManager.offer({ WeekChampion: [WeekChampionShopItem], CrossArena: [CrossArenaShopItem] });
  Object.assign(Cache, { shopMarket: new ShopMarketCache() });
});
// Gives `ViewManager.showView` its real body back for the next test.
afterEach(() => void vi.restoreAllMocks());

test('a shop of a feature shows its goods and leads to the window that buys them', () => {
  const window = new ShopWindow<{ list_goods: GList }>(PackNameEnum.WeekChampion, 'WeekChampionShopWindow', 2102);
  window.show();
  const cell = window.view.list_goods.getChildAt(0) as WeekChampionShopItem;
  const [row] = ShopConfig.getSellsByCode(2102);
  expect(window.view.list_goods.numItems).toBeGreaterThan(3);
  const open = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const buy = cell.getChild<GButton>('btn_buy')!;
  Cache.role.money.sMoney = { [row!.currency]: 0 };
  buy.event('click', {});
  Cache.role.money.sMoney = { [row!.currency]: 99_999 };
  buy.clickDelay = -1;
  buy.event('click', {});
  // `infoId` is null because goods from the table carry no slot id.
  expect(open.mock.lastCall).toEqual([expect.anything(), PanelType.ShopMarketBuyView, { cfg: row, infoId: null }]);
  window.hide();
});

test('a shop whose goods change shows what was laid out, and its refreshes', () => {
  const [row] = ShopConfig.getSellsByCode(2107);
  // Two records of one sell row: the first is bought up to its limit, the second not at all. With
  // a limit of 5 that leaves 0 and 5.
  const [sold, offered] = [row!.limit, 0].map((bought) => record(SShopItem, { itemId: row!.sellId, bought }));
  const goods = { 3: sold!, 5: offered! };
  const shop = record(SPlayerShop, { goods, refresh_free: 1, refresh_times: 2, next_free_time: 0 });
  // Has to be in the cache before `show`, since `ShopRefresh.show` returns without shop info and
  // the text would stay unset.
  Cache.shopMarket.shopInfoList.set(2107, shop);
  const window = new ShopWindow<{ list_goods: GList; txt_refreshesUsed: GButton }>(
    PackNameEnum.CrossArena,
    'CrossArenaShopWindow',
    2107,
  );
  window.show();
  // The 2 comes from the record, but the maximum comes from the table, so the pattern accepts any
  // number there.
  expect(window.view.txt_refreshesUsed.text).toMatch(/^刷新次数: 2\/\d+$/);
  // the same goods in two slots
  expect([0, 1].map((at) => (window.view.list_goods.getChildAt(at) as CrossArenaShopItem).isSoldOut)).toEqual([
    true,
    false,
  ]);
  window.hide();
});
