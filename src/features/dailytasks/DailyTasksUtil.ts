/*
 * Joins the static mission and activity tables with the player's progress to give the daily
 * screens their rows, states and counts. Daily missions are just put in order, while the other
 * types are first cut down to one mission per series. Nothing is stored here, so a view has to ask
 * again after each change.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { type DailyActivityRow, dailyActivityTable } from '#core/tables/t_daily_activity';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { StageState } from '#rules/activities/stages';
import { readConditions } from '#rules/missions/conditions';
import { MissionType } from '#rules/missions/MissionType';
import { MissionUtil } from '#rules/missions/MissionUtil';

const EXPERIENCE = [MissionType.Arena, MissionType.Battle, MissionType.Special];
const NAMES: Partial<Record<number, string>> = {
  [MissionType.Daily]: '日常',
  [MissionType.Achievement]: '成就',
  [MissionType.Arena]: '历练',
  [MissionType.Battle]: '历练',
  [MissionType.Special]: '历练',
};

/** A chest, with the one before it. */
export interface ChestData {
  front?: DailyActivityRow;
  now: DailyActivityRow;
}

/** The rows of the lists of daily tasks, achievements and experience tasks, in their order. */
export class DailyTasksUtil {
  /**
   * A type without an entry gives an empty string, which the controller takes as a sign to show no
   * banner.
   */
  static getDailyMissionName(type: number): string {
    const name = NAMES[type];
    return name ? Lang.get(name) : '';
  }

  static readonly getMissonStates = MissionUtil.stateOf;
  static readonly sortHasFinish = MissionUtil.inOrder;

  static isActivityGetReworld(id: number): boolean {
    return !!Cache.daily.SDailyActivity?.gotRewards.includes(id);
  }
  static getActivityStates({ id, points }: DailyActivityRow): StageState {
    // Until the activity data arrives the count is -1, so even a chest that needs 0 points stays
    // Going.
    if ((Cache.daily.SDailyActivity?.dailyActivity ?? -1) < points) return StageState.Going;
    return DailyTasksUtil.isActivityGetReworld(id) ? StageState.Claimed : StageState.Claimable;
  }
  static getDailyTasksActiveData(): ChestData[] {
    const rows = dailyActivityTable.all();
    // Rows A, B, C become (none, A), (A, B), (B, C); the first has no front because index -1 holds
    // nothing.
    return rows.map((now, i) => ({ front: rows[i - 1], now }));
  }

  static getMissionListByType(type: number): MissionRow[] {
    const rows = missionTable.where({ type });
    return type === MissionType.Daily ? DailyTasksUtil.sortHasFinish(rows) : DailyTasksUtil.sortSeries(rows);
  }
  /** Experience tasks of one kind, or all of them. */
  static getTrainCfgByType(type: number): MissionRow[] {
    // A type below Arena stands for all three kinds, joined in the order of EXPERIENCE. The
    // methods can be passed on unbound because they name the class instead of using `this`.
    return (type < MissionType.Arena ? EXPERIENCE : [type]).flatMap(DailyTasksUtil.getMissionListByType);
  }
  /** Of each series only the mission that the player has reached. */
  static sortSeries(rows: readonly MissionRow[]): MissionRow[] {
    // A series of 0 or none means that a mission stands alone. Such rows all stay and come first;
    // then follows one row per series by rising number, so series 7 and 3 come out as 3, 7.
    const series = new Set(rows.map((row) => row.series).filter(Boolean));
    const steps = [...series].sort((a, b) => a - b).map((id) => rows.filter((row) => row.series === id));
    return [...rows.filter((row) => !row.series), ...steps.map(DailyTasksUtil.getSameSeriesCfg)];
  }
  static getSameSeriesCfg(rows: readonly MissionRow[]): MissionRow {
    const steps = rows.toSorted((a, b) => a.step - b.step);
    // With step 1 claimed and step 2 not, step 2 is returned; once all are claimed, the last one
    // stays. The rows must not be empty, which holds for sortSeries because it takes its series
    // numbers from the rows themselves.
    return steps.find(({ id }) => DailyTasksUtil.getMissonStates(id) !== StageState.Claimed) ?? steps.at(-1)!;
  }

  /** A mission's progress: the present count and the goal. */
  static missonProess(id: number): [current: number, target: number] {
    const row = missionTable.get(id);
    const steps = readConditions(row?.conditions).map((condition): [number, number] => [
      MissionUtil.getCurCompleteCount(id, condition),
      MissionUtil.getTargetCompleteCount(id, condition),
    ]);
    // Where any one condition is enough, the first one met is shown: of 2/5 and 3/3 it is 3/3, but
    // 2/5 without that flag. A target of 0 is passed over, since 0 >= 0 would count as met. A
    // mission without conditions gives 0/0.
    const met = row?.completeAnyOf ? steps.find(([current, target]) => target && current >= target) : undefined;
    return met ?? steps[0] ?? [0, 0];
  }
}
