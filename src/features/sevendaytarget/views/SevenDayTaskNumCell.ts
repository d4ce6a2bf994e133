/*
 * Draws one chest with the stretch of the bar that leads to it, and answers a press. A cell covers
 * the points from the chest before it, front, to its own, now, so the cells together make up one
 * bar. The state comes from the cache at each drawing and again at each press.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { GameProxy } from '#net/GameProxy';
import { StageState } from '#rules/activities/stages';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { SevenDayTaskNumCell as Fields } from '#ui/fields/SevenDayTarget';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { Alert, AlertType } from '#ui/views/Alert';
import { bounce, stopBounce } from '#widgets/bounce';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import type { BoxData } from '../SevenDayTargetCache';

/**
 * The width of one full stretch, however many points it covers.
 */
const SEGMENT = 136;

/** A chest that opens at a number of points, with its part of the bar. */
export class SevenDayTaskNumCell extends ListRenderer<BoxData, Fields> {
  override initOptUI(): void {
    this.onClick(this, this.open);
  }
  override setData(box: BoxData, index = 0): void {
    super.setData(box);
    const { view } = this;
    const { front, now } = box;
    // The first chest has none before it, so its stretch begins at 0.
    const from = front?.points ?? 0;
    const length = now.points - from;
    const points = Cache.sevenTarget.missionFinisheNum - from;
    const state = Cache.sevenTarget.getActivityStates(now);
    // Limited at both ends. Between chests at 20 and 50, 35 points give 15 of 30 and a width of
    // 68; 10 points give 0, and 60 give the full 136.
    view.prograssImg.width = Math.floor((Math.min(Math.max(points, 0), length) * SEGMENT) / length);
    view.point.visible = false;
    view.point2.visible = false;
    // point1 and point3 exclude each other and tell whether the chest before has been reached;
    // exactly its number counts as reached. The first chest shows neither.
    view.point1.visible = !!front && points < 0;
    view.point3.visible = !!front && points >= 0;
    const picture = `${state === StageState.Claimed ? 'boxOpen' : 'boxClose'}${index + 1}.png`;
    view.boxImg.url = URLManager.getImgUrl(picture, PackNameEnum.DailyTasks);
    view.countTxt.text = String(now.points);
    RedTipUtil.setCompRedTip(this, state === StageState.Claimable);
    // The same cell is drawn again after a claim, so any state but Claimable has to stop the
    // movement an earlier draw began.
    if (state === StageState.Claimable) bounce(view.boxImg);
    else stopBounce(view.boxImg);
  }
  override onHide(): void {
    stopBounce(this.view.boxImg);
  }

  /** Shows what the chest holds, and claims a full one. */
  private open(): void {
    const { now } = this.getData()!;
    // Read once before the alert and the request, so both checks below judge the chest as it was
    // when pressed.
    const state = Cache.sevenTarget.getActivityStates(now);
    Alert.show(
      { alertStr: Lang.get('当前活跃度奖励'), itemDatas: RewardUtil.parseConsumeToItemDatas(now.reward) },
      { btnTypes: [AlertType.YES], isPopup: true },
    );
    // The claim doesn't wait for the alert to be answered. A chest still short of points gets the
    // alert alone.
    if (state === StageState.Claimable)
      GameProxy.sevenDayTarget.getSevenTargetActive(Cache.sevenTarget.getActiveID(), now.id);
    if (state === StageState.Claimed) notices.roll(Lang.get('您已领取这份奖励'));
  }
}
