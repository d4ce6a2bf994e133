/*
 * Turns server records and table rows into lists of steps, each with a title, progress, state,
 * rewards and a claim, for pages built on StepsPage. RecordPage adds the rule that a page belongs
 * to the run named in its record, and PaymentPage adds tiers read from the activity's config. The
 * concrete pages supply the record's activeId, the events, the banner and the steps. States and
 * counts come from Cache.limitActicitie, and a claim only sends a request. The small cell classes
 * at the top just change settings of StepRow.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { activeGiftTable } from '#core/tables/t_active_gift';
import { activeTemplateTargetTable } from '#core/tables/t_active_template_target';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { StageState } from '#rules/activities/stages';
import { type PaymentTier, paymentTiers, TARGET_KINDS, targetNeed } from '#rules/activities/tiers';
import { writeRewards } from '#rules/items/rewardText';
import { YUAN } from '#rules/recharge/PayType';
import type { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import { showRunLeft } from '#widgets/cells/timers';
import { missionStep, type Step, StepRow, StepsPage } from '#widgets/steps/StepsPage';
import { toRecharge } from '#widgets/toRecharge';

export class LimitTotalRechargeCell extends StepRow {
  protected override readonly brackets = ['（', '）'] as const;
}
export class LimitDailyRechargeCell extends LimitTotalRechargeCell {
  protected override readonly keepsProgress = false;
}
export class LimitMidasTouchCell extends StepRow {
  protected override readonly colored = 'nothing';
}
export class LimitTargetCell extends LimitMidasTouchCell {}
export class HeroGatherItem extends StepRow {
  protected override readonly colored = 'progress';
  protected override readonly keepsProgress = false;
}

/** Pages of an activity about which the server keeps a record for the player. */
abstract class RecordPage extends StepsPage {
  /** Of the run that the record is about; 0 without a record. */
  protected abstract get activeId(): number;
  /** What isn't known about a run that doesn't run. */
  protected readonly unknown: string = '的数据！';

  /**
   * Subclasses give 0 when there is no record, so a positive id is the sign that one has arrived.
   */
  protected isKnown(): boolean {
    return this.activeId > 0;
  }
  /**
   * The base check comes first, so the search for the run and its notice are skipped when that
   * check already fails.
   */
  protected override isReady(): boolean {
    if (!super.isReady()) return false;
    const { activeId } = this;
    const runs = !!Cache.activeTemplate.getActivityInfo(activeId);
    if (!runs) notices.roll(Lang.get('未找到相关活动id:') + activeId + Lang.get(this.unknown));
    return runs;
  }
  /** A type may have several runs; the record says which one counts. */
  protected override showTime(): void {
    showRunLeft(this.view.timerText, Cache.activeTemplate.getActivityInfo(this.activeId));
  }
}

/** Exchanging diamonds for coins during the activity: rewards by steps, and a ranking. */
export class LimitMidasTouchView extends RecordPage {
  protected readonly type = ActivityType.MidasTouch;
  protected readonly events = [NetEventName.DianShiCoinActive];
  protected override readonly missing = '活动暂未开启！';

  override initOptUI(): void {
    super.initOptUI();
    // Returns a handler and reads activeId inside it, so a press uses the record of that moment
    // and not the one present when the buttons were set up.
    const opens = (panel: PanelType.LimitMidasTouchRank | PanelType.LimitMidasTouchReworld) => () =>
      ViewManager.showView(ModuleType.LimitActivitie, panel, this.activeId);
    this.getGObject<GButton>('btn_detail')!.onClick(this, opens(PanelType.LimitMidasTouchRank));
    this.getGObject<GButton>('btn_reworld')!.onClick(this, opens(PanelType.LimitMidasTouchReworld));
  }
  protected get activeId(): number {
    return Cache.limitActicitie.DianShiCoinInfo?.activeId ?? 0;
  }
  protected banner(): string {
    return 'banner_touch.jpg';
  }
  protected steps(): Step[] {
    const { limitActicitie } = Cache;
    return activeTemplateTargetTable.where({ activeId: this.activeId }).map((row) => ({
      title: row.title,
      have: limitActicitie.DianShiCoinInfo?.num ?? 0,
      need: targetNeed(row),
      state: limitActicitie.getDianShiStates(row),
      rewards: row.rewards,
      claim: () => {
        // pressed twice, the second press may come before the list is drawn anew
        if (limitActicitie.getDianShiStates(row) === StageState.Claimed) notices.roll(Lang.get('已领取!'));
        else GameProxy.limitActivitie.getDianShiCoinReward(row.activeId, row.index);
      },
      go: () => ViewManager.showView(ModuleType.MidasTouch),
    }));
  }
}

/** Pages with rewards for payments. */
abstract class PaymentPage extends RecordPage {
  protected tiers(): PaymentTier[] {
    // Takes the first config row of this type. A page whose record names a particular config row
    // overrides this.
    return paymentTiers(ActiveTemplateConfig.getCfgByType(this.type)[0]);
  }
  protected abstract step(
    tier: PaymentTier,
  ): Pick<Step, 'title' | 'have' | 'need' | 'state' | 'claim'> & Pick<Partial<Step>, 'go'>;
  protected steps(): Step[] {
    // The order of the spread matters. toRecharge is only a default, and a go from step() replaces
    // it even when it is undefined, which is how LimitSeriesRechargeGiftView takes the link away.
    return this.tiers()
      .map((tier) => ({ go: toRecharge, ...this.step(tier), rewards: writeRewards(tier.rewards) }))
      .sort((a, b) => a.need - b.need);
  }
}
export class LimitTotalRechargeView extends PaymentPage {
  protected readonly type = ActivityType.TotalRecharge;
  protected readonly events = [NetEventName.AccumRechargeInfo];
  protected override readonly unknown = '的开启关闭时间数据！';

  protected get activeId(): number {
    return Cache.limitActicitie.accumRechargeInfo?.activeId ?? 0;
  }
  protected banner(): string {
    return 'banner_dailyRecharge.jpg';
  }
  protected step(tier: PaymentTier): ReturnType<PaymentPage['step']> {
    // The record must be there: without it this line throws. The id is also kept for the claim,
    // which therefore goes to the run that the step was drawn for.
    const { activeId, rechaege } = Cache.limitActicitie.accumRechargeInfo!;
    return {
      title: Lang.get('累计充值{0}元', tier.need / YUAN),
      have: rechaege / YUAN,
      need: tier.need / YUAN,
      state: Cache.limitActicitie.totalState(tier),
      // The claim names the tier by its index and not by its place in the list, because the steps
      // are sorted by need afterwards.
      claim: () => GameProxy.limitActivitie.getAccumRechargeGift(activeId, tier.index),
    };
  }
}
export class LimitDailyRechargeView extends PaymentPage {
  protected readonly type = ActivityType.DailyRecharge;
  protected readonly events = [NetEventName.DailyRechargeInfo, NetEventName.RechargeInfo];
  protected override readonly missing = '服务器未推送该活动信息！';

  protected get activeId(): number {
    return Cache.limitActicitie.dailyRechargeInfo?.activeId ?? 0;
  }
  protected override tiers(): PaymentTier[] {
    // Looks the config up by the record's run instead of by type alone. A missing row, or a row of
    // another type, gives no tiers and so an empty list.
    const row = ActiveTemplateConfig.getCfgById(this.activeId);
    return row?.type === this.type ? paymentTiers(row) : [];
  }
  override updateAll(): void {
    super.updateAll();
    // Tells two cases apart in the log: the text stands for no record at all, a 0 for a record
    // without a run.
    const id = Cache.limitActicitie.dailyRechargeInfo?.activeId ?? 'info无信息';
    if (!this.activeId) Framework.logError(`新服累充未接收到服务端信息，activeId=${id}`);
  }
  protected override fillList(): void {
    // step() reads the record without a check, so the list is filled only once the record is
    // known; otherwise the player gets a notice.
    if (this.isKnown()) super.fillList();
    else notices.roll(Lang.get(this.missing));
  }
  protected banner(): string {
    return 'banner_totalRecharge.jpg';
  }
  protected step(tier: PaymentTier): ReturnType<PaymentPage['step']> {
    const { activeId, rechargeValue } = Cache.limitActicitie.dailyRechargeInfo!;
    return {
      title: Lang.get('累计充值{0}元', tier.need / YUAN),
      have: rechargeValue / YUAN,
      need: tier.need / YUAN,
      state: Cache.limitActicitie.dailyState(tier),
      claim: () => GameProxy.limitActivitie.getDailyRechargeGift(activeId, tier.index),
    };
  }
}
/** Rewards for the number of days with a payment; the days needn't follow each other. */
export class LimitSeriesRechargeGiftView extends PaymentPage {
  protected readonly type = ActivityType.RechargeDays;
  /**
   * The second event is needed because isWorthIt also looks at Cache.recharge, not only at this
   * activity's record.
   */
  protected readonly events = [NetEventName.seriesRechargeInfo, NetEventName.RechargeInfo];
  protected override readonly unknown = '的开启关闭时间数据！';

  protected get activeId(): number {
    return Cache.limitActicitie.seriesRechargeInfo?.activeId ?? 0;
  }
  protected banner(): string {
    return 'banner_seriesRecharge.jpg';
  }
  /** Whether a payment would count today, and still lead to enough days; one before the run didn't count. */
  private isWorthIt(have: number, need: number): boolean {
    // With have at 0, a payment made today came before the run and wasn't counted, so another one
    // is still worth it.
    if (have && Cache.recharge.sRechargeInfo?.todayRecharge) return false;
    const run = Cache.activeTemplate.getActivityInfo(this.activeId);
    // The 1 is today. With 2 days paid, a need of 5 and 2 days after today, 5 <= 2 + 1 + 2 holds;
    // with 1 day after today the sum is 4 and the gift is out of reach.
    return need <= have + 1 + ActiveTemplateUtil.getDaysAfterToday(run);
  }
  protected step(tier: PaymentTier): ReturnType<PaymentPage['step']> {
    const { activeId, indexMap } = Cache.limitActicitie.seriesRechargeInfo!;
    // Each tier has its own count of days under its index, and a tier without an entry starts at
    // 0.
    const have = indexMap[tier.index] ?? 0;
    return {
      title: Lang.get('累计充值{0}天可领', tier.need),
      have,
      need: tier.need,
      // nobody pays for a gift that he can't reach any more, or twice a day
      go: this.isWorthIt(have, tier.need) ? toRecharge : undefined,
      state: Cache.limitActicitie.seriesState(tier),
      claim: () => GameProxy.limitActivitie.getSeriesRechargeGift(activeId, tier.index),
    };
  }
}

/**
 * The order follows activeType, which counts from 1: type 1 is 'touch', type 2 'explore'. The
 * words are also part of the image names.
 */
const TARGETS = ['touch', 'explore', 'fight', 'arena'];
/** The weekly target: missions of one kind, until Monday. */
export class LimitTargetView extends StepsPage {
  protected readonly type = ActivityType.Target;
  protected readonly events = [LocalEventName.MissionStatusUpdate, NetEventName.TargetActiveInfo];
  protected override readonly missing = '服务器未推送活动信息！';

  override initOptUI(): void {
    super.initOptUI();
    const open = (panel: PanelType): void => ViewManager.showView(ModuleType.LimitActivitie, panel);
    // The ranking opens only once the record is known, while the reward window opens without it.
    this.getGObject<GButton>('btn_detail')!.onClick(this, () => this.isKnown() && open(PanelType.LimitTargetRank));
    this.getGObject<GButton>('btn_reworld')!.onClick(this, () => open(PanelType.LimitTargetReworld));
  }
  override addListenerOnShow(): void {
    super.addListenerOnShow();
    // When the kind of mission changes, the banner and the countdown are set directly. The end is
    // then reckoned from the clock and not taken from the record's closeTime, as showTime does.
    this.addAutoNetEvent(NetEventName.TargetActiveTypeChange, this, () => {
      this.showBanner();
      this.showTimeUntil(ClockManager.inst.nowMillisecond + ClockManager.inst.mondayZeroMillisecond);
    });
  }
  protected isKnown(): boolean {
    return !!Cache.limitActicitie.targetActiveInfo;
  }
  protected banner(): string {
    const kind = Cache.limitActicitie.targetActiveInfo?.activeType ?? 1;
    // Types above TARGET_KINDS start over: TARGET_KINDS + 1 shows 'touch' again. Without a record
    // the type counts as 1.
    return `target_${TARGETS[(kind - 1) % TARGET_KINDS]}.jpg`;
  }
  protected override showTime(): void {
    this.showTimeUntil(Cache.limitActicitie.targetActiveInfo?.closeTime ?? 0);
  }
  private showTimeUntil(end: number): void {
    const { timerText } = this.view;
    // Set before start, so that no tick can come without it. One is added to the rest, so the last
    // tick, with 0 left, still shows 1 and not 0.
    timerText.handler = (left) => {
      timerText.title = DateUtil.formatTime7(left + 1);
    };
    timerText.start(end, '', '', true);
  }
  protected steps(): Step[] {
    // map makes a new array, so the sort doesn't disturb the order of targetMissions in the cache.
    // LimitTargetRankWindow takes the first mission from there.
    return Cache.limitActicitie.targetMissions.map((row) => missionStep(row)).sort((a, b) => a.need - b.need);
  }
}

/** Rewards for the number of five-star heroes drawn during the activity. */
export class LimitHeroGatherView extends StepsPage {
  protected readonly type = ActivityType.HeroGathering;
  protected readonly events = [NetEventName.LimitHeroGatherInfo];
  protected override readonly sinksClaimed = false;
  protected override readonly format = DateUtil.formatTime3;

  /** The page can be drawn without a record from the server: then the count is 0. */
  protected isKnown(): boolean {
    return true;
  }
  protected banner(): string {
    return 'banner_heroGather.jpg';
  }
  protected steps(): Step[] {
    // Two different ids are in play: the gift table is searched by the activity's type, although
    // its column is called activeId, while the claim needs the id of the actual run.
    const activeId = ActiveTemplateUtil.getActiveIdByType(this.type);
    return activeGiftTable.where({ activeId: this.type }).map((row) => ({
      title: Lang.get('累计获得五星英雄{0}个', row.heroesNeeded),
      have: Cache.limitActicitie.sHeroGatherInfo?.heroNumber ?? 0,
      need: row.heroesNeeded,
      isOpenEnded: true,
      state: Cache.limitActicitie.heroState(row),
      rewards: row.rewards,
      claim: () => GameProxy.limitActivitie.getHeroGatherReward(activeId, row.id),
      go: () => ViewManager.showView(ModuleType.EvocationMainView),
    }));
  }
}
