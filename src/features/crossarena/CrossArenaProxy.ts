/*
 * Sends the cross arena requests and puts their answers into the arena cache before telling the
 * caller. Some requests, such as a challenge or an upvote, take no answer here.
 */
import { Cache } from '#core/cache/Cache';
import type { Refused } from '#net/calls';
import type { Identity } from '#net/Identity';
import type { SCrossArenaRivalArrangeInfo, SPlayerCrossArenaRank, SRivalInfo } from '#protocol/crossarena';
import { NetProxy } from '#protocol/NetProxy';

export class CrossArenaProxy {
  getCrossArenaInfo(done: () => void = () => {}): void {
    NetProxy.crossArena.async_getCrossArenaInfo(
      this,
      (info, rivals) => {
        // Comes before setInfo, which raises the update event: listeners then already find the new
        // hidden teams.
        Cache.crossArena.setHidden(info.hideTeam);
        Cache.crossArena.setInfo(info, rivals);
        done();
      },
      null,
    );
  }
  refreshRival(done: () => void): void {
    const take = (rivals: SRivalInfo[]): void => {
      // Raises no event, so the caller has to redraw the rivals in done.
      Cache.crossArena.crossArenaRivals = rivals;
      done();
    };
    NetProxy.crossArena.async_refreshRival(this, take, null);
  }
  challenge(who: Identity, isSkip = false): void {
    NetProxy.crossArena.async_challenge(this, null, null, who, isSkip);
  }
  getDailyBox(id: number): void {
    NetProxy.crossArena.async_getDailyBox(this, null, null, id);
  }
  getTopList(done: (ranking: SPlayerCrossArenaRank[]) => void = () => {}): void {
    NetProxy.crossArena.async_getTopList(
      this,
      (ranking, best) => {
        // Stored before done runs, because a caller may refresh the red dot there, and that reads
        // this list.
        Cache.crossArena.topThreeList = best;
        done(ranking);
      },
      null,
    );
  }
  upvote(who: Identity): void {
    NetProxy.crossArena.async_upvote(this, null, null, who);
  }
  getRivalArrange(who: Identity, done: (arrange: SCrossArenaRivalArrangeInfo) => void): void {
    NetProxy.crossArena.async_getRivalArrange(this, done, null, who);
  }
  setHideTeam(teams: number[]): void {
    // What the server answers is stored, not what was asked for.
    NetProxy.crossArena.async_setHideTeam(this, (hidden) => Cache.crossArena.setHidden(hidden), null, teams);
  }
  /** Turns a card: the first one after a match is free. */
  chooseChallengeReward(place: number, done: (turned: number) => void, refused: Refused | null = null): void {
    // The turned place is the first key of the answer: { 3: 1 } gives 3. An empty answer falls
    // back to the place that was asked for.
    NetProxy.crossArena.async_chooseChallengeReward(
      this,
      (cards) => done(Number(Object.keys(cards)[0] ?? place)),
      refused,
      place,
    );
  }
}
