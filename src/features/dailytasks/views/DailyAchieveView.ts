/*
 * Keeps the list of achievements in step with the player's missions while the tab is shown. Net
 * events refill it at once, while the local status event goes through callLater, so that a burst
 * of changes leads to one refill. Each refill also returns the list to its top.
 */
import { LocalEventName } from '#core/events/LocalEventName';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { MissionType } from '#rules/missions/MissionType';
import type { DailyAchieveView as Fields } from '#ui/fields/DailyTasks';
import { ListAnimation } from '#ui/parts/GList';
import { BaseTabView } from '#ui/views/BaseTabView';
import { DailyTasksUtil } from '../DailyTasksUtil';

/** The achievements: of each series the next one. */
export class DailyAchieveView extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.view.achievementList.animateType = ListAnimation.ScaleIn;
    this.view.achievementList.foldInvisibleItems = true;
  }
  override addListenerOnShow(): void {
    const { DailyAcitivetyInfo, PlayerMissionList, DailyTaskMissionComit, CommitMission } = NetEventName;
    for (const event of [DailyAcitivetyInfo, PlayerMissionList, DailyTaskMissionComit, CommitMission])
      this.addAutoNetEvent(event, this, this.fillList);
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, () => timer.callLater(this, this.fillList));
  }
  override updateAll(): void {
    this.fillList();
    // Comes after the filling, so that the animation runs over the new rows.
    this.view.achievementList.doAnimateShow();
  }
  private fillList(): void {
    const rows = DailyTasksUtil.getMissionListByType(MissionType.Achievement);
    // The query returns lone missions first and then one per series, so the finish order is
    // applied here; for daily missions the query does that itself.
    this.view.achievementList.setVirtualData(DailyTasksUtil.sortHasFinish(rows));
    this.view.achievementList.scrollToView(0);
  }
}
