/*
 * Shows the level rewards of one growth fund at a time and handles its purchase and claims. The
 * fund number, 1 or 2, ties the parts together: the view derives it from the rewards already
 * claimed, filters the rows by their group, and uses it to look up whether the fund is bought.
 * Purchases and claims change nothing here directly; the pushed fund info redraws the list.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { TargetRewardRow } from '#core/tables/t_target_reward';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { PayType, YUAN } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { fundOnSale } from '#rules/welfare/growthFund';
import type { GrowthFundView as Fields, GrowthFundItem as ItemFields } from '#ui/fields/Welfare';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { FUND_LOOKED_AT } from '../WelfareCache';

const GLOW = 'UI_chongzhi_01';
/**
 * Falls back to 0 when no growth fund activity is configured.
 */
const activityId = (): number => ActiveTemplateConfig.getCfgByType(ActivityType.GrowthFund)[0]?.activeId ?? 0;
/**
 * Each fund has its own flag. While no fund info has arrived, both count as not bought.
 */
const isBought = (fund: number): boolean =>
  !!(fund === 2 ? Cache.welfare.sGrowthFund?.hasBrought2 : Cache.welfare.sGrowthFund?.hasBrought);

/**
 * The claim button reflects the level alone; whether the fund was bought is checked only at the
 * press, so a player without the fund still sees which rewards are within reach.
 */
export class GrowthFundItem extends ListRenderer<TargetRewardRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_claim.onClick(this, this.onGetFund);
  }
  override setData(row: TargetRewardRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    const isClaimed = Cache.welfare.isGetGrowFundReward(row.id);
    const isReached = Cache.role.level >= row.level;
    view.btn_claim.visible = !isClaimed;
    view.img_claimedMark.visible = isClaimed;
    view.btn_claim.title = Lang.get(isReached ? '领取' : '未达成');
    view.btn_claim.enabled = isReached;
    view.txt_roleLevelNeeded.text = Lang.get('角色达到{0}级', row.level);
    // Both rewards are joined with '&' so that one parse yields them in order. A slot with no item
    // gets an empty icon and count, which clears what a reused cell showed before.
    const [first, second] = RewardUtil.parseConsumeToItemDatas(`${row.reward}&${row.reward2}`);
    view.loader_firstRewardIcon.url = first?.getIconRes() ?? '';
    view.txt_firstRewardCount.text = first ? `×${first.itemAmount}` : '';
    view.loader_secondRewardIcon.url = second?.getIconRes() ?? '';
    view.txt_secondRewardCount.text = second ? `×${second.itemAmount}` : '';
  }
  /**
   * The missing info is tested first: isBought is also false without it, and the player would be
   * told to buy a fund outside the activity. The level needs no test, since the button is disabled
   * below it.
   */
  private onGetFund(): void {
    const { id, group } = this.getData()!;
    if (!Cache.welfare.sGrowthFund) notices.roll(Lang.get('不在活动时间'));
    else if (!isBought(group)) notices.roll(Lang.get('购买基金后才可领取哦'));
    else GameProxy.welfare.getGrowthFundReward(activityId(), id);
  }
}

/** A fund: paid once, claimed level by level. */
export class GrowthFundView extends BaseTabView<Fields> {
  /**
   * Derived anew at each read from the claimed rewards, so the page can move on to the other fund
   * after a push without storing which one is shown.
   */
  private get fund(): 1 | 2 {
    return fundOnSale(Cache.welfare.sGrowthFund?.hasGot ?? []);
  }
  override initOptUI(): void {
    this.loadBg('growthBanner.jpg', 'loader_growthBanner');
    this.view.list_fundTargets.animateType = ListAnimation.FlyUp;
    this.view.btn_buyFund.onClick(this, this.onBuyFund);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.GrowthFundUpadtaInfo, this, this.updatelist);
  }
  override updateAll(): void {
    // The look is recorded before the early return, so opening the page counts even while there is
    // no fund info.
    if (!Cache.setting.getRedPointDone(FUND_LOOKED_AT)) Cache.setting.setRedPointDone(FUND_LOOKED_AT, true);
    if (!Cache.welfare.sGrowthFund) return;
    // The request doesn't hold up the page: the list is drawn at once from what the cache already
    // has.
    GameProxy.limitActivitie.getActiveTemplateData(activityId());
    this.updatelist();
    this.view.list_fundTargets.doAnimateShow();
  }
  private updatelist(): void {
    const { btn_buyFund, list_fundTargets } = this.view;
    const { fund } = this;
    // Entry 1 is also the one onBuyFund charges, so the button's price and the payment agree for
    // either fund; the two places must change together.
    const price = RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.grouthFund, 1)?.price ?? 0;
    list_fundTargets.data = Cache.welfare.growthFundData.filter(({ group }) => group === fund);
    btn_buyFund.title = isBought(fund) ? Lang.get('已购买') : Lang.get('￥{0}购买', price / YUAN);
    btn_buyFund.enabled = !isBought(fund);
    // The glow invites a purchase, so it is taken off as soon as the shown fund is bought and put
    // back if a fund not yet bought takes its place.
    if (isBought(fund)) this.ui3dEffect.removeEffect3d(GLOW);
    else this.ui3dEffect.addEffect3d(GLOW, btn_buyFund);
  }
  private onBuyFund(): void {
    GameProxy.recharge.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.grouthFund, 1), {
      payType: PayType.GrowthFund,
      payParams: { activeId: activityId() },
    });
  }
}
