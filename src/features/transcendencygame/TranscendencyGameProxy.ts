/*
 * Sends the requests of the grade match and passes the answers on to whoever asked. Most methods
 * only forward a callback; the emoticons and the promotion series are also written to
 * Cache.transcendencyGame before the callback runs. A refused fight or round resets the match in
 * the cache, while a refused search is left to its caller.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { patiently, type Refused } from '#net/calls';
import type { Identity } from '#net/Identity';
import { Network } from '#net/Network';
import type { Message } from '#net/records';
import type { SGradeMatchDetailInfo, SGradeMatchShow, SPlayerGradeUpMatchInfo } from '#protocol/gradematch';
import { NetProxy } from '#protocol/NetProxy';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { type Declaration, Match } from './TranscendencyGameCache';

export class TranscendencyGameProxy {
  enterCopy(copyCode: number, rival: SRivalPlayerInfo): void {
    // Success needs no callback here. A refusal runs refuse with this proxy as caller, as it does
    // in readyNextRound.
    NetProxy.transcendency.async_enterCopy(this, null, this.refuse, copyCode, rival);
  }
  readyNextRound(): void {
    NetProxy.transcendency.async_readyNextRound(this, null, this.refuse);
  }
  /** After a refusal the player can search for another rival. */
  private refuse(code: number, text: string): void {
    Network.showErrorMsg(code, text, Lang.get('匹配失败'));
    // isKingDone must be set before setMatch, which raises MATCH_CHANGED at once; listeners would
    // otherwise still see a match of several rounds under way. Match.None also drops the rival.
    Cache.transcendencyGame.isKingDone = true;
    Cache.transcendencyGame.setMatch(Match.None);
  }
  challenge(copyCode: number, found: (rival: SRivalPlayerInfo) => void, failed: Refused): void {
    // The failed callback belongs to the caller, who has to reset its own search; refuse is not
    // used here.
    patiently(() => NetProxy.transcendency.async_challenge(this, found, failed, copyCode));
  }
  buyChallenge(done: () => void): void {
    NetProxy.transcendency.async_buyChallenge(this, done, null, 1);
  }
  getFirstReward(grade: number): void {
    NetProxy.transcendency.async_getFirstReward(this, null, null, grade);
  }
  getkingProofReward(id: number): void {
    NetProxy.transcendency.async_getkingProofReward(this, null, null, id);
  }
  setDeclaration({ before, win, failure }: Declaration, done: () => void): void {
    NetProxy.transcendency.async_setDeclaration(this, done, null, before, win, failure);
  }
  /** Asks for the player's own emoticons. */
  getPlayerDeclaration(done: () => void = () => {}): void {
    // The answer is JSON text with the fields of a Declaration. It replaces the cached emoticons
    // first, so done can read the new ones from the cache.
    const told = (text: string): void => {
      Cache.transcendencyGame.curBeforeFight = JSON.parse(text) as Declaration;
      done();
    };
    // Needs the role to be loaded, since its entityId says whose emoticons are meant.
    NetProxy.transcendency.async_getPlayerDeclaration(this, told, null, Cache.role.entityId!);
  }
  getPlayerGradeUpMatchInfo(done: (series: SPlayerGradeUpMatchInfo) => void): void {
    const told = (series: SPlayerGradeUpMatchInfo): void => {
      // Stored before done runs, so the callback can rely on the flag as well as on the series.
      Cache.transcendencyGame.isGradeUpMatchUp = series.isGradeUpMatch;
      done(series);
    };
    NetProxy.transcendency.async_getPlayerGradeUpMatchInfo(this, told, null);
  }
  /** Statistics of a season; 0 asks for all seasons together. */
  getPlayerGradeMatchInfo(who: Identity, season: number, done: (info: SGradeMatchDetailInfo) => void): void {
    NetProxy.transcendency.async_getPlayerGradeMatchInfo(this, done, null, who, season);
  }
  /** The player's own statistics of all seasons. */
  getPlayerTotalInfo(done: (info: SGradeMatchDetailInfo) => void): void {
    NetProxy.transcendency.async_getPlayerTotalInfo(this, done, null);
  }
  getPlayerRank(who: Identity, done: (rank: number) => void): void {
    NetProxy.transcendency.async_getPlayerRank(this, done, null, who);
  }
  /** A rival with the line-up that would fight. */
  getRivalFightMirror(who: Identity, done: (mirror: Message | null) => void): void {
    // The mirror can be null, and done has to cope with that.
    NetProxy.transcendency.async_getRivalFightMirror(this, done, null, who);
  }
  getLegendRankInfo(season: number, done: (legends: Record<number, SGradeMatchShow>) => void): void {
    NetProxy.transcendency.async_getLegendRankInfo(this, done, null, season);
  }
}
