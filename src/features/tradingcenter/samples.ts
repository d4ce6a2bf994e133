/*
 * Sample data to open each trading window with, keyed by the window's name. Each entry is a
 * function, so every call builds its data anew.
 */
import type { HeroRow } from '#core/tables/t_hero';
import type { SMarketPlaceInfo } from '#protocol/market';
import type { Samples } from '#ui/samples';

export default {
  TradingCenterExchangeWindow: () => ({
    tradeInfo: {
      sellHero: 40508,
      exchangeHero: '{"l":[2,10505]}',
      entity: { name: '晨港老船长' },
      password: '',
    } as SMarketPlaceInfo,
    password: '',
  }),
  TradingCenterPasswordWindow: () =>
    ({ sellHero: 40508, entity: { name: '晨港老船长' }, password: '1' }) as SMarketPlaceInfo,
  // Null opens the window for a new order.
  TradingCenterIssueWindow: () => null,
  TradingCenterChooseHeroWindow: ({ ConfigMgr }) => ({
    limitRule: 0,
    roleList: ConfigMgr.getAllConfig('t_hero').filter((row) => row[4] === 5) as unknown as HeroRow[],
    // Confirming a hero in the sample has no effect.
    callBack() {},
  }),
} satisfies Samples;
