import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { type DailyActivityRow, dailyActivityTable } from '#core/tables/t_daily_activity';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { readConditions } from '#rules/missions/conditions';
import { MissionUtil } from '#rules/missions/MissionUtil';

export enum MissionType {
  Achievement = 0,
  Daily = 2,
  Arena = 3,
  Battle = 4,
  Special = 5,
}
const EXPERIENCE = [MissionType.Arena, MissionType.Battle, MissionType.Special];
const NAMES: Partial<Record<number, string>> = {
  [MissionType.Daily]: '日常',
  [MissionType.Achievement]: '成就',
  [MissionType.Arena]: '历练',
  [MissionType.Battle]: '历练',
  [MissionType.Special]: '历练',
};

export enum TaskState {
  Going,
  Claimable,
  Claimed,
}
/** Claimable ones first, claimed ones last. */
const ORDER = [TaskState.Claimable, TaskState.Going, TaskState.Claimed];

/** A chest, and the one before it. */
export interface ChestData {
  front?: DailyActivityRow;
  now: DailyActivityRow;
}

/** What the lists of daily tasks, achievements and experience tasks show, and in which order. */
export class DailyTasksUtil {
  static getDailyMissionName(type: number): string {
    const name = NAMES[type];
    return name ? Lang.get(name) : '';
  }
  static getMissonStates(id: number): TaskState {
    if (MissionUtil.hasCommited(id)) return TaskState.Claimed;
    return MissionUtil.hasCompleted(id) ? TaskState.Claimable : TaskState.Going;
  }

  static isActivityGetReworld(id: number): boolean {
    return !!Cache.daily.SDailyActivity?.gotRewards.includes(id);
  }
  static getActivityStates({ id, points }: DailyActivityRow): TaskState {
    if ((Cache.daily.SDailyActivity?.dailyActivity ?? -1) < points) return TaskState.Going;
    return DailyTasksUtil.isActivityGetReworld(id) ? TaskState.Claimed : TaskState.Claimable;
  }
  static getDailyTasksActiveData(): ChestData[] {
    const rows = dailyActivityTable.all();
    return rows.map((now, i) => ({ front: rows[i - 1], now }));
  }

  static getMissionListByType(type: number): MissionRow[] {
    const rows = missionTable.where({ type });
    return type === MissionType.Daily
      ? DailyTasksUtil.sortHasFinish([...rows])
      : DailyTasksUtil.sortSeries(rows.filter(({ ignore }) => ignore !== 1));
  }
  /** One kind of experience tasks, or all of them. */
  static getTrainCfgByType(type: number): MissionRow[] {
    return (type < MissionType.Arena ? EXPERIENCE : [type]).flatMap(DailyTasksUtil.getMissionListByType);
  }
  /** Of each series only the step that the player has reached. */
  static sortSeries(rows: readonly MissionRow[]): MissionRow[] {
    const series = new Set(rows.map((row) => row.series).filter(Boolean));
    const steps = [...series].map((id) => rows.filter((row) => row.series === id));
    return [...rows.filter((row) => !row.series), ...steps.map(DailyTasksUtil.getSameSeriesCfg)];
  }
  static getSameSeriesCfg(rows: readonly MissionRow[]): MissionRow {
    const steps = rows.toSorted((a, b) => a.step - b.step);
    return steps.find(({ id }) => DailyTasksUtil.getMissonStates(id) !== TaskState.Claimed) ?? steps.at(-1)!;
  }
  static sortHasFinish(rows: MissionRow[]): MissionRow[] {
    const places = new Map(rows.map(({ id }) => [id, ORDER.indexOf(DailyTasksUtil.getMissonStates(id))]));
    return rows.sort((a, b) => places.get(a.id)! - places.get(b.id)! || a.id - b.id);
  }

  /** How far a task is: what is there, and what is wanted. */
  static missonProess(id: number): [current: number, target: number] {
    const row = missionTable.get(id);
    const steps = readConditions(row?.conditions).map((condition): [number, number] => [
      MissionUtil.getCurCompleteCount(id, condition),
      MissionUtil.getTargetCompleteCount(id, condition),
    ]);
    const met = row?.completeAnyOf ? steps.find(([current, target]) => target && current >= target) : undefined;
    return met ?? steps[0] ?? [0, 0];
  }
}
