import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { NetProxy } from '#protocol/NetProxy';
import { ENERGY } from '#rules/copies/voyages';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { askAboutEnergy } from '#widgets/askAboutEnergy';

/** Whether idle cards bring more energy than the tank has room for. */
function overflows({ effectEx: minutes }: ItemData, count: number): boolean {
  const rate = Cache.handup.handupRewards.find(({ id }) => id === ENERGY)?.itemAmount ?? 0;
  const energy = ItemUtil.getItemCount(ENERGY) + rate * minutes * count;
  return energy > Cache.voyage.maxEnergy && ModuleUtil.isModuleOpen(ModuleType.Voyage, null, false);
}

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
    if (overflows(item, count)) askAboutEnergy(send);
    else send();
  }
  sellEquip(id: number, count: number): void {
    NetProxy.equip.async_sellEquip(this, null, null, id, count);
  }
  sell(items: readonly ItemData[], done?: () => void): void {
    const uids = items.map((item) => item.uid);
    NetProxy.pack.async_sell(this, done ?? null, null, false, uids);
  }
}
