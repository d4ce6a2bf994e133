import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { type CrossArenaDailyBoxRow, crossArenaDailyBoxTable } from '#core/tables/t_cross_arena_daily_box';
import { Countdown } from '#core/time/Countdown';
import { Seconds } from '#core/time/units';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import type {
  SCrossArenaRivalArrangeInfo,
  SPlayerCrossArena,
  SPlayerCrossArenaInfo,
  SPlayerCrossArenaRank,
  SRivalInfo,
} from '#protocol/crossarena';
import { crossArenaHours, isCrossArenaReckoned, serverMoment } from '#rules/hours';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** The player's standing, the rivals and the present match. */
export class CrossArenaCache extends CacheBase {
  crossArenaInfo?: SPlayerCrossArenaInfo;
  crossArenaRivals: readonly SRivalInfo[] = [];
  topThreeList: readonly SPlayerCrossArenaRank[] = [];
  /** The hidden teams, by index from 0: the present choice, and what the server has stored. */
  hideTeamList?: number[];
  cloneHideTeamList?: number[];
  /** The line-up was opened just before a match. */
  isAdjustTeam = false;
  /** The player has chosen to skip watching matches. */
  checkBoxSelected = false;
  enemyFightInfo?: SRivalInfo;
  enemyRivalArrange?: SCrossArenaRivalArrangeInfo;
  /** The rewards turned after the last match, and the free one; -1 while none is turned. */
  chooseCardMap: Readonly<Record<number, number>> = {};
  chooseCardPos = -1;
  /** The last round that was announced and the last that was finished; -1 between two matches. */
  crsssAreanRound = -1;
  crsssAreanCompleteRound = -1;
  private readonly cooling = new Countdown();

  /** Seconds until new rivals may be asked for. */
  get coolTime(): number {
    return this.cooling.seconds;
  }
  set coolTime(seconds: number) {
    this.cooling.seconds = seconds;
  }

  setInfo(info: SPlayerCrossArenaInfo, rivals: readonly SRivalInfo[]): void {
    this.crossArenaInfo = info;
    this.crossArenaRivals = rivals;
    Dispatcher.event(NetEventName.CrossArenaDataUpdate);
  }
  setDay({ dayChall, dayUpvote, getBox }: SPlayerCrossArena): void {
    if (!this.crossArenaInfo) return;
    Object.assign(this.crossArenaInfo, { dayChall, dayUpvote, getBox });
    Dispatcher.event(NetEventName.CrossArenaDataUpdate);
  }
  setHidden(teams: readonly number[]): void {
    this.hideTeamList = [...teams];
    this.cloneHideTeamList = [...teams];
  }

  /** What a match costs. */
  get ticket(): Reward | undefined {
    return readRewards(ConstConfig.getMap('CrossArena'))[0];
  }
  get maxHideTeamNum(): number {
    return ConstConfig.getValue3('CrossArena');
  }
  /** Up to this rank players may hide more than one team. */
  get maxHideTeamRankNum(): number {
    return ConstConfig.getValue('CrossArena');
  }
  /** Whether one more team may be hidden: everybody may hide one, the best players more. */
  get isHideTeam(): boolean {
    const { hideTeamList, crossArenaInfo } = this;
    if (!hideTeamList?.length) return !!hideTeamList;
    const rank = crossArenaInfo?.rank ?? 0;
    const isHigh = rank > 0 && rank <= this.maxHideTeamRankNum;
    return isHigh && hideTeamList.length < this.maxHideTeamNum;
  }
  isHasGetBox({ id }: CrossArenaDailyBoxRow): boolean {
    return !!this.crossArenaInfo?.getBox.includes(id);
  }
  isCanGetBox(row: CrossArenaDailyBoxRow): boolean {
    return !!this.crossArenaInfo && !this.isHasGetBox(row) && this.crossArenaInfo.dayChall >= row.count;
  }
  isRedBox(): boolean {
    return crossArenaDailyBoxTable.all().some((row) => this.isCanGetBox(row));
  }
  isCanLike({ id, server, sign }: Identity): boolean {
    const own = Cache.role.entityId;
    const liked = this.crossArenaInfo?.dayUpvote ?? [];
    const isSelf = id === own?.id && server === own.server;
    return !isSelf && liked.length < ConstConfig.getValue2('CrossArena') && !liked.some((each) => each.sign === sign);
  }
  isRedLike(): boolean {
    return this.topThreeList.some(({ miniPlayer }) => this.isCanLike(miniPlayer.entityId));
  }
  isRedCrossArena(): number {
    return Number(ModuleUtil.isModuleOpen(ModuleType.CrossArena, null, false) && (this.isRedBox() || this.isRedLike()));
  }

  /** Whether the season is being settled: from the last hour of Saturday on. */
  get isSettling(): boolean {
    return isCrossArenaReckoned(serverMoment());
  }
  get isPlayDay(): boolean {
    return this.lefttime > 0 || this.isSettling;
  }
  /** Seconds until today's matches end. */
  get lefttime(): number {
    return Math.ceil(crossArenaHours(serverMoment()) * Seconds.hour);
  }
}
