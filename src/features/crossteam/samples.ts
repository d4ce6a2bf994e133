import type { CopyStarConquerRow } from '#core/tables/t_copy_star_conquer';
import type { SampleGame, Samples } from '#ui/samples';

/** The floor that the team has reached, or the first one. */
const floor = ({ Cache, ConfigMgr }: SampleGame): CopyStarConquerRow =>
  ConfigMgr.getAllConfig('t_copy_star_conquer')[
    Math.max(0, Cache.crossTeam.maxFloor - 1)
  ] as unknown as CopyStarConquerRow;

export default {
  CrossTeamFloorDetailWindow: floor,
  CrossTeamSweepWindow: floor,
  CrossTeamRankWindow: () => 0,
} satisfies Samples;
