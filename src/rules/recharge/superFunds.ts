import { readGroups } from '#core/config/lists';
import { type TargetRewardRow, targetRewardTable } from '#core/tables/t_target_reward';
import { ActivityType } from '#rules/activities/ActivityType';
import { ActiveTemplateConfig } from '../activities/ActiveTemplateConfig';

export interface SuperFund {
  /** Key of the fund in records, and type of its rewards. */
  type: number;
  /** In tenths of a yuan. */
  value: number;
}
const USUAL: SuperFund[] = [
  { value: 1280, type: 100 },
  { value: 3280, type: 101 },
];

/** The ordinary fund and the luxury fund. */
export function superFunds(): SuperFund[] {
  const pairs = readGroups(ActiveTemplateConfig.getContent1(ActivityType.SuperFund));
  return USUAL.map((usual, i) => {
    const [value, type] = pairs[i] ?? [];
    return { value: value || usual.value, type: type || usual.type };
  });
}
/** Day by day; that of day 0 comes with the purchase. */
export const fundRewards = (type: number): readonly TargetRewardRow[] => targetRewardTable.where({ type });
