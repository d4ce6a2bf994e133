/*
 * Supplies sample data for the reward view: an array of the reward rows with type 100.
 */
import type { TargetRewardRow } from '#core/tables/t_target_reward';
import type { Samples } from '#ui/samples';

export default {
  SuperFundRewardDecView: ({ ConfigMgr }) =>
    (ConfigMgr.getAllConfig('t_target_reward') as unknown as TargetRewardRow[]).filter(({ type }) => type === 100),
} satisfies Samples;
