/*
 * Shows the day's missions together with a row of chests that open as activity points grow. The
 * tab view reads the points and hands each chest its table row and the one before; each cell then
 * draws its own part of the bar and handles its own press. A claim changes nothing on the screen
 * directly: the lists are redrawn when an event reports the news.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { dailyActivityTable } from '#core/tables/t_daily_activity';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { StageState } from '#rules/activities/stages';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MissionType } from '#rules/missions/MissionType';
import type { DailyTasksActivityCell as CellFields, DailyActivityView as Fields } from '#ui/fields/DailyTasks';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { Alert, AlertType } from '#ui/views/Alert';
import { BaseTabView } from '#ui/views/BaseTabView';
import { bounce, stopBounce } from '#widgets/bounce';
import { type ChestData, DailyTasksUtil } from '../DailyTasksUtil';

/**
 * The width of a full part of the bar, the same for each chest however many points it spans.
 */
const SEGMENT = 136;
const READY = 'UI_czjmxz_01';

/** One chest at the end of its part of the bar. */
export class DailyTasksActivityCell extends ListRenderer<ChestData, CellFields> {
  override initOptUI(): void {
    this.onClick(this, this.open);
  }
  override setData(chest: ChestData, index = 0): void {
    super.setData(chest);
    const { view } = this;
    const { front, now } = chest;
    // The first chest has no predecessor, so its part starts at 0 points.
    const from = front?.points ?? 0;
    const points = (Cache.daily.SDailyActivity?.dailyActivity ?? 0) - from;
    const length = now.points - from;
    const state = DailyTasksUtil.getActivityStates(now);
    const isClaimed = state === StageState.Claimed;
    // Only points between the previous chest and this one fill this part. With chests at 20 and 50
    // and 35 points, 15 of 30 give floor(15 * 136 / 30) = 68. At 10 points the clamp gives 0, at
    // 80 the full 136. The division needs each chest to ask for more points than the one before.
    view.img_bar.width = Math.floor((Math.min(Math.max(points, 0), length) * SEGMENT) / length);
    view.loader_chest.grayed = isClaimed;
    view.png_got.visible = isClaimed;
    // Pictures count from 1, so the chest at index 0 uses boxClose1.png, or boxOpen1.png once
    // claimed.
    const picture = `${isClaimed ? 'boxOpen' : 'boxClose'}${index + 1}.png`;
    view.loader_chest.url = URLManager.getImgUrl(picture, PackNameEnum.DailyTasks);
    view.txt_pointsNeeded.text = String(now.points);
    // Taken off at each redraw, so that a chest claimed since the last one doesn't keep the
    // effect.
    this.ui3dEffect.removeEffect3d(READY);
    if (state === StageState.Claimable) {
      bounce(view.loader_chest);
      this.ui3dEffect.addEffect3d(READY, view.loader_chest);
    } else stopBounce(view.loader_chest);
  }
  /**
   * Ends the bounce that setData may have started; the next setData starts it again if the chest
   * can still be claimed.
   */
  override onHide(): void {
    stopBounce(this.view.loader_chest);
  }

  private open(): void {
    const { now } = this.getData()!;
    // The state is worked out anew at the press. A chest out of reach or already claimed shows its
    // contents instead of sending a request.
    if (DailyTasksUtil.getActivityStates(now) === StageState.Claimable) GameProxy.daily.getActivityRewards(now.id);
    else
      Alert.show(
        { alertStr: Lang.get('当前活跃度奖励'), itemDatas: RewardUtil.parseConsumeToItemDatas(now.rewards) },
        { btnTypes: [AlertType.YES], isPopup: true },
      );
  }
}

/** The day's tasks, and the chests that their points open. */
export class DailyActivityView extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.view.dailyList.animateType = ListAnimation.ScaleIn;
    this.view.dailyList.foldInvisibleItems = true;
  }
  override addListenerOnShow(): void {
    const { DailyAcitivetyInfo, PlayerMissionList, DailyTaskMissionComit, CommitMission } = NetEventName;
    for (const event of [DailyAcitivetyInfo, PlayerMissionList, DailyTaskMissionComit, CommitMission])
      this.addAutoNetEvent(event, this, this.updataViewData);
    // one action may advance many tasks, so the list is drawn once for all of them
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, () => timer.callLater(this, this.updataViewData));
  }
  /**
   * The animation and the jump to the top stand here and not in updataViewData, so that a refresh
   * by an event doesn't replay them or move a list that the player has scrolled.
   */
  override updateAll(): void {
    this.updataViewData();
    this.view.dailyList.doAnimateShow();
    this.view.dailyList.scrollToView(0);
  }
  private updataViewData(): void {
    const { view } = this;
    const points = Cache.daily.SDailyActivity?.dailyActivity ?? 0;
    // The last row gives the goal, so the table must not be empty and its highest chest must stand
    // last. The points aren't capped: 120 with a last chest of 100 reads 120/100.
    view.jinDuTxt.text = `${points}/${dailyActivityTable.all().at(-1)!.points}`;
    view.dailyTasksList.data = DailyTasksUtil.getDailyTasksActiveData();
    view.dailyList.setVirtualData(DailyTasksUtil.getMissionListByType(MissionType.Daily));
  }
}
