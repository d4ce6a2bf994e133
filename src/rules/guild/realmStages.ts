import type { CopyGuildRealmRow } from '#core/tables/t_copy_guild_realm';
import type { Reward } from '../items/rewardText';

type Stage = CopyGuildRealmRow['stageRewardsList'][number];

/** What every member gets once the boss of the guild's realm is down to a share of its life. */
export const stageGains = ({ id, count, id2, count2 }: Stage): Reward[] => [
  { id, count },
  { id: id2, count: count2 },
];
