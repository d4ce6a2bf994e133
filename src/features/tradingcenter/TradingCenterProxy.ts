/*
 * Sends the market's requests through NetProxy.tradingCenter. Each request carries a callback for
 * success and requestFail for failure, so a window reacts to its trade in the done it passed in,
 * while a loaded list is also raised as an event.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { requestFail } from '#net/requestFail';
import type { SMarketPlaceInfos } from '#protocol/market';
import { NetProxy } from '#protocol/NetProxy';

export class TradingCenterProxy {
  getTradeList(listed?: (list: SMarketPlaceInfos) => void): void {
    const done = (list: SMarketPlaceInfos): void => {
      // The caller's own callback runs before the listeners of the event, and may be left out.
      listed?.(list);
      Dispatcher.raise(LocalEventName.GetTradingCenterListSucc, list);
    };
    NetProxy.tradingCenter.async_getMarketPlaceList(this, done, requestFail);
  }
  /** `roleId` is the player's hero that is offered. */
  issueTrade(roleId: number, wanted: number[], password: string, done: () => void): void {
    NetProxy.tradingCenter.async_publish(this, done, requestFail, roleId, wanted, password);
  }
  cancelTrade(tradeId: number, done: () => void): void {
    NetProxy.tradingCenter.async_cancelPublish(this, done, requestFail, tradeId);
  }
  exchangeHero(tradeId: number, roleIds: number[], password: string, done: () => void): void {
    NetProxy.tradingCenter.async_exchange(this, done, requestFail, tradeId, roleIds, password);
  }
}
