import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { growUpGiftRewardTable } from '#core/tables/t_grow_up_gift_reward';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { readConditions } from '#rules/missions/conditions';
import { MissionUtil } from '#rules/missions/MissionUtil';

/** The mark stored for players who have opened the page. */
export const GIFT_SEEN = 7;

/** Whether to show a red dot: the player hasn't opened the page yet, or a reward can be claimed. */
export function isGrowUpGiftRewardRed(): number {
  const { recharge, setting } = Cache;
  const isBought = !!recharge.sGrowUpGift?.isBuy;
  // who bought it claims after its end, too
  const isThere = isBought || ActiveTemplateUtil.isOpenActiveTemplate(ActivityType.GrowUpGift);
  if (!isThere || !OpenConfig.isOpen('NewServerExclusive', false)) return 0;
  if (!setting.getRedPointDone(GIFT_SEEN)) return 1;
  if (!isBought) return 0;
  const waits = growUpGiftRewardTable.all().some(({ id, goal }) => {
    const [condition] = readConditions(goal);
    const isMet = MissionUtil.getCurCompleteCount(0, condition) >= MissionUtil.getTargetCompleteCount(0, condition);
    return isMet && !recharge.isGetGrowUpGiftReward(id);
  });
  return Number(waits);
}
