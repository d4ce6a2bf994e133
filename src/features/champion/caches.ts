/*
 * Gives each of the three cups its own rules for times, stages and likes on top of the shared
 * CupCache. The base class asks endsOf for the stage to enter and period for the running time, and
 * derives status, countdown and invitations from them. Two cups take their period from the
 * server's info, while the week cup computes it from the clock and takes its state from the
 * server.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { ClockManager } from '#core/time/ClockManager';
import { Seconds } from '#core/time/units';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { EntityUtils } from '#core/values/EntityUtils';
import type { Identity } from '#net/Identity';
import type { SChampionInfo, SPeakChampionInfo, SWeekChampionInfo } from '#protocol/tournament';
import { CLOSED, cupFacts, OVER, RUNNING, WEEK_CUP } from '#rules/cups/cups';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { CupCache, StageStatus } from './CupCache';
import { champion, peakChampion, weekChampion } from './cups';

const { Prepare, Guess, Fight, Relax } = StageStatus;
/**
 * Stages without an entry, such as Prepare, get an empty name in getCurrentStageName.
 */
const STAGES: Partial<Record<StageStatus, string>> = { [Guess]: '竞猜阶段', [Fight]: '对战阶段', [Relax]: '休整阶段' };

/** The server's cup. */
export class ChampionCache extends CupCache<SChampionInfo> {
  readonly cup = champion;
  readonly likeNumLimit = cupFacts.champion.likes;

  protected endsOf({ prepareTime, guessTime, fightTime }: SChampionInfo) {
    // Must be listed from the earliest end to the latest, because the base setter enters the first
    // stage whose end is still ahead.
    return [[Prepare, prepareTime] as const, [Guess, guessTime] as const, [Fight, fightTime] as const];
  }
  get period(): readonly [number, number] {
    // Without info both ends are 0, so the present time lies outside the period.
    const { beginTime = 0, endTime = 0 } = this.championInfo ?? {};
    return [beginTime, endTime];
  }
}

/** The cup across servers, from Sunday noon on. */
export class WeekChampionCache extends CupCache<SWeekChampionInfo> {
  readonly cup = weekChampion;

  protected endsOf({ prepareTime, guessTime, fightTime }: SWeekChampionInfo) {
    return [[Prepare, prepareTime] as const, [Guess, guessTime] as const, [Fight, fightTime] as const];
  }
  /** When the server's week began. */
  get monday(): number {
    const clock = ClockManager.inst;
    // getDay gives 0 for Sunday, which must count as day 7 here. On a Wednesday, day 3, two days
    // are taken off below; a Sunday left at 0 would add a day and land on the next Monday.
    const weekday = ClockManager.newDateInServer(clock.nowMillisecond).getDay() || 7;
    return clock.getDayStart(clock.nowMillisecond) / 1000 - (weekday - 1) * Seconds.day;
  }
  get period(): readonly [number, number] {
    const begin = this.monday + WEEK_CUP * Seconds.hour;
    return [begin, begin + Seconds.hour];
  }
  /** The last cup is over, and its races can be seen, until the next one begins. */
  override get status(): number {
    // The page getter must stay overridden along with this one: the base version returns status,
    // and the two would call each other without end.
    return super.status === OVER ? OVER : this.page;
  }
  /** Its bets and bracket make room for the next one earlier: at the beginning of the week. */
  override get page(): number {
    return this.championInfo?.status ?? CLOSED;
  }
  override get lefttime(): number {
    // Zero outside the cup's hour, whereas the base version would also count down before it
    // begins.
    return this.isInTime ? this.period[1] - ClockManager.inst.nowMillisecond / 1000 : 0;
  }
  get likeNumLimit(): number {
    return ConstConfig.getValue2('WeekChampion');
  }
  /** Whether one of the players shown hasn't been liked yet today. */
  override get isCanLike(): boolean {
    const others = this.championInfo?.playerInfo.filter(({ miniPlayer }) => !EntityUtils.isMySelf(miniPlayer.entityId));
    // Both limits apply. With a daily limit of 10 and three other players shown, liking ends after
    // three.
    return super.isCanLike && this.dayLikeNum < (others?.length ?? 0);
  }
  override isLiked(who: Identity): boolean {
    // Once no more likes can be given, every player is reported as liked, including those who
    // weren't.
    return !this.isCanLike || super.isLiked(who);
  }
  isRedWeekChampion(): number {
    return Number(ModuleUtil.isModuleOpen(ModuleType.WeekChampion, null, false) && this.isCanLike);
  }
}

/** The seasonal cup, in which each player has three teams. */
export class PeakChampionCache extends CupCache<SPeakChampionInfo> {
  readonly cup = peakChampion;
  readonly likeNumLimit = cupFacts.peakChampion.likes;

  protected endsOf({ guessTime, fightTime, relaxTime }: SPeakChampionInfo) {
    // This cup has no Prepare stage; a round ends with Relax instead. The order by time matters
    // here too.
    return [[Guess, guessTime] as const, [Fight, fightTime] as const, [Relax, relaxTime] as const];
  }
  get period(): readonly [number, number] {
    const { beginTime = 0, endTime = 0 } = this.championInfo ?? {};
    return [beginTime, endTime];
  }
  get divisions(): number[] {
    // A missing count or a count of 0 is treated as one division, so the upper bound is at least
    // 1.
    return ArrayUtil.getNumberList(1, this.championInfo?.divisionCount || 1);
  }
  get division(): number {
    return this.championInfo?.division || 1;
  }

  getCurrentStageName(isIncludeRound = false): string {
    // Settled first, because a stage entered earlier can remain stored after the cup has closed.
    if (this.status !== RUNNING) return Lang.get(this.status === OVER ? '已结束' : '未开始');
    const name = Lang.get(STAGES[this.stageStatus] ?? '');
    return isIncludeRound ? `${Lang.get(this.nameOf(this.round))} ${name}` : name;
  }
  /** Seconds until the next stage. */
  get stageLeft(): number {
    // Can fall below zero between the end of a stage and the message that brings the next one.
    return this.isOpening && this.stageInfo ? this.stageInfo.endTime - ClockManager.inst.nowMillisecond / 1000 : 0;
  }
}
