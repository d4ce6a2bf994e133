import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import type { SMarketPlaceInfo } from '#protocol/market';
import { openWidgets, press } from '../../../test/openWidgets';
import './screens';
import type { TradingCenterHeroItem } from './views/cells';
import { TradingCenterExchangeWindow } from './views/TradingCenterExchangeWindow';
import { TradingCenterIssueWindow } from './views/TradingCenterIssueWindow';

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/TradingCenter.bin', 'utf8'));
});

const tradeInfo = { id: 7, sellHero: 40508, exchangeHero: '{"l":[2]}', entity: { name: 'anna' } } as SMarketPlaceInfo;

test('wrong digits leave the order open with its heroes; whoever opens it again chooses anew', () => {
  const exchangeHero = vi.fn();
  Object.assign(GameProxy, { tradingCenter: { exchangeHero } });
  Object.assign(Cache, {
    recharge: { sRechargeInfo: { weekRecharge: 6 } },
    tradingCenter: { isHaveTradeNum: true },
  });
  const window = new TradingCenterExchangeWindow();
  window.show({ tradeInfo, password: '1111' } as never);
  window['given'] = [42];
  const exchange = (): unknown[] => {
    window.view.exchangeBtn.clickDelay = -1;
    press(window.view.exchangeBtn);
    return exchangeHero.mock.calls.map((call) => call.slice(0, 3));
  };
  const sent = [7, [42], '1111'];
  expect(exchange()).toEqual([sent]);
  expect(exchange()).toEqual([sent, sent]);
  expect(window.isShow).toBe(true);
  window.show({ tradeInfo, password: '2222' } as never);
  expect(exchange()).toHaveLength(2);
});

test('a new order shows nothing of the one that was looked at before', () => {
  const window = new TradingCenterIssueWindow();
  const shown = (): boolean[] => {
    const { heroItem, group_passwordHint } = window.view;
    return [(heroItem as TradingCenterHeroItem).view.loader_color.internalVisible, group_passwordHint.visible];
  };
  window.show({ ...tradeInfo });
  expect(shown()).toEqual([true, false]);
  window.show();
  expect(shown()).toEqual([false, true]);
});
