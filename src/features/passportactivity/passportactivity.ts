/*
 * Stores the pass activity's state and sends its three requests: raising the pass, claiming a
 * reward and getting extra experience. Each request hands failures to the same handler and reports
 * success through an optional callback. None of them changes the cache.
 */
import { CacheBase } from '#core/cache/CacheBase';
import { requestFail } from '#net/requestFail';
import type { SActivePassport } from '#protocol/festival';
import { NetProxy } from '#protocol/NetProxy';
import { contribute } from '#ui/contribute';

declare module '#core/cache/Cache' {
  interface Caches {
    passportActivity: PassportActivityCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    passportActivity: PassportActivityProxy;
  }
}

/** The player's level and claimed rewards in the pass activity. */
class PassportActivityCache extends CacheBase {
  /**
   * Undefined until the information is set; the reward cells then treat nothing as claimed.
   */
  passportActivityInfo?: SActivePassport;
}

/** Requests of the pass activity. */
class PassportActivityProxy {
  /**
   * A missing callback is turned into null for the network call. The other two requests do the
   * same.
   */
  upgradePassport(activeId: number, num: number, done?: () => void): void {
    NetProxy.active.async_upgradePassport(this, done ?? null, requestFail, activeId, num);
  }
  getPassportReward(activeId: number, id: number, done?: () => void): void {
    NetProxy.active.async_getPassportReward(this, done ?? null, requestFail, activeId, id);
  }
  getExtraExp(activeId: number, done?: () => void): void {
    NetProxy.active.async_getExtraEXP(this, done ?? null, requestFail, activeId);
  }
}

contribute({
  caches: { passportActivity: PassportActivityCache },
  proxies: { passportActivity: PassportActivityProxy },
  screens: { PassportActivity: () => import('./screens') },
});
