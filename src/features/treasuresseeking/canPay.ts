import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ItemData } from '#rules/items/ItemData';

/** Whether the player has enough of an item. If not, tells him, and where it comes from. */
export function canPay(id: number, count: number): boolean {
  const isEnough = Cache.role.enoughItem(id, count);
  if (!isEnough) notices.roll(`${Lang.get('您的')}${new ItemData(id).name}${Lang.get('道具不足')}`);
  return isEnough;
}
