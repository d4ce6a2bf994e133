/*
 * Keeps the state of the coin exchanges, sends the request for one, and registers the feature. The
 * server's message is handed to the cache as info, together with the event that makes the views
 * and the red dot look again. What is left of an exchange is the permitted times minus the used
 * ones: the used ones come from info, the permitted ones from the rules, by type, server opening
 * date and privilege.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { stoneChangeGlodTable } from '#core/tables/t_stone_change_glod';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import { CMD_GET_DIANSHICOIN_DATA, type SDianShiCoinData } from '#protocol/misc';
import { RPC_DianShiCoin_Proxy } from '#protocol/target';
import { EXCHANGES, exchangesOf } from '#rules/welfare/midasTouch';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';

declare module '#core/cache/Cache' {
  interface Caches {
    midasTouch: MidasTouchCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    midasTouch: MidasTouchProxy;
  }
}

class MidasTouchCache extends CacheBase {
  /**
   * Undefined until the first message arrives; until then the used times read as 0.
   */
  info?: SDianShiCoinData;

  getUsedTimes(type: number): number {
    return this.info?.times[type] ?? 0;
  }
  /** How often an exchange can be made in the present period. */
  getMidasTouchTimes(type: number): number {
    return exchangesOf(type, ClockManager.inst.serverOpenDateNum, !!Cache.welfare.exclusivePrivilegeInfo?.first);
  }
  /** Whether a free exchange is left. */
  isHaveRed(): number {
    // The price has to be exactly 0, so a type without a table row doesn't count. With 3 permitted
    // times, 2 used ones leave an exchange waiting and 3 don't.
    const waits = (type: number): boolean =>
      stoneChangeGlodTable.get(type)?.price === 0 && this.getMidasTouchTimes(type) > this.getUsedTimes(type);
    // The check of info keeps the dot dark before the first message, when 0 used times would make
    // every free exchange seem available.
    return Number(!!this.info && EXCHANGES.some(waits));
  }
}

class MidasTouchProxy {
  takeDianShiCoin(type: number, done?: () => void): void {
    RPC_DianShiCoin_Proxy.async_takeDianShiCoin(this, done ?? null, null, type);
  }
}

class MidasTouchController extends BaseController {
  /**
   * Both events can change the result: new data alters the used times, the privilege alters the
   * permitted ones.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [ModuleType.MidasTouch]: [
      { caller: Cache.midasTouch, judge: Cache.midasTouch.isHaveRed },
      [NetEventName.DianShiCoinData, NetEventName.ExclusivePrivilegeInfo],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_GET_DIANSHICOIN_DATA, (info) =>
      Cache.midasTouch.hear('info', info, NetEventName.DianShiCoinData),
    );
  }
}

contribute({
  caches: { midasTouch: MidasTouchCache },
  proxies: { midasTouch: MidasTouchProxy },
  controllers: { MidasTouch: MidasTouchController },
  screens: { MidasTouch: () => import('./screens') },
});
