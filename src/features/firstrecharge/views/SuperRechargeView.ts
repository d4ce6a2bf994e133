/*
 * A window for rewards by the total amount ever paid, with a list of tiers and, for the selected
 * one, its hero, banner and rewards by day. Choosing a tier runs showTier, which sets what belongs
 * to the tier and then calls refresh for what depends on payments and claims. Events from the
 * server and a change of date call refresh alone. The main button claims, gives a notice or leads
 * to the payment page, by the same cache checks that chose its title.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { FirstRechargeRow } from '#core/tables/t_first_recharge';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { RewardUtil } from '#rules/items/RewardUtil';
import { YUAN } from '#rules/recharge/PayType';
import type { SuperRechargeView as Fields, SuperRechargeDayRewardItem as ItemFields } from '#ui/fields/FirstRecharge';
import { redDots } from '#ui/hooks/redDots';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ViewFromData } from '#ui/views/ViewFromData';
import { RedTip } from '#widgets/reddots/RedTip';
import { toRecharge } from '#widgets/toRecharge';

/**
 * By the amount of a tier. A tier with an amount that isn't listed here gets no red dot.
 */
const DOTS: Record<number, RedTip> = {
  1: RedTip.SuperFirstReCharge06,
  30: RedTip.SuperFirstReCharge30,
  100: RedTip.SuperFirstReCharge100,
  200: RedTip.SuperFirstReCharge200,
};
/** The switch in the player's settings that stores that the window was opened. */
const SEEN = 6;
const RING = 'UI_yuanquan_01';
const GLOW = 'UI_czal';
/** From this checkpoint on the game mentions payments. */
const INTRODUCED_AT = 6;

export class TypeBtnItem extends ListRenderer<FirstRechargeRow> {
  override setData(row: FirstRechargeRow): void {
    super.setData(row);
    // The lowest tier has a title of its own in place of its amount.
    this.title = row.amount === 1 ? Lang.get('首充赠礼') : Lang.get('{0}元赠礼', row.amount);
  }
}

export class SuperRechargeDayRewardItem extends ListRenderer<FirstRechargeRow, ItemFields> {
  override setData(row: FirstRechargeRow): void {
    super.setData(row);
    const { firstRecharge } = Cache;
    // Two conditions: the total must be reached, and the row's day must have come. The day the
    // tier was reached counts as 1, so a row for day 2 still shows its day number then, and can be
    // claimed from the next day on.
    const isDue = firstRecharge.isReached(row) && firstRecharge.getRechargeFromDay(row.amount) >= row.day;
    const state = firstRecharge.isGetReward(row.id) ? '已领取' : '可领取';
    this.view.txt_dayReward.text = isDue ? Lang.get(state) : Lang.get('第{0}天奖励', row.day);
    this.view.list_dayReward.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
}

/** Rewards for the total amount ever paid; each tier gives rewards on three days. */
export class SuperRechargeView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.FirstRecharge, 'SuperRechargeView', ModuleType.superFirstRecharge);
  }
  private get tier(): FirstRechargeRow | null {
    // Null while nothing is selected; the methods that use it stop in that case.
    return this.view.list_type.selectedData as FirstRechargeRow | null;
  }
  override initOptUI(): void {
    this.loadBg('SuperBg.png');
    this.loadBg('SuperBg2.png', 'loader_bg2');
    const { view } = this;
    const tiers = Cache.firstRecharge.superTiers;
    // The data must be set before the loop, which needs the cells to attach the dots to.
    view.list_type.data = tiers;
    tiers.forEach(({ amount }, i) => {
      if (DOTS[amount]) redDots.attach(DOTS[amount], view.list_type.getChildAt(i)!);
    });
    view.list_type.on('clickItem', this, this.showTier);
    view.clickHero.on('click', this, this.toHero);
    view.btn_toGift.onClick(this, this.leave);
    view.btn_superGorecharge.onClick(this, this.act);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.FirstRechargeInfo, this, this.refresh);
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.refresh);
    this.addAutoNetEvent(NetEventName.RechargeInfo, this, this.refresh);
    this.addAutoNetEvent(NetEventName.firstRechargeReward, this, this.refresh);
  }
  override updateAll(): void {
    // After a look at the hero the same tier stays selected, so refreshing is enough. Otherwise
    // the window starts with the first tier.
    const isBack = Cache.firstRecharge.superFirstToHero && this.tier;
    // Cleared at once, so that the flag holds for a single return.
    Cache.firstRecharge.superFirstToHero = false;
    if (isBack) this.refresh();
    else this.view.list_type.selectedIndex = 0;
  }
  override onHide(): void {
    super.onHide();
    Cache.setting.setIsDone(SEEN, true);
  }
  private showTier(): void {
    const { view, tier } = this;
    if (!tier) return;
    const hero = HeroConfig.getById(tier.heroId);
    // A tier whose heroId has no hero shows neither the model nor its stand.
    view.heroModel.visible = view.png_herotai.visible = !!hero;
    view.heroModel.heroId = tier.heroId;
    this.loadBg(`sBanner${tier.amount}.png`, 'loader_banner');
    view.list_reward.data = Cache.firstRecharge.superRows(tier.amount);
    this.refresh();
  }
  private refresh(): void {
    const { view, tier } = this;
    // The check also raises the event that removes the home icon. Nothing after it is drawn, as
    // the window is closing.
    if (Cache.firstRecharge.isAllGetSuperRecharge()) {
      this.close();
      return;
    }
    // The total is shown even if no tier is selected, so it comes before the check below.
    view.txt_alreadyRecharge.text = Lang.get(
      '已累充：{0}元',
      (Cache.recharge.sRechargeInfo?.totalRecharge ?? 0) / YUAN,
    );
    if (!tier) return;
    // The rows are the same, but their cells read from the cache whether a reward is due or
    // claimed.
    view.list_reward.redraw();
    const isReached = Cache.firstRecharge.isReached(tier);
    const waits = Cache.firstRecharge.getCanGetRewardNum(tier.amount) > 0;
    // An unreached tier asks for payment. A reached one says "claim" while a reward waits, and
    // "claimed" when none does, even if a later day still brings one.
    view.btn_superGorecharge.title = Lang.get(isReached ? (waits ? '领取' : '已领取') : '前往充值');
    // Both effects go first, because the one that fits now may differ from the one shown before.
    this.ui3dEffect.removeEffect3d(RING);
    this.ui3dEffect.removeEffect3d(GLOW);
    const isIntroduced = !isReached && tier.amount === 1 && Cache.handup.id === INTRODUCED_AT;
    // No effect for a reached tier with nothing to claim. The ring replaces the glow only for the
    // unreached lowest tier at the checkpoint named above.
    if (!isReached || waits) this.ui3dEffect.addEffect3d(isIntroduced ? RING : GLOW, view.btn_superGorecharge);
  }
  private act(): void {
    const { tier } = this;
    if (!tier) return;
    this.ui3dEffect.removeEffect3d(RING);
    // Each press claims one row, the first that is due. A player who comes back on day 3 with
    // nothing claimed has three rows waiting and presses three times.
    const [row] = Cache.firstRecharge.claimable(tier.amount);
    if (row) GameProxy.firstRecharge.getFirstRechargeReward(row.id);
    else if (Cache.firstRecharge.isReached(tier)) notices.roll(Lang.get('当前没有可领取的奖励'));
    else this.leave();
  }
  private leave(): void {
    toRecharge();
    this.close();
  }
  private toHero(): void {
    const hero = this.tier && HeroConfig.getById(this.tier.heroId);
    if (!hero) return;
    this.close();
    // Tells updateAll to keep the tier when the player returns to this window.
    Cache.firstRecharge.superFirstToHero = true;
    ViewManager.showView(ModuleType.HeroIllustration, null, new ViewFromData(hero, ModuleType.superFirstRecharge));
  }
}
