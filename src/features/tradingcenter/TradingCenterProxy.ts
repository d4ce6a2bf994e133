import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Refused } from '#net/calls';
import type { SMarketPlaceInfos } from '#protocol/market';
import { NetProxy } from '#protocol/NetProxy';

export class TradingCenterProxy {
  getTradeList(listed?: (list: SMarketPlaceInfos) => void): void {
    const done = (list: SMarketPlaceInfos): void => {
      listed?.(list);
      Dispatcher.raise(LocalEventName.GetTradingCenterListSucc, list);
    };
    NetProxy.tradingCenter.async_getMarketPlaceList(this, done, null);
  }
  /** `roleId` is the player's hero that is offered. */
  issueTrade(roleId: number, wanted: number[], password: string, done: () => void): void {
    NetProxy.tradingCenter.async_publish(this, done, null, roleId, wanted, password);
  }
  cancelTrade(tradeId: number, done: () => void): void {
    NetProxy.tradingCenter.async_cancelPublish(this, done, null, tradeId);
  }
  exchangeHero(tradeId: number, roleIds: number[], password: string, done: () => void, failed: Refused): void {
    NetProxy.tradingCenter.async_exchange(this, done, failed, tradeId, roleIds, password);
  }
}
