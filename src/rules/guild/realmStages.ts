import type { CopyGuildRealmRow } from '#core/tables/t_copy_guild_realm';
import type { Reward } from '../items/rewardText';

type Stage = CopyGuildRealmRow['stageRewardsList'][number];

/** Kinds of realms. */
export const REALMS = 5;
/** Rewards for every member when the boss's life has fallen to a stage. */
export const stageGains = ({ id, count, id2, count2 }: Stage): Reward[] => [
  { id, count },
  { id: id2, count: count2 },
];
