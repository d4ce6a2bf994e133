/*
 * Sends the requests of the ladder and passes on their answers. The player's ladder info and the
 * worships go into Cache.crossLadder before the caller's callback runs; other answers go straight
 * to the caller. A challenge and a worship take no callback and report success as a local event.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Identity } from '#net/Identity';
import type { SSkyLadderInfo, SSkyLadderRefresh } from '#protocol/ladder';
import { NetProxy } from '#protocol/NetProxy';
import type { SRivalPlayerInfo } from '#protocol/pvp';

export class CrossLadderProxy {
  getSkyLadderInfo(done: (info: SSkyLadderInfo) => void): void {
    // Stored first, so that done can already read isOpen or challengesLeft from the cache.
    const take = (info: SSkyLadderInfo): void => {
      Cache.crossLadder.setInfo(info);
      done(info);
    };
    NetProxy.crossLadder.async_getSkyLadderInfo(this, take, null);
  }
  /**
   * Unlike getSkyLadderInfo, this leaves the cached ladderInfo alone; the caller has to use the
   * new positions itself.
   */
  refresh(done: (info: SSkyLadderRefresh) => void): void {
    NetProxy.crossLadder.async_refresh(this, done, null);
  }
  getRivalInfo(rank: number, done: (rival: SRivalPlayerInfo) => void): void {
    NetProxy.crossLadder.async_getRivalInfo(this, done, null, rank);
  }
  challenge(copyCode: number, rank: number): void {
    // The event carries the rank from the answer. CrossLadderController shows a result for it only
    // if it is above 0.
    const begun = (taken: number): void => Dispatcher.raise(LocalEventName.CrossLadderChallengeSucceed, taken);
    NetProxy.crossLadder.async_challenge(this, begun, null, copyCode, rank);
  }
  onKeyChallenge(done: () => void): void {
    NetProxy.crossLadder.async_oneKeychallenge(this, done, null);
  }
  buyChallengeCount(done: () => void): void {
    NetProxy.crossLadder.async_buyChallengeCount(this, done, null);
  }
  getRanks(done: (ranking: SRivalPlayerInfo[], bestRank: number) => void): void {
    NetProxy.crossLadder.async_getRanks(this, done, null);
  }
  /**
   * done may be left out, as storing the worships already refreshes the red dot.
   */
  getWorkShip(done?: () => void): void {
    const take = (players: SRivalPlayerInfo[], worships: Record<string, number>): void => {
      Cache.crossLadder.setWorships(players, worships);
      done?.();
    };
    NetProxy.crossLadder.async_getWorkShip(this, take, null);
  }
  /**
   * This leaves myWorkShip as it was; getWorkShip is what replaces it.
   */
  workShip(who: Identity): void {
    const worshipped = (): void => Dispatcher.raise(LocalEventName.CrossLadderGiveLikeSucceed);
    NetProxy.crossLadder.async_workShip(this, worshipped, null, who);
  }
}
