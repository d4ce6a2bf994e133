/*
 * Shows the growth gift: its price, what the purchase gives at once, and a list of goals with
 * their rewards. updateAll fills the page and stores that it has been seen, while refresh redraws
 * what a purchase or a claim changes. Both the page and its items read the purchase from
 * Cache.recharge.sGrowUpGift, and purchases and claims are sent through GameProxy.recharge.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { growUpGiftTable } from '#core/tables/t_grow_up_gift';
import { type GrowUpGiftRewardRow, growUpGiftRewardTable } from '#core/tables/t_grow_up_gift_reward';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { CopyType } from '#rules/copies/CopyType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { readConditions } from '#rules/missions/conditions';
import { MissionUtil } from '#rules/missions/MissionUtil';
import type {
  NewServerExclusiveGrowUpView as Fields,
  NewServerExclusiveGrowUpItem as ItemFields,
} from '#ui/fields/NewServerExclusive';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { showTimeLeft } from '#widgets/cells/timers';
import { GIFT_SEEN } from './isGrowUpGiftRewardRed';

const activityId = (): number => ActiveTemplateConfig.getIdBy(ActivityType.GrowUpGift);

export class NewServerExclusiveGrowUpItem extends ListRenderer<GrowUpGiftRewardRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => {
      // Gift info that hasn't arrived counts as not bought, so no claim is sent then.
      if (!Cache.recharge.sGrowUpGift?.isBuy) notices.roll(Lang.get('暂未购买礼包'));
      else GameProxy.recharge.getGrowUpGiftReward(activityId(), this.getData()!.id);
    });
    this.view.btn_cancel.onClick(this, () => {
      // Someone already in the trial tower stays there; the window isn't opened over the running
      // fight.
      if (!ModuleUtil.isModuleOpen(ModuleType.TrialTower) || Cache.copy.isInCopyByType(CopyType.TrialTower, true))
        return;
      ViewManager.showView(ModuleType.TrialTower);
    });
  }
  override setData(row: GrowUpGiftRewardRow): void {
    super.setData(row);
    const { view } = this;
    // Only the first condition of a goal counts, as in isGrowUpGiftRewardRed, so that the item and
    // the red dot agree.
    const [condition] = readConditions(row.goal);
    const count = MissionUtil.getCurCompleteCount(0, condition);
    const goal = MissionUtil.getTargetCompleteCount(0, condition);
    const isMet = count >= goal;
    view.txt_title.text = row.title;
    view.baseItem.itemData = RewardUtil.parseConsumeToItemDatas(row.reward)[0]!;
    // With 3 of 5 reached this gives (3/5) with the 3 in red; from 5 on the number keeps its
    // normal colour.
    view.txt_progress.text = `(${isMet ? count : HtmlUtil.color(String(count), Color.Red)}/${goal})`;
    const isClaimed = Cache.recharge.isGetGrowUpGiftReward(row.id);
    // A claimed reward comes first, since its goal is still met. The purchase isn't looked at
    // here: a met goal shows as claimable before buying, and the press then gives the notice from
    // initOptUI.
    view.c_get.selectedPage = isClaimed ? 'claimed' : isMet ? 'claimable' : 'locked';
  }
}

/** A fund that is bought once and pays rewards for reached goals. */
export class NewServerExclusiveGrowUpView extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.loadBg('topImg_growUp.png', 'topImg', PackNameEnum.NewServerExclusive);
    this.view.btn_growGift.onClick(this, () => {
      const [gift] = growUpGiftTable.where({ type: ActivityType.GrowUpGift });
      if (gift) GameProxy.recharge.buyGrowUpGift(gift.id, activityId(), gift.rechargeId);
    });
  }
  override addListenerOnShow(): void {
    // An update calls refresh and not updateAll, so the list keeps its data and is merely redrawn.
    this.addAutoLocalEvent(LocalEventName.GrowUpGiftUpdate, this, this.refresh);
  }
  override updateAll(): void {
    const { view } = this;
    if (!Cache.recharge.sGrowUpGift) {
      notices.roll(Lang.get('未查询到该活动信息！'));
      return;
    }
    const isRunning = !!Cache.activeTemplate.getActivityInfoByType(ActivityType.GrowUpGift);
    // The page can also be open after the activity's end, because buyers may still claim their
    // rewards then.
    view.c_isOuttime.selectedPage = isRunning ? 'no' : 'yes';
    showTimeLeft(view.timerText, ActivityType.GrowUpGift);
    Cache.recharge.customDatas = [];
    view.itemList.data = growUpGiftRewardTable.all();
    // Until this mark is set, isGrowUpGiftRewardRed returns 1 even if nothing can be claimed. The
    // check before it avoids storing the mark again on later updates.
    if (!Cache.setting.getRedPointDone(GIFT_SEEN)) Cache.setting.setRedPointDone(GIFT_SEEN, true);
    this.refresh();
  }
  private refresh(): void {
    const isBought = !!Cache.recharge.sGrowUpGift?.isBuy;
    const [gift] = growUpGiftTable.where({ type: ActivityType.GrowUpGift });
    const price = gift?.price ?? 0;
    // The first item of the gift's rewards is named in the title; without one the title is left as
    // it is.
    const [atOnce] = RewardUtil.parseConsumeToItemDatas(gift?.rewards);
    if (atOnce) this.view.txt_title.text = Lang.get('立得{0}{1}，达标逐项领取', atOnce.itemAmount, atOnce.name);
    // The rows themselves don't change with a purchase or claim, but setData reads the cache, so
    // the items have to be drawn anew.
    this.view.itemList.redraw();
    this.view.btn_growGift.visible = !isBought;
    this.view.btn_growGift.title = isBought ? Lang.get('已购买') : Lang.get('￥{0}', price);
  }
  override onHide(): void {
    // updateAll starts the countdown, so it is stopped here to keep it from running on behind a
    // hidden page.
    this.view.timerText.stop();
    super.onHide();
  }
}
