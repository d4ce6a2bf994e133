/*
 * Draws one row of the reward list and acts on its buttons. setData takes type 1 for a mission and
 * anything else for a gift. Both branches set every part they share, so nothing remains from a
 * target of the other kind that the cell showed before. The button handlers call getData at the
 * moment of the tap and so act on the row shown then.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { MissionRow } from '#core/tables/t_mission';
import type { SevenDayTargetRow } from '#core/tables/t_seven_day_target';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MissionUtil } from '#rules/missions/MissionUtil';
import type { SevenDayTagetAwardCell as Fields } from '#ui/fields/SevenDayTarget';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { goToWhere, leadsSomewhere } from '#widgets/goToWhere';
import type { Target } from '../SevenDayTargetCache';

/** One mission of a day, or one of its gifts. */
export class SevenDayTagetAwardCell extends ListRenderer<Target, Fields> {
  override initOptUI(): void {
    const { btn_toGet, btn_get, btn_buy } = this.view;
    btn_toGet.onClick(this, () => goToWhere(this.getData()!.data.id));
    btn_get.onClick(this, () => GameProxy.mission.commitMission(this.getData()!.data.id));
    btn_buy.onClick(this, this.buy);
  }
  override setData(target: Target): void {
    super.setData(target);
    if (target.type === 1) this.showMission(target.data);
    else this.showGift(target.data);
  }

  /**
   * A claimed mission shows finishImg and a completed one btn_get. One still in progress shows
   * btn_toGet, but only if leadsSomewhere agrees for its id.
   */
  private showMission({ id, text, rewards }: MissionRow): void {
    const { view } = this;
    const isClaimed = MissionUtil.hasCommited(id);
    // Claimed missions are ruled out here, so btn_get and finishImg can't appear together.
    const isDone = !isClaimed && MissionUtil.hasCompleted(id);
    view.txt_rewardesc.text = text;
    view.txt_times.text = `${MissionUtil.getShownCount(id)}/${MissionUtil.getTargetCompleteCount(id)}`;
    view.list.data = RewardUtil.parseConsumeToItemDatas(rewards);
    view.btn_toGet.visible = !isClaimed && !isDone && leadsSomewhere(id);
    view.btn_get.visible = isDone;
    view.finishImg.visible = isClaimed;
    this.showPrice(false);
  }
  private showGift(gift: SevenDayTargetRow): void {
    const { view } = this;
    // Read from the cache at each draw, so a redraw after the purchase replaces the price and
    // btn_buy with finishImg.
    const isBought = Cache.sevenTarget.isGetTarget(gift.id);
    const icon = new ItemData(gift.currency).getIconRes();
    view.txt_rewardesc.text = gift.desc;
    view.txt_times.text = '';
    view.list.data = RewardUtil.parseConsumeToItemDatas(gift.rewards);
    view.btn_toGet.visible = false;
    view.btn_get.visible = false;
    view.finishImg.visible = isBought;
    view.txt_privilegeGiftPrice.text = String(gift.fullPrice);
    view.btn_buy.title = String(gift.price);
    view.btn_buy.icon = icon;
    view.moneyIcon.url = icon;
    this.showPrice(!isBought);
  }
  /**
   * The parts of the price appear and vanish together: they are hidden for a mission and for a
   * gift already bought.
   */
  private showPrice(visible: boolean): void {
    const { btn_buy, txt_yuanjia, moneyIcon, txt_privilegeGiftPrice, png_yunajigang } = this.view;
    for (const part of [btn_buy, txt_yuanjia, moneyIcon, txt_privilegeGiftPrice, png_yunajigang])
      part.visible = visible;
  }

  private buy(): void {
    // The cast relies on showPrice, which hides btn_buy for missions, so that a tap on it comes
    // from a gift.
    const { conditionList, price, id } = this.getData()!.data as SevenDayTargetRow;
    // Only the first condition is read. An empty list, or a condition without vip, asks for level
    // 0. If vip is 3, level 2 is turned away and level 3 goes on to the price.
    const vip = conditionList[0]?.vip ?? 0;
    // The level is checked before the diamonds, so a player who lacks both hears of the level
    // alone. The request is sent only when both suffice.
    if (Cache.role.vipLevel < vip) notices.roll(Lang.get('请先提升到VIP') + vip);
    else if (!MoneyUtil.checkDiamondEnough(price, false)) notices.roll(Lang.get('钻石不足'));
    else GameProxy.sevenDayTarget.getSevenTarget(Cache.sevenTarget.getActiveID(), id);
  }
}
