import { targetRewardTable } from '#core/tables/t_target_reward';

/** The fund's rewards in `t_target_reward`; their group is the fund. */
export const FUND_TARGETS = 2;

/** The second fund takes the place of the first once all of its rewards are claimed. */
export function fundOnSale(claimed: readonly number[]): 1 | 2 {
  const first = targetRewardTable.where({ type: FUND_TARGETS, group: 1 });
  return first.every(({ id }) => claimed.includes(id)) ? 2 : 1;
}
