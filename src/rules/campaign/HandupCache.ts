import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { type CheckpointRow, checkpointTable } from '#core/tables/t_checkpoint';
import { type CheckpointPlotRow, checkpointPlotTable } from '#core/tables/t_checkpoint_plot';
import { dropTable } from '#core/tables/t_drop';
import { vipTable } from '#core/tables/t_vip';
import { ClockManager } from '#core/time/ClockManager';
import { Seconds } from '#core/time/units';
import { NetEventName } from '#net/NetEventName';
import type { SPlayerCheckpointInfo } from '#protocol/campaign';
import { ItemData } from '../items/ItemData';
import { RewardUtil } from '../items/RewardUtil';
import { MoneyId } from '../player/MoneyId';
import { getCheckpointMonsterModels, getCrossAwardList, type MonsterModel, PlotKind } from './CheckpointConfig';
import { QUICK_PRIVILEGE, QuickKind, quickBattlePrice, quickBattles } from './quickBattles';

declare module '#core/cache/Cache' {
  interface Caches {
    handup: HandupCache;
  }
}

/** Shorter idle times bring nothing. */
const LEAST = 60_000;
const IDLE_HOURS = 117;
const QUICK_FROM = 20;
/** The display of what a checkpoint drops has so many rows. */
const SHOWN_RATES = 4;

/** Shown as what may be found: diamonds, steel, and supplies that grow better on the way. */
const FINDS = [MoneyId.diamond, 304201];
const ANY_SUPPLIES = 29903;
const SUPPLIES = [29904, 29905];

/** What a minute of marching brought, and brings now. */
export interface DropChange {
  old?: ItemData;
  new: ItemData;
}

/** How far the player has come in the campaign, and what the party gathers there meanwhile. */
export class HandupCache extends CacheBase {
  /** The checkpoint to beat next. */
  id = 0;
  failedTimes = 0;
  tcheckpoint?: CheckpointRow;
  mapId = 0;
  models: MonsterModel[] = [];
  /** What a minute brings. */
  handupRewards: ItemData[] = [];
  /** What else is found here, now and then. */
  dropRewards: ItemData[] = [];
  isInit = false;
  /** Start of the present idle time, in server milliseconds. */
  startTime = 0;
  quickChallegeCout = 0;
  bufferEndTime = 0;
  passRewardInfo: number[] = [];
  /** Until then the boss can't be fought again. */
  nextFightTime = 0;
  isShowHandupAlert = false;
  /** Whether a lesson was running when quick battles were last offered. */
  isToGuide = false;
  /** Changes of the yield that the player hasn't been shown yet. */
  dropChanges?: DropChange[];

  initCheckpointInfo({ checkpointId, failedTimes }: SPlayerCheckpointInfo): void {
    this.id = checkpointId;
    this.failedTimes = failedTimes;
    LogUtil.debug(`挂机关卡id ${checkpointId}`);
    const last = this.tcheckpoint;
    const before = this.handupRewards;
    this.tcheckpoint = checkpointTable.get(checkpointId);
    if (this.tcheckpoint) this.read(this.tcheckpoint);
    else Framework.logError(`挂机初始化关卡失败！t_checkpoint找不到数据：id=${checkpointId}`);
    if (last && this.tcheckpoint && last.dropId !== this.tcheckpoint.dropId) this.noteDropChange(before);
    this.isInit = true;
    Dispatcher.event(NetEventName.HandupInfoUpdate);
  }
  private read(row: CheckpointRow): void {
    const opened = checkpointTable.get(Cache.setting.getCheckpointDone() ?? 0);
    if (!opened) Cache.setting.setCheckpointDone(row.id);
    this.mapId = (opened ?? row).mapId;
    this.models = getCheckpointMonsterModels(row.id);
    const drop = dropTable.get(row.dropId);
    this.handupRewards = RewardUtil.parseConsumeToItemDatas(drop?.rewards);
    const supplies = SUPPLIES.find((id) => drop?.randomItemsList.some((each) => each.id === id)) ?? ANY_SUPPLIES;
    this.dropRewards = [...FINDS, supplies].map((id) => new ItemData(id));
  }

  private noteDropChange(before: readonly ItemData[]): void {
    this.dropChanges = this.handupRewards.slice(0, SHOWN_RATES).map((item, i) => ({ old: before[i], new: item }));
  }

  // ---- plots

  /** The plot of a checkpoint; without one, that of the present checkpoint. */
  getPlayPlot(id = 0): CheckpointPlotRow | undefined {
    return checkpointPlotTable.get(checkpointTable.get(id || this.id)?.plotId ?? 0);
  }
  /** Whether a checkpoint, once it is passed, has something to tell; without one, whether the new chapter has. */
  isPlayChapterPlot(id = 0): boolean {
    return this.getPlayPlot(id)?.kind === (id ? PlotKind.CheckpointWon : PlotKind.ChapterOpens);
  }
  /** The story offers a hero against the present boss. */
  get isPlayRecommendPlot(): boolean {
    return this.getPlayPlot()?.kind === PlotKind.SupportHero;
  }

  // ---- rewards for checkpoints

  addPassRewardInfo(id: number): void {
    if (!this.passRewardInfo.includes(id)) this.passRewardInfo.push(id);
  }
  /** The next checkpoint that brings a reward; 0 when all are behind. */
  get nextCrossRewardCheckpoint(): number {
    return getCrossAwardList().find(({ id }) => id >= this.id && !this.passRewardInfo.includes(id))?.id ?? 0;
  }
  get crossRewardRed(): number {
    return getCrossAwardList().some(({ id }) => id < this.id && !this.passRewardInfo.includes(id)) ? 1 : 0;
  }

  // ---- the march

  /** The new chapter has been opened on the world map: the party goes there. */
  openChapter(): void {
    if (!this.tcheckpoint) return;
    Cache.setting.setCheckpointDone(this.tcheckpoint.id);
    this.mapId = this.tcheckpoint.mapId;
  }
  /** A new chapter waits on another map. */
  get isOpenNextChapter(): boolean {
    const opened = checkpointTable.get(Cache.setting.getCheckpointDone() ?? 0);
    return !!opened && !!this.tcheckpoint && opened.mapId !== this.tcheckpoint.mapId;
  }
  /** Seconds of idling that count. */
  get maxHandupTime(): number {
    return Number(vipTable.where({ type: IDLE_HOURS })[0]?.[Cache.role.vipLevel] ?? 0) * Seconds.hour;
  }
  get handupTime(): number {
    return this.startTime ? (ClockManager.inst.nowMillisecond - this.startTime) / 1000 : 0;
  }
  /** What the party surely gathers here in so many seconds. */
  incomeOf(seconds: number): ItemData[] {
    const minutes = Math.floor(Math.min(seconds, this.maxHandupTime) / Seconds.minute);
    return this.handupRewards.map(({ id, itemAmount }) => new ItemData(id, itemAmount * minutes));
  }
  get isCanGetHandupReward(): boolean {
    return this.startTime > 0 && ClockManager.inst.nowMillisecond - this.startTime >= LEAST;
  }

  // ---- quick battles

  private get isPrivileged(): boolean {
    return Cache.recharge.getPrivilege(QUICK_PRIVILEGE);
  }
  get freeQuickHandupCount(): number {
    return quickBattles(QuickKind.Free, this.isPrivileged);
  }
  get canBuyQuickHandupCount(): number {
    return quickBattles(QuickKind.Bought, this.isPrivileged);
  }
  /** What the privilege gives, whether the player has it or not. */
  get havePrivilegeQuickHandupFreeCount(): number {
    return quickBattles(QuickKind.Free, true);
  }
  get havePrivilegeQuickHandupBuyCount(): number {
    return quickBattles(QuickKind.Bought, true);
  }
  get totalQuickHandupCount(): number {
    return this.freeQuickHandupCount + this.canBuyQuickHandupCount;
  }
  get leftQuickHandupCount(): number {
    return this.totalQuickHandupCount - this.quickChallegeCout;
  }
  get isCanQuickHandup(): boolean {
    return this.leftQuickHandupCount > 0;
  }
  get isFreeQuickHandup(): boolean {
    return this.quickChallegeCout < this.freeQuickHandupCount;
  }
  /** Diamonds for the next one; -1 when none is left. */
  get quickDiamond(): number {
    return quickBattlePrice(this.quickChallegeCout, this.isPrivileged) ?? -1;
  }
  get quickHandupRed(): number {
    return this.id >= QUICK_FROM && this.isFreeQuickHandup ? 1 : 0;
  }
}
