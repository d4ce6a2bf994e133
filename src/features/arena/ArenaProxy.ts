/*
 * Sends the arena's requests and spreads the answers. Where an answer changes the season or the
 * likes, it is written to Cache.arena first, and only then is an event raised or a callback run,
 * because listeners read the cache. The rivals of a refresh are not cached here: they travel only
 * with the event.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Identity } from '#net/Identity';
import { RPC_Arena_Proxy, type SArenaInfo, type SArenaRefreshInfo } from '#protocol/arena';

import type { SRanks } from '#protocol/pvp';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.ArenaInfoRequestSuccess]: [info: SArenaInfo];
    [LocalEventName.ArenaChallengeRequestSuccess]: [];
    [LocalEventName.ArenaRefreshSuccess]: [info: SArenaRefreshInfo];
    [LocalEventName.ArenaGetRewardSuccess]: [count: number];
  }
}

export class ArenaProxy {
  getArenaInfo(): void {
    const told = (info: SArenaInfo): void => {
      Cache.arena.arenaInfo = info;
      Dispatcher.raise(LocalEventName.ArenaInfoRequestSuccess, info);
    };
    RPC_Arena_Proxy.async_getArenaInfo(this, told, null);
  }
  challenge(entityId: Identity): void {
    const begun = (): void => Dispatcher.raise(LocalEventName.ArenaChallengeRequestSuccess);
    RPC_Arena_Proxy.async_challenge(this, begun, null, entityId);
  }
  refresh(done?: () => void): void {
    const told = (info: SArenaRefreshInfo): void => {
      Dispatcher.raise(LocalEventName.ArenaRefreshSuccess, info);
      // Optional: ArenaController refreshes without it, the arena's page passes a notice.
      done?.();
    };
    RPC_Arena_Proxy.async_refresh(this, told, null);
  }
  getChallengeCountReward(count: number): void {
    const taken = (): void => {
      const { arenaInfo } = Cache.arena;
      // ArenaCache looks only for the key, so the entry itself marks the reward as taken. Without
      // loaded info there is nothing to mark, yet the event is still raised.
      if (arenaInfo) arenaInfo.reward[count] = 1;
      Dispatcher.raise(LocalEventName.ArenaGetRewardSuccess, count);
    };
    RPC_Arena_Proxy.async_getChallengeCountReward(this, taken, null, count);
  }
  workShip(entityId: Identity, liked: () => void): void {
    const done = (): void => {
      // Keyed by sign, so the same player can't take up two entries of the daily number.
      Cache.arena.myLikeInfo[entityId.sign] = 1;
      liked();
    };
    RPC_Arena_Proxy.async_workShip(this, done, null, entityId);
  }
  /** The ranking of this server's arena, the best first. */
  getRanks(told: (ranks: SRanks) => void): void {
    const heard = (ranks: SRanks, liked: Record<string, number>): void => {
      // Replaces the record instead of merging into it; this is how yesterday's likes disappear.
      Cache.arena.myLikeInfo = liked;
      told(ranks);
    };
    RPC_Arena_Proxy.async_getRank(this, heard, null);
  }
}
