import { CacheBase } from '#core/cache/CacheBase';
import { Lang } from '#core/config/Lang';
import type { Refused } from '#net/calls';
import { Network } from '#net/Network';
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
  passportActivityInfo?: SActivePassport;
}

const refused: Refused = (code, text) => Network.showErrorMsg(code, text, Lang.get('失败'));

/** Requests of the pass activity. */
class PassportActivityProxy {
  upgradePassport(activeId: number, num: number, done?: () => void): void {
    NetProxy.active.async_upgradePassport(this, done ?? null, refused, activeId, num);
  }
  getPassportReward(activeId: number, id: number, done?: () => void): void {
    NetProxy.active.async_getPassportReward(this, done ?? null, refused, activeId, id);
  }
  getExtraExp(activeId: number, done?: () => void): void {
    NetProxy.active.async_getExtraEXP(this, done ?? null, refused, activeId);
  }
}

contribute({
  caches: { passportActivity: PassportActivityCache },
  proxies: { passportActivity: PassportActivityProxy },
  screens: { PassportActivity: () => import('./screens') },
});
