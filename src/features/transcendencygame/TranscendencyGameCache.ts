import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type GradematchGradeRow, gradematchGradeTable } from '#core/tables/t_gradematch_grade';
import { gradematchKingproveTable } from '#core/tables/t_gradematch_kingprove';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { NetEventName } from '#net/NetEventName';
import type { SGradeMatchDetailInfo, SGradeMatchPlayerInfo, SPlayerGradeUpMatchInfo } from '#protocol/gradematch';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { isGradeMatchReckoned, serverMoment } from '#rules/hours';
import { readRewards } from '#rules/items/rewardText';
import { attemptPrice, declarations, LONG_SERIES, SOLD_ATTEMPTS, USUAL_DECLARATION } from '#rules/ranks/gradeMatch';
import { ModuleUtil } from '#ui/views/ModuleUtil';

export enum MatchType {
  Regular = 1,
  King,
}
/** How far the way to a fight is. */
export enum Match {
  None,
  Seeking,
  Found,
  Fighting,
}
/** The emoticon that a player shows at the start or the end of a fight. */
export interface Declaration {
  before: number;
  win: number;
  failure: number;
}
const EMOTICONS =
  '比心,必胜,闭嘴,打脸,大笑,愤怒,含笑,花心,机智,惊慌,流泪,满足,迷人,捏脸,怄气,认输,伤心,晕晕,赞许'.split(',');

export const pictureOf = (name: string): string => URLManager.getImgUrl(`${name}.png`, PackNameEnum.TranscendencyGame);
export const gradePicture = ({ tier }: GradematchGradeRow): string => pictureOf(`level${tier}`);

/** Raised when a match begins, ends or has found a rival. */
export const MATCH_CHANGED = 'GradeMatchChange';

/** The season, the player's grade, and the match that is under way. */
export class TranscendencyGameCache extends CacheBase {
  sGradeMatchPlayerInfo?: SGradeMatchPlayerInfo;
  isGradeUpMatchUp = false;
  curBeforeFight: Declaration = { before: 1, win: 1, failure: 1 };
  readonly enemyBeforeFight: Declaration = USUAL_DECLARATION;
  match = Match.None;
  /** The rival of the match; undefined when it is over. */
  matchAI?: SRivalPlayerInfo;
  /** Whether such a fight is on the screen. */
  isIncopy = false;
  /** Whether no match of several rounds is under way. */
  isKingDone = true;

  setMatch(match: Match, rival = this.matchAI): void {
    this.match = match;
    this.matchAI = match === Match.None ? undefined : rival;
    Dispatcher.event(MATCH_CHANGED);
  }
  onInfo(info: SGradeMatchPlayerInfo): void {
    this.sGradeMatchPlayerInfo = info;
    Dispatcher.event(NetEventName.TranscendencyInfo);
  }
  get playerInfo(): SGradeMatchDetailInfo | undefined {
    return this.sGradeMatchPlayerInfo?.playerInfo;
  }
  get season(): number {
    return this.sGradeMatchPlayerInfo?.season ?? 1;
  }
  get matchType(): MatchType {
    return this.sGradeMatchPlayerInfo?.matchType ?? MatchType.Regular;
  }
  get isBuyKing(): boolean {
    return !!this.sGradeMatchPlayerInfo?.isBuyKingProof;
  }
  get winNum(): number {
    return (this.playerInfo?.regularMatch_win ?? 0) + (this.playerInfo?.kingMatch_win ?? 0);
  }
  get gradeCfg(): GradematchGradeRow | undefined {
    return gradematchGradeTable.get(this.playerInfo?.grade || 1);
  }

  // ---- the season

  /** Days of the season after today. */
  private get daysLeft(): number {
    return (ConstConfig.getValue('GradeMatch3') || 21) - (this.sGradeMatchPlayerInfo?.fewDay ?? 1);
  }
  private get kingDays(): number {
    return ConstConfig.getValue2('GradeMatch3') || 3;
  }
  get isInKingGameTime(): boolean {
    return this.daysLeft <= this.kingDays;
  }
  get dates(): [first: number, last: number] {
    const now = ClockManager.inst.nowMillisecond;
    return [
      now - ((this.sGradeMatchPlayerInfo?.fewDay ?? 1) - 1) * Milliseconds.day,
      now + this.daysLeft * Milliseconds.day,
    ];
  }
  /** When the "kings" half of the season begins. Its proofs go on counting. */
  get halfTime(): number {
    return ClockManager.inst.getTodayToEndDayTimer(this.daysLeft - this.kingDays);
  }
  /** The midnight after the season's last day. */
  get endTime(): number {
    return ClockManager.inst.getTodayToEndDayTimer(this.daysLeft + 1);
  }
  /** In the last hour of each day results are settled, and nobody can fight. */
  get isSettling(): boolean {
    return isGradeMatchReckoned(serverMoment());
  }
  /** The titles of the hall of fame, the best first. */
  get gameChuanqiTitle(): number[] {
    return readRewards(ConstConfig.getMap('GradeMatch2')).map(({ count }) => count);
  }

  // ---- grades

  /** Experience within the grade, and how much fills it; at the top grade both are the row's number. */
  get progress(): { value: number; max: number; buffer: number; next?: GradematchGradeRow } {
    const row = this.gradeCfg;
    const next = gradematchGradeTable.get((this.playerInfo?.grade ?? 1) + 1);
    if (!row || !next) return { value: row?.topNumber ?? 0, max: row?.topNumber ?? 0, buffer: 1 };
    const { experience = 0, buffer_experience = 0 } = this.playerInfo ?? {};
    const { first: low, last: high } = row.expRangeList[0]!;
    const value = low && experience !== high ? experience - low : low ? row.expMax : experience;
    return { value, max: row.expMax, buffer: buffer_experience / (row.bufferMax || 10), next };
  }
  /** How many more wins the fights for the next tier need, as text. */
  seriesText({ gradeUpMatchInfo: { 1: won = 0, 2: lost = 0 } }: SPlayerGradeUpMatchInfo): string {
    if ((this.gradeCfg?.tier ?? 0) < LONG_SERIES) return Lang.get('1局1胜后升段');
    return Lang.get('{0}局{1}胜后升段', 3 - won - lost, 2 - won);
  }
  isFirstReward(): number {
    return this.isModuleOpen ? (this.sGradeMatchPlayerInfo?.firstReward.length ?? 0) : 0;
  }

  // ---- proofs of kings

  isGetKingReward(id: number): number {
    return this.sGradeMatchPlayerInfo?.kingProof[id] ?? 0;
  }
  kingProveRed(): number {
    if (!this.isModuleOpen || !this.sGradeMatchPlayerInfo) return 0;
    const most = this.isBuyKing ? 2 : 1;
    const reached = gradematchKingproveTable.all().filter(({ wins }) => wins <= this.winNum);
    return Number(reached.some(({ id }) => this.isGetKingReward(id) < most));
  }

  // ---- attempts

  chanlengeRed(): number {
    return this.isModuleOpen && !this.isSettling ? (this.sGradeMatchPlayerInfo?.challenge ?? 0) : 0;
  }
  /** The price of today's next attempt, and the VIP level that it needs. */
  get nextPurchase(): { vip: number; price: number } {
    return attemptPrice(SOLD_ATTEMPTS - (this.sGradeMatchPlayerInfo?.challengeBuy ?? 0));
  }
  private get isModuleOpen(): boolean {
    return ModuleUtil.isModuleOpen(ModuleType.TranscendencyGame, null, false);
  }

  // ---- emoticons

  get beforeFightAnnounce(): string[] {
    return declarations().map(String);
  }
  getAnounceIconName(id: number | string): string {
    return Lang.get(EMOTICONS[Number(id) - 1] ?? '');
  }
}
