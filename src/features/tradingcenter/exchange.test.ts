import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import type { SMarketPlaceInfo } from '#protocol/market';
import { ViewManager } from '#ui/ViewManager';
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

test('after wrong digits they are typed again, and the chosen heroes stay', () => {
  const exchangeHero = vi.fn();
  Object.assign(GameProxy, { tradingCenter: { exchangeHero } });
  Object.assign(Cache, {
    recharge: { sRechargeInfo: { weekRecharge: 6 } },
    tradingCenter: { isHaveTradeNum: true },
  });
  const asked = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const window = new TradingCenterExchangeWindow();
  window.show({ tradeInfo, password: '1111' } as never);
  window['given'] = [42];
  press(window.view.exchangeBtn);
  expect(exchangeHero.mock.lastCall?.slice(0, 3)).toEqual([7, [42], '1111']);
  exchangeHero.mock.lastCall![4](ErrorCodeConfig.getErrorId('TradePasswordWrong'), '');
  expect(asked.mock.lastCall?.[2]).toBe(tradeInfo);
  window.show({ tradeInfo, password: '2222' } as never);
  expect(exchangeHero.mock.lastCall?.slice(0, 3)).toEqual([7, [42], '2222']);
  // whoever leaves after wrong digits and comes back chooses anew
  exchangeHero.mock.lastCall![4](ErrorCodeConfig.getErrorId('TradePasswordWrong'), '');
  window.hide();
  window.show({ tradeInfo, password: '3333' } as never);
  expect(exchangeHero).toHaveBeenCalledTimes(2);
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
