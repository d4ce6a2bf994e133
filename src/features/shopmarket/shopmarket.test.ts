import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { UIPackage } from '#engine/interface/UIPackage';
import { ShopConfig } from '#rules/shops/ShopConfig';
import { ShopMarketCache } from '#rules/shops/ShopMarketCache';
import { openWidgets } from '../../../test/openWidgets';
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
  const told = vi.spyOn(notices, 'short').mockImplementation(() => expect(window.isShow).toBe(false));
  window.view.btn_ok.event('click', {});
  expect(told).toHaveBeenCalledExactlyOnceWith(cfg!.currency);
});
