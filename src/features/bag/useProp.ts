/*
 * Uses an item from the bag, and asks first when idle cards would bring too much energy. The
 * request itself is a closure, run at once or handed to askAboutEnergy.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { GameProxy } from '#net/GameProxy';
import { ENERGY } from '#rules/copies/voyages';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { askAboutEnergy } from '#widgets/askAboutEnergy';

/** Whether idle cards bring more energy than the tank has room for: the server then throws the rest away. */
function overflows(item: ItemData, count: number): boolean {
  if (!ItemUtil.isQuickHandUp(item)) return false;
  const rate = Cache.handup.handupRewards.find(({ id }) => id === ENERGY)?.itemAmount ?? 0;
  // With a rate of 2, an effectEx of 60 and 10 cards, 1000 becomes 2200, which still fits a
  // maximum of 2200; from 1001 on it overflows.
  const energy = ItemUtil.getItemCount(ENERGY) + rate * item.effectEx * count;
  return energy > Cache.voyage.maxEnergy && ModuleUtil.isModuleOpen(ModuleType.Voyage, null, false);
}
export function useProp(item: ItemData, count: number): void {
  const use = (): void => {
    Cache.pack.rememberUse(item, count);
    GameProxy.pack.use(item.bagType, item.uid, count);
  };
  if (overflows(item, count)) askAboutEnergy(use);
  else use();
}
