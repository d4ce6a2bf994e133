import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import type { SPlayerBagItemOper } from '#protocol/bag';
import { BagKey } from './BagKey';
import { PackMechCache, PackRoleCache } from './heroPacks';
import { ItemData } from './ItemData';
import { ItemUtil } from './ItemUtil';
import { Oper } from './Oper';
import { PackBaseCache } from './PackBaseCache';
import { PackItemCache } from './PackItemCache';

declare module '#core/cache/Cache' {
  interface Caches {
    pack: PackCache;
  }
}

/** What keeps the things that a hero wears. */
const kindOf = (key: number): typeof PackRoleCache | typeof PackMechCache | undefined =>
  ({ 1: PackRoleCache, 2: PackMechCache })[Math.floor(key / 1000)];

interface Sold {
  itemNum: number;
  selledTime: number;
  uids: number[];
}

/** All bags by their keys. Those of heroes are made when the server first names them. */
export class PackCache extends CacheBase {
  readonly itemPack = new PackItemCache();
  readonly robotPack = new PackBaseCache();
  /** What was sold since the page was opened, by item id. */
  readonly selledPropItemDatas = new Map<number, Sold>();
  /** The bag screen is open. */
  isOpenPack = false;
  /** The idle cards last used, with their number. */
  curQuickHandUp?: ItemData;
  private readonly packs = new Map<number, PackBaseCache>([
    [BagKey.items, this.itemPack],
    [BagKey.robots, this.robotPack],
  ]);

  getPack(key: number): PackBaseCache | undefined {
    const kind = kindOf(key);
    if (kind && !this.packs.has(key)) this.packs.set(key, new kind());
    return this.packs.get(key);
  }
  getPackRoleCache(roleId: number): PackRoleCache | undefined {
    return this.packs.get(BagKey.heroEquip + roleId) as PackRoleCache | undefined;
  }
  getPackMechCache(roleId: number): PackMechCache | undefined {
    return this.packs.get(BagKey.heroGodEquip + roleId) as PackMechCache | undefined;
  }

  /** Takes over what has happened to single stacks, and tells which bags are concerned. */
  change(opers: readonly SPlayerBagItemOper[]): void {
    for (const { operType, item: stack } of opers) {
      const bag = this.getPack(stack.bagType);
      const item = new ItemData(stack);
      if (operType === Oper.Add) bag?.addItem(item);
      else if (operType === Oper.Remove) bag?.removeItem(item);
      else if (operType === Oper.Set) bag?.updateItem(item);
    }
    const touched = new Set(opers.map(({ item }) => item.bagType));
    for (const key of [...touched].sort((a, b) => a - b)) this.tell(key);
  }
  private tell(key: number): void {
    if (key === BagKey.items) Dispatcher.event(NetEventName.PackItemsUpdate);
    else if (key === BagKey.storehouse) Dispatcher.event(NetEventName.PackStorehouseUpdate);
    else if (kindOf(key) === PackMechCache) Dispatcher.event(NetEventName.PackHeroGodEquipUpdate);
    else if (kindOf(key) === PackRoleCache) Dispatcher.event(NetEventName.PackRoleEquipUpdate);
  }

  /** The answer to idle cards brings the gains alone, without the time that they stand for. */
  rememberUse(item: ItemData, count: number): void {
    if (ItemUtil.isQuickHandUp(item)) this.curQuickHandUp = new ItemData(item.id, count);
  }
  addSelledItems(sold: readonly ItemData[]): void {
    const now = ClockManager.inst.nowMillisecond;
    for (const item of sold) {
      const entry = this.selledPropItemDatas.get(item.id) ?? { itemNum: 0, selledTime: 0, uids: [] };
      entry.itemNum += item.itemAmount;
      entry.selledTime = now;
      entry.uids.push(item.uid);
      this.selledPropItemDatas.set(item.id, entry);
    }
  }
}
