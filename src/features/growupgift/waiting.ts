import { Cache } from '#core/cache/Cache';
import { growUpGiftRewardTable } from '#core/tables/t_grow_up_gift_reward';
import { readConditions } from '#rules/missions/conditions';
import { MissionUtil } from '#rules/missions/MissionUtil';

/** Mark of those who have looked at the gift. */
export const GIFT_SEEN = 7;

/** Whether the gift is new to the player, or a goal that was bought can be claimed. */
export function isWaiting(): number {
  const { recharge, setting, limitActicitie } = Cache;
  if (!recharge.sGrowUpGift || !limitActicitie.isGrowUpOpen) return 0;
  if (!setting.getRedPointDone(GIFT_SEEN)) return 1;
  if (!recharge.sGrowUpGift.isBuy) return 0;
  const waits = growUpGiftRewardTable.all().some(({ id, goal }) => {
    const [condition] = readConditions(goal);
    const isMet = MissionUtil.getCurCompleteCount(0, condition) >= MissionUtil.getTargetCompleteCount(0, condition);
    return isMet && !recharge.isGetGrowUpGiftReward(id);
  });
  return Number(waits);
}
