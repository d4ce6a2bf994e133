/*
 * Makes the rankings known to the rest of the game: a cache for the versions the server pushes,
 * two proxies that request lists, and a controller that stores each push. The screens are given as
 * a dynamic import, so their code is loaded apart from this registration.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { NetProxy } from '#protocol/NetProxy';
import { CMD_TOPLIST_VERSION_UPDATE, type SToplist, type SToplistVersionUpdate } from '#protocol/toplist';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';

/**
 * The merged declarations only add types. The objects behind them come from the contribute() call
 * below, so the keys in both places have to agree.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    rank: RankCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    toplist: ToplistProxy;
    rank: RankProxy;
  }
}

/** Versions of the rankings. The lists themselves are asked for each time. */
class RankCache extends CacheBase {
  /**
   * Stays undefined until the first push; each later push replaces the whole object.
   */
  sToplistVersionUpdate?: SToplistVersionUpdate;
}
class ToplistProxy {
  getTopList<S>(type: number, caller: S, done: (this: S, list: SToplist) => void): void {
    NetProxy.rank.async_getToplist(caller, done, null, type);
  }
}
/** Asks for several rankings; if one fails, the others still arrive. */
class RankProxy {
  getRank<S>(type: number, caller: S, done: (this: S, list: SToplist) => void): void {
    NetProxy.rank.async_getToplist(caller, done, this.onFail, type);
  }
  /**
   * The answer holds several lists, keyed by the number of the ranking.
   */
  enterRank<S>(crossType: number, caller: S, done: (this: S, lists: Record<number, SToplist>) => void): void {
    NetProxy.rank.async_enterToplist(caller, done, this.onFail, crossType);
  }
  /**
   * Passed on without being bound, so it must not count on `this` being the proxy.
   */
  onFail(): void {
    console.warn('RankProxy async_getToplist error');
  }
}
class RankController extends BaseController {
  override initServer(): void {
    this.addMsg(CMD_TOPLIST_VERSION_UPDATE, (versions) => {
      Cache.rank.sToplistVersionUpdate = versions;
    });
  }
}

contribute({
  caches: { rank: RankCache },
  proxies: { toplist: ToplistProxy, rank: RankProxy },
  controllers: { Rank: RankController },
  screens: { Rank: () => import('./screens') },
});
