import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { MissionType } from '#rules/missions/MissionType';

export const CHAPTERS = [1, 2, 3, 4, 5] as const;
/** The checkpoint from which on the march shows them. */
export const SHOWN_FROM = 8;

export const chapterTasks = (chapter: number): readonly MissionRow[] =>
  missionTable.where({ type: MissionType.Warship, extend: chapter });
