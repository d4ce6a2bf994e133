/*
 * Draws one page with a row for each gift of the current run that belongs to a level. The view
 * takes the rows from activeTemplateTargetTable by the run's activeId, and each cell works out its
 * own level, stock and claim state from Cache.limitActicitie. A press on a cell either rolls a
 * notice or sends a claim to the server. The page isn't changed by the press itself: the
 * UpLevelGift and PlayerLevelUpdate events call fillList, which reads the cache again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { type ActiveTemplateTargetRow, activeTemplateTargetTable } from '#core/tables/t_active_template_target';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { targetNeed } from '#rules/activities/tiers';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { LimitRiseLevelCell as CellFields, LimitRiseLevelGiftView as Fields } from '#ui/fields/LimitActivitie';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { showRunLeft } from '#widgets/cells/timers';
import { GiftState } from '../LimitActiveCache';
import { picture } from './picture';

export class LimitRiseLevelCell extends ListRenderer<ActiveTemplateTargetRow, CellFields> {
  override initOptUI(): void {
    this.view.btn_get.onClick(this, this.get);
  }
  override setData(row: ActiveTemplateTargetRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    const need = targetNeed(row);
    // Capped at the need, so that a higher level doesn't overshoot: level 80 with a need of 50
    // shows （50/50） in Color_12, while level 30 shows （30/50） in red. The cap also makes level >=
    // need true exactly when the need is reached.
    const level = Math.min(Cache.role.level, need);
    const color = level >= need ? Color.Color_12 : Color.Red;
    view.descTxt.text = row.title + HtmlUtil.color(`（${level}/${need}）`, color);
    view.haveTxt.text = Lang.get('还剩{0}份', Math.max(0, Cache.limitActicitie.levelGiftsLeft(row)));
    view.reworldList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    view.c_state.selectedIndex = Cache.limitActicitie.getLevelStates(row);
  }
  private get(): void {
    const row = this.getData()!;
    // Read anew at the press, since the state may have changed since the cell was drawn. A state
    // without a branch below does nothing.
    const state = Cache.limitActicitie.getLevelStates(row);
    if (state === GiftState.SoldOut) notices.roll(Lang.get('已领完'));
    if (state === GiftState.TooEarly) notices.roll(Lang.get('未达到可领取等级'));
    if (state === GiftState.Claimable) GameProxy.limitActivitie.getUpLevelGiftReward(row.activeId, targetNeed(row));
  }
}

/** Gifts for reaching levels, in limited numbers for the whole server. */
export class LimitRiseLevelGiftView extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.view.giftList.animateType = ListAnimation.FlyUp;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.UpLevelGift, this, this.fillList);
    this.addAutoNetEvent(NetEventName.PlayerLevelUpdate, this, this.fillList);
  }
  override updateAll(): void {
    const { view } = this;
    const activeId = Cache.limitActicitie.levelInfo?.activeId ?? 0;
    view.riseImg.url = picture('banner_riseLevel.jpg');
    const run = Cache.activeTemplate.getActivityInfo(activeId);
    if (!run) {
      notices.roll(Lang.get('未找到该活动的数据id:') + activeId);
      return;
    }
    showRunLeft(view.timerText, run);
    this.fillList();
    // Played here and not in fillList, so that an event which only refreshes the rows doesn't
    // start the animation again.
    view.giftList.doAnimateShow();
  }
  private fillList(): void {
    const rows = activeTemplateTargetTable.where({ activeId: Cache.limitActicitie.levelInfo?.activeId ?? 0 });
    const isClaimed = (row: ActiveTemplateTargetRow): number =>
      Number(Cache.limitActicitie.getLevelStates(row) === GiftState.Claimed);
    // Claimed gifts count as 1 and go last. The sort is stable, so both groups keep their table
    // order, and toSorted leaves the array from the table as it was.
    this.view.giftList.setVirtualData(rows.toSorted((a, b) => isClaimed(a) - isClaimed(b)));
  }
}
