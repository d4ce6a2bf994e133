import { type CopyStarConquerRow, copyStarConquerTable } from '#core/tables/t_copy_star_conquer';
import { dialogStrTable } from '#core/tables/t_dialog_str';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { MissionType } from '#rules/missions/MissionType';

export const TEAM_SIZE = 3;
/** Times a day that somebody may leave a team. */
export const MAX_DAY_QUIT_TIMES = 2;
/** Seconds before the same player can be invited again. */
export const INVITE_CD_SEC = 180;

export class CrossTeamConfig {
  static getConquerCfgs(diff: number): readonly CopyStarConquerRow[] {
    return copyStarConquerTable.where({ difficulty: diff });
  }
  static getFloor(diff: number, floor: number): CopyStarConquerRow | undefined {
    return CrossTeamConfig.getConquerCfgs(diff).find((row) => row.floor === floor);
  }
  static getTalks(): string[] {
    return dialogStrTable.all().map(({ text }) => text);
  }
  static getMissions(): readonly MissionRow[] {
    return missionTable.where({ type: MissionType.CrossTeam });
  }
  /** What one person alone gathers in an hour on a floor. */
  static getHourlyRewards({ idleRewardsList }: CopyStarConquerRow): { id: number; count: number }[] {
    return idleRewardsList.map(({ id, amount, rate }) => ({ id, count: ((amount * rate) / 10_000) * 60 }));
  }
}
