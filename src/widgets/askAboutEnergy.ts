import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ENERGY } from '#rules/copies/voyages';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ask } from '#ui/views/ask';

/** Seconds until the player can agree. */
const WAIT = 5;
const OVERFLOW = '您当前有{0}/{1}星舰能源，再次获得会导致部分损失，是否继续？\n建议前往星际探索先消耗后再来获取';

/** Asks before energy comes for which the tank has no room. */
export function askAboutEnergy(yes: () => void): void {
  ask({ alertStr: Lang.get(OVERFLOW, ItemUtil.getItemCount(ENERGY), Cache.voyage.maxEnergy), lefttime: WAIT }, yes);
}
