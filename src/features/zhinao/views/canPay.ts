import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemUtil } from '#rules/items/ItemUtil';
import { readRewards } from '#rules/items/rewardText';
import { showSources } from '#rules/items/showSources';

/** Whether the player has all that a step costs; otherwise he reads what is short, and where to get it. */
export function canPay(cost: string): boolean {
  const short = readRewards(cost).find(({ id, count }) => !ItemUtil.isEnough(id, count));
  if (!short) return true;
  notices.roll((ItemConfig.getCfg(short.id)?.name ?? '') + Lang.get('不足！'));
  showSources(short.id);
  return false;
}
