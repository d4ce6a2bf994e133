/*
 * Tells whether the tabs of the daily tasks have something to claim. Each call works it out again
 * from the config tables and the states in DailyTasksUtil; only the activity data is kept here.
 * The results are flags of 1 or 0, not counts.
 */
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { dailyActivityTable } from '#core/tables/t_daily_activity';
import { missionTable } from '#core/tables/t_mission';
import type { SDailyActivity } from '#protocol/daily';
import { StageState } from '#rules/activities/stages';
import { MissionType } from '#rules/missions/MissionType';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { DailyTasksUtil } from './DailyTasksUtil';

/**
 * Stops at the first claimable mission of any given type.
 */
const hasClaimable = (...types: MissionType[]): boolean =>
  types.some((type) =>
    missionTable.where({ type }).some(({ id }) => DailyTasksUtil.getMissonStates(id) === StageState.Claimable),
  );

/** Today's activity points and chests, and the number of rewards to claim. */
export class DailyTasksCache extends CacheBase {
  SDailyActivity?: SDailyActivity;

  activityRed(): number {
    const isReady = dailyActivityTable
      .all()
      .some((row) => DailyTasksUtil.getActivityStates(row) === StageState.Claimable);
    return isReady || hasClaimable(MissionType.Daily) ? 1 : 0;
  }
  achieveViewRed(): number {
    return hasClaimable(MissionType.Achievement) ? 1 : 0;
  }
  experiencerRed(): number {
    // Rewards behind a panel that isn't open yet don't count, or the red dot would point to
    // something out of reach.
    if (!ModuleUtil.isModuleOpen(ModuleType.DailyTasks, PanelType.DailyExperienceView, false)) return 0;
    return hasClaimable(MissionType.Arena, MissionType.Battle, MissionType.Special) ? 1 : 0;
  }
  dailyTasksRed(): number {
    // Takes the first result that isn't 0 and skips the later checks, so 1, 0 and 1 give 1 and not
    // 2.
    return this.activityRed() || this.achieveViewRed() || this.experiencerRed();
  }
}
