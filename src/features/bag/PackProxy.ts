import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { NetProxy } from '#protocol/NetProxy';
import { ENERGY } from '#rules/copies/voyages';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ask } from '#ui/views/ask';
import { ModuleUtil } from '#ui/views/ModuleUtil';

const OVERFLOW = '您当前有{0}/{1}星舰能源，再次获得会导致部分损失，是否继续？\n建议前往星际探索先消耗后再来获取';

export class PackProxy {
  /** `value` is the position of the chosen gift, where the item offers several. */
  use(item: ItemData, count = 1, value = 0, done?: () => void): void {
    const { bagType, uid } = item;
    const send = (): void => NetProxy.pack.async_use(this, done ?? null, null, bagType, uid, count, value);
    if (!ItemUtil.isQuickHandUp(item)) {
      send();
      return;
    }
    // the answer brings the gains alone, without the time that they stand for
    Cache.pack.curQuickHandUp = new ItemData(item.id, count);
    const [owned, most] = [ItemUtil.getItemCount(ENERGY), Cache.voyage.maxEnergy];
    const rate = Cache.handup.handupRewards.find(({ id }) => id === ENERGY)?.itemAmount ?? 0;
    const isLost =
      owned + rate * item.effectEx * count > most && ModuleUtil.isModuleOpen(ModuleType.Voyage, null, false);
    if (isLost) ask({ alertStr: Lang.get(OVERFLOW, owned, most), lefttime: 5 }, send);
    else send();
  }
  sell(items: readonly ItemData[], done?: () => void): void {
    const uids = items.map((item) => item.uid);
    NetProxy.pack.async_sell(this, done ?? null, null, false, uids);
  }
}
