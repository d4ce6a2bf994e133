/*
 * Turns the activity records from the server into answers for the screen: which tabs are there,
 * what state a reward is in and whether a red dot is due. The state methods compare what was
 * claimed with what was reached, and the dots ask those methods about each row. Records are
 * missing until the server sends them, and the state methods then count nothing as claimed or
 * reached. The dots answer 0 or 1, and nearly all of them also require that the screen is
 * unlocked.
 */
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { ModuleType } from '#core/screens/ModuleType';
import { activeGiftTable } from '#core/tables/t_active_gift';
import { type ActiveTemplateTargetRow, activeTemplateTargetTable } from '#core/tables/t_active_template_target';
import { blackGoldCardRewardTable } from '#core/tables/t_black_gold_card_reward';
import { growUpGiftRewardTable } from '#core/tables/t_grow_up_gift_reward';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { ClockManager } from '#core/time/ClockManager';
import { ArrayUtil } from '#core/values/ArrayUtil';
import type { SPlayerTargetActiveInfos } from '#protocol/daily';
import type { SFireProtection, SHerosGatherAward, SLimitedTimeRedemption } from '#protocol/festival';
import type { SUpLevelGift } from '#protocol/fund';
import type { SLimitedTimeDiscountGift } from '#protocol/giftpack';
import type { SDianShiCoinActive } from '#protocol/target';
import type { SAccumRechargeInfo, SActiveDayRecharge, SContinousTopUpRebateInfo } from '#protocol/topup';
import type { SBlackGoldCardData } from '#protocol/vip';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { StageState, stageOf } from '#rules/activities/stages';
import { type PaymentTier, paymentTiers, targetNeed } from '#rules/activities/tiers';
import { MissionType } from '#rules/missions/MissionType';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { TabsCache } from '#rules/TabsCache';

/** From this day of the server on, the funds are shown on this screen. */
const FUND_DAY = 8;

/**
 * Its Claimable is a different value from the one in StageState, which is why waits is told which
 * number to look for.
 */
export enum GiftState {
  SoldOut,
  TooEarly,
  Claimable,
  Claimed,
}
const isOpen = (type: number): boolean => ActiveTemplateUtil.isOpenActiveTemplate(type);
const isUnlocked = (): boolean => OpenConfig.isOpen('LimitActivitie', false);

/** The player's state in each activity, as the server last sent it; each push replaces all of it. */
export class LimitActiveCache extends TabsCache {
  readonly moduleType = ModuleType.LimitActivitie;
  levelInfo?: SUpLevelGift;
  timeRedemption?: SLimitedTimeRedemption;
  fireProtectInfo?: SFireProtection;
  DianShiCoinInfo?: SDianShiCoinActive;
  accumRechargeInfo?: SAccumRechargeInfo;
  seriesRechargeInfo?: SContinousTopUpRebateInfo;
  dailyRechargeInfo?: SActiveDayRecharge;
  targetActiveInfo?: SPlayerTargetActiveInfos;
  sLimitedTimeDiscountGift?: SLimitedTimeDiscountGift;
  sHeroGatherInfo?: SHerosGatherAward;
  blackWeekCardInfo?: SBlackGoldCardData;

  // ---- which tabs are there

  get isDailyRechargeOpen(): boolean {
    // Needs both the record and an open activity; either one alone shows no tab.
    return !!this.dailyRechargeInfo && isOpen(ActivityType.DailyRecharge);
  }
  get isTargetOpen(): boolean {
    return !!this.targetActiveInfo && isOpen(ActivityType.Target);
  }
  get isSkinShopOpen(): boolean {
    return !ArrayUtil.isEmpty(Cache.skinShop.skinShopInfo?.skinInfo);
  }
  get isSupfundOpen(): boolean {
    // The day itself counts: the funds are missing on day 7 and there on day 8.
    return ClockManager.inst.serverOpenDateNum >= FUND_DAY;
  }
  get isGrowUpOpen(): boolean {
    const gift = Cache.recharge.sGrowUpGift;
    // A buyer keeps the tab after the activity has closed, until there are as many claims as
    // reward rows: with 10 rows it stays at 9 claims, and at 10 the activity alone decides again.
    const isGiving = !!gift?.isBuy && gift.get.length < growUpGiftRewardTable.all().length;
    return isGiving || isOpen(ActivityType.GrowUpGift);
  }
  /** Whether the week card is shown: after the purchase it stays until the last day was claimed. */
  get isOpennBlackWeekCard(): boolean {
    if (!this.blackWeekCardInfo) return false;
    if (!this.blackWeekCardInfo.isbuy) return isOpen(ActivityType.BlackWeekCard);
    // The method gives 0 or 1, so this looks for a day that isn't claimed yet. Whether the
    // activity still runs no longer matters here.
    return blackGoldCardRewardTable.all().some(({ day }) => !this.isGetBlackWeekCard(day));
  }

  // ---- levels and stages

  getLevelStates(row: ActiveTemplateTargetRow): GiftState {
    // The level needed is also the key in gotReward and UpLevelGiftGotNum, not the index of the
    // row.
    const level = targetNeed(row);
    // The order matters. A claimed gift stays claimed when the stock runs out, and a gift that is
    // gone says so even to a player below its level: with none left, a player of level 30 gets
    // SoldOut for level 40, not TooEarly.
    if (this.levelInfo?.gotReward.includes(level)) return GiftState.Claimed;
    if (this.levelGiftsLeft(row) <= 0) return GiftState.SoldOut;
    return Cache.role.level >= level ? GiftState.Claimable : GiftState.TooEarly;
  }
  /** How many of a gift are left on the server. */
  levelGiftsLeft(row: ActiveTemplateTargetRow): number {
    // With a stock of 100 and 37 taken, 63 are left. Without a record or an entry for the level,
    // the full stock counts.
    return row.stock - (this.levelInfo?.UpLevelGiftGotNum[targetNeed(row)] ?? 0);
  }
  getDianShiStates(row: ActiveTemplateTargetRow): StageState {
    const { num = 0, gotReward = [] } = this.DianShiCoinInfo ?? {};
    // Claims are looked up by the index of the row here, while the progress is measured against
    // its need.
    return stageOf(gotReward.includes(row.index), num >= targetNeed(row));
  }

  // ---- payments

  totalState({ index, need }: PaymentTier): StageState {
    const { rechaege = 0, rewardGot = {} } = this.accumRechargeInfo ?? {};
    return stageOf(!!rewardGot[index], rechaege >= need);
  }
  dailyState({ index, need }: PaymentTier): StageState {
    const { rechargeValue = 0, rewardGot = {} } = this.dailyRechargeInfo ?? {};
    return stageOf(!!rewardGot[index], rechargeValue >= need);
  }
  seriesState({ index, need }: PaymentTier): StageState {
    // Progress is kept for each tier by its index, unlike the single sums of the two methods
    // above; a tier without an entry counts as 0.
    const { getFlag = [], indexMap = {} } = this.seriesRechargeInfo ?? {};
    return stageOf(getFlag.includes(index), (indexMap[index] ?? 0) >= need);
  }

  // ---- target of the week, heroes, card

  get targetMissions(): readonly MissionRow[] {
    // Without a record this looks for the missions whose extend is 0.
    return missionTable.where({ type: MissionType.Target, extend: this.targetActiveInfo?.activeType ?? 0 });
  }
  heroState({ id, heroesNeeded }: { id: number; heroesNeeded: number }): StageState {
    const { gift_Infos = {}, heroNumber = 0 } = this.sHeroGatherInfo ?? {};
    return stageOf(!!gift_Infos[id], heroNumber >= heroesNeeded);
  }
  private dayOfCard(day: number) {
    // Before the purchase every day is undefined, so it counts as neither claimed nor claimable.
    return this.blackWeekCardInfo?.isbuy ? this.blackWeekCardInfo.daysReward[day] : undefined;
  }
  isGetBlackWeekCard(day: number): number {
    // A day is claimed when first is 1 and claimable when it is 2. Any other value, or a day
    // without an entry, gives 0 here and in the next method.
    return Number(this.dayOfCard(day)?.first === 1);
  }
  isCanGetBlackWeekCard(day: number): number {
    return Number(this.dayOfCard(day)?.first === 2);
  }
  getBlackWeekCardTime(day: number): number {
    return this.dayOfCard(day)?.second ?? 0;
  }

  // ---- red dots

  private waits<Row>(type: number, rows: readonly Row[], state: (row: Row) => number, claimable: number): number {
    // The state methods are handed over as bare references, so call gives them their this back;
    // without it they couldn't reach the records. An empty list of rows gives 0, and no row is
    // asked while the screen is locked or the activity closed.
    return Number(isUnlocked() && isOpen(type) && rows.some((row) => state.call(this, row) === claimable));
  }
  private tiersWait(type: number, state: (tier: PaymentTier) => StageState): number {
    // The tiers come from the first config entry of the type; further entries aren't looked at.
    return this.waits(type, paymentTiers(ActiveTemplateConfig.getCfgByType(type)[0]), state, StageState.Claimable);
  }
  isLimitLevelHaveRed(): number {
    // The record names the activity whose rows count, so the dot follows the one the server has
    // sent.
    const rows = activeTemplateTargetTable.where({ activeId: this.levelInfo?.activeId ?? 0 });
    return this.waits(ActivityType.LevelGifts, rows, this.getLevelStates, GiftState.Claimable);
  }
  isLimitMidasTouchRed(): number {
    const rows = activeTemplateTargetTable.where({ activeId: this.DianShiCoinInfo?.activeId ?? 0 });
    return this.waits(ActivityType.MidasTouch, rows, this.getDianShiStates, StageState.Claimable);
  }
  /** While the record counts nothing yet, the payments of today decide. */
  isLimitTotalRechargeRed(): number {
    // The || passes over a recorded 0 as well as a missing value: with 0 on record and 600 paid
    // today, a tier that needs 500 counts as reached.
    const paid = this.accumRechargeInfo?.rechaege || Cache.recharge.sRechargeInfo?.todayRecharge || 0;
    // Takes the place of totalState, which looks at the recorded sum alone and would miss the
    // payments of today.
    const state = ({ index, need }: PaymentTier) => stageOf(!!this.accumRechargeInfo?.rewardGot[index], paid >= need);
    // Without a record there is no dot, whatever was paid today, since nothing tells which tiers
    // were claimed.
    return this.accumRechargeInfo ? this.tiersWait(ActivityType.TotalRecharge, state) : 0;
  }
  isLimitSeriesRechargeGiftRed(): number {
    return this.tiersWait(ActivityType.RechargeDays, this.seriesState);
  }
  isLimitDailyRechargeRed(): number {
    return this.tiersWait(ActivityType.DailyRecharge, this.dailyState);
  }
  /** The missions alone decide: they are there before their activity is told, and after it. */
  isLimitTargetRed(): number {
    const waits = this.targetMissions.some(({ id }) => MissionUtil.stateOf(id) === StageState.Claimable);
    return Number(isUnlocked() && waits);
  }
  isLimitHeroGatherRed(): number {
    // The rows are filed under the type of the activity itself, not under an id from the record.
    const rows = activeGiftTable.where({ activeId: ActivityType.HeroGathering });
    return this.waits(ActivityType.HeroGathering, rows, this.heroState, StageState.Claimable);
  }
  isLimitSpiritGodTempleRed(): number {
    return Number(isUnlocked() && isOpen(ActivityType.Valhalla) && Cache.spiritGodTemple.fightsLeft > 0);
  }
  isRedBlackWeekCard(): number {
    // Doesn't ask whether the activity is open, because a bought card outlasts it. Before the
    // purchase no day is claimable, so the answer is 0.
    return Number(blackGoldCardRewardTable.all().some(({ day }) => this.isCanGetBlackWeekCard(day)));
  }
}
