import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SPlayerShop } from '#protocol/shop';
import { ItemConfig } from '#rules/items/ItemConfig';
import { MoneyId } from '#rules/player/MoneyId';
import { ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import { ShopMarketCache } from '#rules/shops/ShopMarketCache';
import { LayerManager } from '#ui/views/LayerManager';
import { payRefresh } from '#widgets/shops/ShopRefresh';
import { openWidgets } from '../../../test/openWidgets';
import { IntegrationShopPanel } from './views/IntegrationShopPanel';
import { ShopMarketBuyView } from './views/ShopMarketBuyView';

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/ShopMarket.bin', 'utf8'));
  Object.assign(Cache, { shopMarket: new ShopMarketCache() });
});

test('the window that buys has closed before it says what is missing', () => {
  const window = new ShopMarketBuyView();
  const [cfg] = ShopConfig.getSellsByCode(2102);
  window.show({ cfg });
  const told = vi.spyOn(notices, 'roll').mockImplementation(() => expect(window.isShow).toBe(false));
  window.view.btn_ok.event('click', {});
  expect(told).toHaveBeenCalledExactlyOnceWith(`${ItemConfig.getCfg(cfg!.currency)!.name}不足`);
  told.mockRestore();
});

test.each([
  ['the last refresh of the day', ShopCode.TreasureSeeking, 9, true],
  ['one more than that', ShopCode.TreasureSeeking, 10, false],
  ['any refresh of a shop without a limit', ShopCode.Heroes, 99, true],
])('%s', (_, shopCode, refresh_times, isSent) => {
  const refresh = vi.fn();
  Object.assign(GameProxy, { shopMarket: { refresh } });
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  Cache.role.money.sMoney = { [MoneyId.diamond]: 1000 };
  Cache.shopMarket.updateShopInfo(record(SPlayerShop, { shopCode, refresh_times }));
  payRefresh(shopCode);
  expect([refresh.mock.calls.length > 0, roll.mock.lastCall?.[0]]).toEqual([
    isSent,
    isSent ? undefined : '当前刷新次数已上限',
  ]);
  roll.mockRestore();
});

test('the points shops open at the first that the player can reach; a locked one leads back', () => {
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(15);
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  const page = new IntegrationShopPanel(PackNameEnum.ShopMarket);
  page.viewName = 'IntegrationShopPanel';
  page.setParent(LayerManager.UI_Popup);
  const opened = [{ index: 4 }, null, { index: 2 }, { index: 0 }].map((data) => {
    page.show(data);
    page.hide();
    return page.view.shop_type_list.selectedIndex;
  });
  expect(opened).toEqual([4, 1, 2, 2]);
  expect(roll.mock.calls).toEqual([['雷霆商店角色等级达到22开启']]);
});
