/*
 * Ties the market into the game: it declares the types of its cache, proxy, events and windows,
 * and registers the controller that listens to the server. Order changes are passed on as local
 * events and not stored, while the player's own market info goes into the cache and updates the
 * red point. The views are imported only as types here, so their code comes with the dynamic
 * import of the screens.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_MARKET_PLACE_OPER_INFO,
  CMD_PLAYER_MARKET_PLACE_INFO,
  type SMarketOperInfo,
  type SMarketPlaceInfo,
  type SMarketPlaceInfos,
} from '#protocol/market';
import { OrderNews } from '#rules/trading/tradeRules';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { TradingCenterCache } from './TradingCenterCache';
import { TradingCenterProxy } from './TradingCenterProxy';
import type { HeroChoice } from './views/TradingCenterChooseHeroWindow';
import type { FromChat } from './views/TradingCenterModule';

declare module '#core/cache/Cache' {
  interface Caches {
    tradingCenter: TradingCenterCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    tradingCenter: TradingCenterProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    /**
     * Raised by TradingCenterProxy after a list has loaded; the other two come from onTradeOper
     * below.
     */
    [LocalEventName.GetTradingCenterListSucc]: [list: SMarketPlaceInfos];
    [LocalEventName.TradingCenterAddTrade]: [order: SMarketPlaceInfo];
    [LocalEventName.TradingCenterDelTrade]: [change: SMarketOperInfo];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /**
     * An order to look at, or null to offer a new one.
     */
    [PanelType.TradingCenterIssueWindow]: SMarketPlaceInfo | null;
    [PanelType.TradingCenterExchangeWindow]: { tradeInfo: SMarketPlaceInfo; password: string };
    [PanelType.TradingCenterPasswordWindow]: SMarketPlaceInfo;
    [PanelType.TradingCenterChooseHeroWindow]: HeroChoice;
    /** An order from a link in the chat. */
    [ModuleType.TradingCenter]: FromChat;
  }
}

class TradingCenterController extends BaseController {
  /**
   * The judge is passed as a bare method, so its cache goes along as the caller. Both are read
   * while the controller is constructed, so the cache must exist by then. The second entry names
   * the events that can change the answer.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [ModuleType.TradingCenter]: [
      { caller: Cache.tradingCenter, judge: Cache.tradingCenter.isHaveRed },
      [NetEventName.TradingCenterStatusChange, NetEventName.PlayerLevelUpdate, LocalEventName.DateUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_MARKET_PLACE_OPER_INFO, this.onTradeOper);
    this.addQueryMsg(CMD_PLAYER_MARKET_PLACE_INFO, (info) =>
      Cache.tradingCenter.hear('tradeCenterInfo', info, NetEventName.TradingCenterStatusChange),
    );
  }
  /**
   * An added order is passed on as the order alone, other known kinds as the whole change. A
   * missing change or a type outside OrderNews is ignored. A kind newly added to OrderNews would
   * count as a removal here.
   */
  private onTradeOper(change?: SMarketOperInfo): void {
    if (change?.type === OrderNews.Added) Dispatcher.raise(LocalEventName.TradingCenterAddTrade, change.info);
    else if (change && change.type in OrderNews) Dispatcher.raise(LocalEventName.TradingCenterDelTrade, change);
  }
}

contribute({
  caches: { tradingCenter: TradingCenterCache },
  proxies: { tradingCenter: TradingCenterProxy },
  controllers: { TradingCenter: TradingCenterController },
  screens: { TradingCenter: () => import('./screens') },
});
