import { readGroups } from '#core/config/lists';
import type { ActiveTemplateRow } from '#core/tables/t_active_template';
import type { ActiveTemplateTargetRow } from '#core/tables/t_active_template_target';
import { ActivityType } from '#rules/activities/ActivityType';
import { ItemConfig } from '#rules/items/ItemConfig';
import { type Reward, readRewards } from '#rules/items/rewardText';

/** What an activity gives to those who have paid so much, or on so many days. */
export interface PaymentTier {
  index: number;
  /** Tenths of a yuan, or days. */
  need: number;
  rewards: Reward[];
}

export function paymentTiers(row: ActiveTemplateRow | undefined): PaymentTier[] {
  if (!row?.content) return [];
  return readGroups(row.content).map((fields) => {
    const [index = 0, amount = 0] = fields;
    // tiers that count days have one field more before the gift
    const [need, gift = 0, times = 1] =
      row.type === ActivityType.RechargeDays ? [fields[2]!, fields[3]] : [amount, fields[2], fields[3]];
    const rewards = readRewards(ItemConfig.getCfg(gift)?.contents).map(({ id, count }) => ({
      id,
      count: count * times,
    }));
    return { index, need, rewards };
  });
}

/** The level, count or amount that a target asks for. */
export const targetNeed = ({ conditionList }: ActiveTemplateTargetRow): number => conditionList[0]?.need || 0;

export const TARGET_KINDS = 4;
