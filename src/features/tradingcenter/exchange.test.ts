/*
 * Runs the trading windows against the built interface package, with stubs in place of the server
 * calls and the caches. Each test opens a window, presses its real controls and looks at what was
 * sent, told or shown. Several set private state by bracket access instead of clicking through the
 * hero choice. The stubs for GameProxy and Cache are assigned to shared objects and stay there, so
 * a test that needs other values assigns its own.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { heroTable } from '#core/tables/t_hero';
import { type HeroExchangeRuleRow, heroExchangeRuleTable } from '#core/tables/t_hero_exchange_rule';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import type { SMarketPlaceInfo } from '#protocol/market';
import { TPlayerRole } from '#protocol/playerrows';
import { Alert, AlertType } from '#ui/views/Alert';
import type { HeroItem1 } from '#widgets/cells/HeroItem';
import { openWidgets, press } from '../../../test/openWidgets';
import './screens';
import type { TradingCenterHeroItem } from './views/cells';
import { TradingCenterChooseHeroWindow } from './views/TradingCenterChooseHeroWindow';
import { TradingCenterExchangeWindow, TradingCenterPasswordWindow } from './views/TradingCenterExchangeWindow';
import { TradingCenterIssueWindow } from './views/TradingCenterIssueWindow';
import { TradingCenterModule } from './views/TradingCenterModule';

// The package is read from the build output, so the interface must be built before these tests can
// run.
beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/TradingCenter.bin', 'utf8'));
});

/**
 * Only the fields these tests need. exchangeHero is a JSON string, not an object.
 */
const tradeInfo = { id: 7, sellHero: 40508, exchangeHero: '{"l":[2]}', entity: { name: 'anna' } } as SMarketPlaceInfo;

test('wrong digits leave the order open with its heroes; whoever opens it again chooses anew', () => {
  // Never calls back, so the window doesn't hear of a success and has to keep the heroes it was
  // given.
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
    // Lets the second press count although it follows the first at once.
    window.view.exchangeBtn.clickDelay = -1;
    press(window.view.exchangeBtn);
    // Leaves out the callback that follows the trade id, the heroes and the password.
    return exchangeHero.mock.calls.map((call) => call.slice(0, 3));
  };
  const sent = [7, [42], '1111'];
  expect(exchange()).toEqual([sent]);
  expect(exchange()).toEqual([sent, sent]);
  expect(window.isShow).toBe(true);
  window.show({ tradeInfo, password: '2222' } as never);
  // Still two calls: showing the window again dropped hero 42, so this press sends nothing.
  expect(exchange()).toHaveLength(2);
});

test.each([TradingCenterExchangeWindow, TradingCenterPasswordWindow])(
  '%o without an order closes at once',
  (Window) => {
    const window = new Window();
    window.show();
    expect(window.isShow).toBe(false);
  },
);

test('a new order shows nothing of the one that was looked at before', () => {
  const window = new TradingCenterIssueWindow();
  // Reads whether the offered hero's colour and the password hint are visible; an order and a new
  // offer must give opposite answers on the same window.
  const shown = (): boolean[] => {
    const { heroItem, group_passwordHint } = window.view;
    return [(heroItem as TradingCenterHeroItem).view.loader_color.internalVisible, group_passwordHint.visible];
  };
  window.show({ ...tradeInfo });
  expect(shown()).toEqual([true, false]);
  window.show();
  expect(shown()).toEqual([false, true]);
});

test('a refused race leaves the heroes and the chosen one as they are', () => {
  const told = vi.spyOn(notices, 'roll').mockReturnValue();
  const callBack = vi.fn();
  const window = new TradingCenterChooseHeroWindow();
  window.show({ limitRule: 4, roleList: heroTable.all().filter(({ star }) => star === 5), callBack });
  const { phyleIconList, list_role, btn_ok } = window.view;
  const chosen = list_role.children[1] as HeroItem1;
  list_role.event('clickItem', chosen);
  // Tries another race while the rule is 4. The selection must fall back to 4, and the confirmed
  // result must still be the hero clicked before.
  phyleIconList.selectedIndex = 2;
  expect([told.mock.lastCall, phyleIconList.selectedValue]).toEqual([['不能选择其他种族的英雄'], 4]);
  press(btn_ok);
  expect(callBack.mock.lastCall).toEqual([4, chosen.getData()]);
});

test('a hero whose rule is unknown stays chosen, but nothing can be asked for him', () => {
  const log = vi.spyOn(Framework, 'logError').mockReturnValue();
  const told = vi.spyOn(notices, 'roll').mockReturnValue();
  // Kind 7 stands for a rule the window can't handle; the id 9 must turn up in the logged error.
  const rule = vi.spyOn(heroExchangeRuleTable, 'get').mockReturnValue({ id: 9, kind: 7 } as HeroExchangeRuleRow);
  const window = new TradingCenterIssueWindow();
  window.show();
  window['offer'](record(TPlayerRole, { roleId: 1, heroId: 40508 }));
  press(window.view.issueBtn);
  rule.mockRestore();
  expect(log.mock.lastCall).toEqual(['交易中心配置表限制类型错误，id=', 9]);
  expect([told.mock.lastCall, window.view.heroList.data]).toEqual([['请选择想获得的英雄'], [0]]);
});

test('an order that any hero can fill is published only when its player says so', () => {
  const issueTrade = vi.fn();
  Object.assign(GameProxy, { tradingCenter: { issueTrade } });
  const asked = vi.spyOn(Alert, 'show').mockReturnValue(undefined);
  const window = new TradingCenterIssueWindow();
  window.show();
  window['offer'](record(TPlayerRole, { roleId: 1, heroId: 40508 }));
  // A wish list of just 0 accepts any hero, which is what triggers the question.
  window['wants'] = [0];
  press(window.view.issueBtn);
  expect(issueTrade).not.toHaveBeenCalled();
  // Answers the question by calling the callback that was handed to Alert.show; only then is the
  // order sent.
  asked.mock.lastCall![1]!.callBack!(AlertType.YES);
  expect(issueTrade.mock.lastCall?.slice(0, 2)).toEqual([1, [0]]);
});

test('whoever opens the market again waits as long for the next refresh', () => {
  const getTradeList = vi.fn();
  Object.assign(GameProxy, { tradingCenter: { getTradeList } });
  Object.assign(Cache, { recharge: {}, tradingCenter: { isOpen: () => true } });
  const market = new TradingCenterModule();
  market.show();
  const { refreshBtn } = market.view;
  press(refreshBtn);
  timer.advance(1000);
  market.hide();
  market.show();
  // One second has passed before the market is reopened, so the countdown goes on at 4 instead of
  // starting over. Each title is read before the clock moves, and parseInt drops the text after
  // the number.
  const titles = Array.from({ length: 5 }, () => {
    const { title, enabled } = refreshBtn;
    timer.advance(1000);
    return enabled ? title : Number.parseInt(title, 10);
  });
  expect(titles).toEqual([4, 3, 2, 1, '刷新列表']);
});
