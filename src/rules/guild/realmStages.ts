import type { CopyGuildRealmRow } from '#core/tables/t_copy_guild_realm';
import type { Reward } from '../items/rewardText';

type Stage = CopyGuildRealmRow['stageRewardsList'][number];

/** Kinds of realms. */
export const REALMS = 5;
const STEPS = ['简单', '普通', '困难', '地狱', '深渊'];
const LAYERS = 10;
/** Players know a layer by its difficulty and its number there. */
export const stepOf = ({ difficulty, layer }: CopyGuildRealmRow): { step: string; number: number } => ({
  step: STEPS[difficulty - 1] ?? '',
  number: layer % LAYERS || LAYERS,
});
/** Rewards for every member when the boss's life has fallen to a stage. */
export const stageGains = ({ id, count, id2, count2 }: Stage): Reward[] => [
  { id, count },
  { id: id2, count: count2 },
];
