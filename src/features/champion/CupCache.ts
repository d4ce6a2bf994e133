import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import type { CopyRow } from '#core/tables/t_copy';
import { ClockManager } from '#core/time/ClockManager';
import { ArrayUtil } from '#core/values/ArrayUtil';
import type { Identity } from '#net/Identity';
import type { SPlayerRankInfo, SRanks, SRoomInfo, SRoomInfos } from '#protocol/pvp';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CLOSED, lastOf, OVER, RUNNING, roundName } from '#rules/cups/cups';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import type { Cup } from './cups';

export enum StageStatus {
  None,
  Prepare,
  Guess,
  Fight,
  Relax,
}
export interface CupInfo {
  round: number;
  playerInfo: SPlayerRankInfo[];
}

const now = (): number => ClockManager.inst.nowMillisecond / 1000;
/** Whether this player won the room's fight: winners stand in the next round. */
export const isWinner = (room: SRoomInfo | undefined, { sign }: Identity, round: number): boolean =>
  !!room?.roomInfo[round + 1]?.participant.some(({ entityId }) => entityId.sign === sign);

/** A cup: its stage, the player's bets and likes, the bracket. */
export abstract class CupCache<Info extends CupInfo = CupInfo> extends CacheBase {
  abstract readonly cup: Cup;
  /** The stage of the present round, and when it ends. */
  stageInfo?: { status: StageStatus; endTime: number };
  coin = 0;
  /** Coins staked in this betting stage, by the player backed. */
  myOdd: Record<string, number> = {};
  /** The player has opened the betting page, so the invitation to bet isn't shown again. */
  isGuessShown = false;
  private liked = new Set<string>();
  isFail = false;
  isCanMatch = true;
  roomInfos?: SRoomInfos;
  finalRoom?: SRoomInfo;
  sRanks?: SRanks;
  private info?: Info;

  /** When each stage of the round ends, in seconds. */
  protected abstract endsOf(info: Info): readonly (readonly [StageStatus, endTime: number])[];
  /** Start and end of the present cup, or of the next one. */
  abstract get period(): readonly [begin: number, end: number];
  abstract get likeNumLimit(): number;

  get championInfo(): Info | undefined {
    return this.info;
  }
  set championInfo(info: Info | undefined) {
    // a player who lost in the last cup may take part in this one
    if (info && info.round < this.round) this.isFail = false;
    this.info = info;
    const stage = info && this.endsOf(info).find(([, endTime]) => now() < endTime);
    if (stage) this.enter(...stage);
  }
  enter(status: StageStatus, endTime: number): void {
    this.stageInfo = { status, endTime };
    const { stageEvents } = this.cup;
    Dispatcher.raise(stageEvents[status - 1] ?? stageEvents[0]!, this.stageInfo);
  }

  get copyCfg(): CopyRow {
    return CopyConfig.getCfgByCopyType(this.cup.facts.copyType)!;
  }
  get round(): number {
    return this.info?.round || this.cup.facts.first;
  }
  nameOf(round: number): string {
    return roundName(this.cup.facts, round);
  }
  get status(): number {
    if (!this.info) return CLOSED;
    if (this.round === lastOf(this.cup.facts)) return OVER;
    return this.isInTime ? RUNNING : CLOSED;
  }
  /** Which page the tabs for bets and the bracket show: one of the states above. */
  get page(): number {
    return this.status;
  }
  protected get isInTime(): boolean {
    const [begin, end] = this.period;
    return begin <= now() && now() <= end;
  }
  get isOpening(): boolean {
    return this.status === RUNNING;
  }
  get stageStatus(): StageStatus {
    return this.status === OVER ? StageStatus.None : (this.stageInfo?.status ?? StageStatus.None);
  }
  get isGuessing(): boolean {
    return this.stageStatus === StageStatus.Guess;
  }
  get isFighting(): boolean {
    return this.stageStatus === StageStatus.Fight;
  }
  /** The line-up is fixed while fights go on. */
  get isCanFormation(): boolean {
    return !this.isFighting;
  }
  /** Seconds until the cup ends. */
  get lefttime(): number {
    return this.info ? this.period[1] - now() : 0;
  }
  get isCanShowGuessTip(): boolean {
    return (
      ModuleUtil.isModuleOpen(this.cup.module, null, false) &&
      this.isGuessing &&
      ArrayUtil.isEmpty(this.myOdd) &&
      !this.isGuessShown &&
      !Cache.handup.isShowHandupAlert
    );
  }

  // ---- likes

  /** Takes over the list of players liked today. */
  updateMyLikeInfo(players: readonly Identity[]): void {
    this.liked = new Set(players.map(({ sign }) => sign));
  }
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
