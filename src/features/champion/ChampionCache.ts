/*
 * Keeps the client's picture of a cup and works out from the clock and the server's times whether
 * it runs and which stage it is in. Assigning championInfo drives it: the setter stores the reply,
 * rebuilds the likes and calls enter for the stage under way, which announces it through
 * Dispatcher. Stages pushed later go to enter directly. Status and stage are derived on each read,
 * so they follow the stored info and the clock without being updated themselves. Times are
 * compared in seconds.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import { ClockManager } from '#core/time/ClockManager';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SFight, SGuessNotify, SPrepare, type SRanks, type SRoomInfo, type SRoomInfos } from '#protocol/pvp';
import type { SChampionInfo } from '#protocol/tournament';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { roundNames } from '#rules/copies/roundNames';
import { ModuleUtil } from '#ui/views/ModuleUtil';

declare module '#core/cache/Cache' {
  interface Caches {
    champion: ChampionCache;
  }
}
export enum StageStatus {
  None,
  Prepare,
  Guess,
  Fight,
}
export const [CLOSED, RUNNING, OVER] = [0, 1, 2];
const COPY_TYPE = 11;
const LAST_ROUND = 11;

const now = (): number => ClockManager.inst.nowMillisecond / 1000;
/** Who stands in the next round of a room has won this one. */
export const isWinner = (room: SRoomInfo | undefined, { sign }: Identity, round: number): boolean =>
  !!room?.roomInfo[round + 1]?.participant.some(({ entityId }) => entityId.sign === sign);

/** The server's cup: its stage, the player's bets and likes, the bracket. */
export class ChampionCache extends CacheBase {
  stage?: SPrepare | SGuessNotify | SFight;
  readonly roundNames = roundNames;
  coin = 0;
  readonly guessCoin = 110300001;
  /** Coins staked in this betting stage, by the player backed. */
  myOdd: Record<string, number> = {};
  /** Whoever looks at the race to bet on needs no invitation. */
  isGuessShown = false;
  readonly likeNumLimit = 10;
  private liked = new Set<string>();
  isFail = false;
  isCanMatch = true;
  roomInfo32?: SRoomInfos;
  roomInfo4?: SRoomInfo;
  sRanks?: SRanks;
  private info?: SChampionInfo;

  get championInfo(): SChampionInfo | undefined {
    return this.info;
  }
  set championInfo(info: SChampionInfo | undefined) {
    // who was out of the last cup may be in this one
    if (info?.beginTime !== this.info?.beginTime) this.isFail = false;
    // Stored after the comparison above, which needs the previous begin time, and before enter,
    // whose listeners may read round and status from it.
    this.info = info;
    if (!info) return;
    this.liked = new Set(info.workShip.map(({ sign }) => sign));
    const { round, prepareTime, guessTime, fightTime } = info;
    const time = now();
    // The first end still ahead decides the stage. With ends at 100, 200 and 300, a time of 150
    // enters Guess and 200 enters Fight; from 300 on nothing is entered and the old stage stays.
    if (time < prepareTime) this.enter(record(SPrepare, { round, endTime: prepareTime }));
    else if (time < guessTime) this.enter(record(SGuessNotify, { endTime: guessTime }));
    else if (time < fightTime) this.enter(record(SFight, { endTime: fightTime }));
  }
  enter(stage: SPrepare | SGuessNotify | SFight): void {
    // Must be set before the event is chosen below, because stageStatus is worked out from this
    // field.
    this.stage = stage;
    const told = {
      [StageStatus.None]: NetEventName.ChampionPrepareStart,
      [StageStatus.Prepare]: NetEventName.ChampionPrepareUpdate,
      [StageStatus.Guess]: NetEventName.ChampionGuessUpdate,
      [StageStatus.Fight]: NetEventName.ChampionFightUpdate,
    };
    Dispatcher.event(told[this.stageStatus], stage);
  }

  get copyCfg(): CopyRow {
    return CopyConfig.getCfgByCopyType(COPY_TYPE)!;
  }
  get round(): number {
    return this.info?.round ?? 0;
  }
  get status(): number {
    if (!this.info) return CLOSED;
    // Tested before the times, so a cup in round 11 counts as over even while its end time still
    // lies ahead.
    if (this.round === LAST_ROUND) return OVER;
    return this.info.beginTime <= now() && now() <= this.info.endTime ? RUNNING : CLOSED;
  }
  get isOpening(): boolean {
    return this.status === RUNNING;
  }
  get stageStatus(): StageStatus {
    // Stages are told apart by class, not by content: a plain object with the fields of SPrepare
    // would fall through and count as Fight.
    if (this.stage instanceof SPrepare) return StageStatus.Prepare;
    if (this.stage instanceof SGuessNotify) return StageStatus.Guess;
    return this.stage ? StageStatus.Fight : StageStatus.None;
  }
  /**
   * Drops below zero once the end time has passed, so callers check isOpening first.
   */
  get lefttime(): number {
    return this.info ? this.info.endTime - now() : 0;
  }
  get isCanShowGuessTip(): boolean {
    return (
      ModuleUtil.isModuleOpen(ModuleType.Champion, null, false) &&
      this.stageStatus === StageStatus.Guess &&
      !Object.keys(this.myOdd).length &&
      !this.isGuessShown &&
      !Cache.handup.isShowHandupAlert
    );
  }

  // ---- likes

  get dayLikeNum(): number {
    return this.liked.size;
  }
  get isCanLike(): boolean {
    return this.dayLikeNum < this.likeNumLimit;
  }
  isLiked({ sign }: Identity): boolean {
    return this.liked.has(sign);
  }
  addLike({ sign }: Identity): void {
    this.liked.add(sign);
  }
}
