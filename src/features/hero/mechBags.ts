import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { GOD_STAR } from '#rules/heroes/mayWear';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { BagKey } from '#rules/items/PackCache';

/** Finds pieces of god equipment in the bags and on heroes, and the plans that use them. */
export const mechBags = {
  wornBy: (roleId: number): Map<number, ItemData> => Cache.pack.getPackMechCache(roleId)?.getEquips() ?? new Map(),

  /** Pieces that fit a slot: free ones first, then those worn by heroes. */
  fitting(slot: number, isWithWorn = false): ItemData[] {
    const free = Cache.pack.itemPack.getItemsByFun((item) => ItemUtil.isGodEquip(item) && item.subtype === slot);
    if (!isWithWorn) return free;
    const wearers = Cache.player.roles.filter(({ star }) => star >= GOD_STAR);
    return [...free, ...wearers.flatMap(({ roleId }) => mechBags.wornBy(roleId).get(slot) ?? [])];
  },
  /** The hero who wears a piece; 0 for a free one. */
  ownerOf(uid: number): number {
    const wears = (roleId: number): boolean => [...mechBags.wornBy(roleId).values()].some((item) => item.uid === uid);
    return Cache.player.roles.find(({ roleId }) => wears(roleId))?.roleId ?? 0;
  },
  bagOf(uid: number): number {
    const owner = mechBags.ownerOf(uid);
    return owner ? BagKey.heroGodEquip + owner : BagKey.items;
  },
  /** The pieces with these numbers, by slot; missing ones are left out. */
  find(uids: readonly number[]): Map<number, ItemData> {
    const found = uids.flatMap((uid) => {
      const owner = mechBags.ownerOf(uid);
      const worn = [...mechBags.wornBy(owner).values()].find((item) => item.uid === uid);
      return worn ?? Cache.pack.itemPack.getItemByUid(uid) ?? [];
    });
    return new Map(found.map((item) => [item.subtype, item]));
  },

  planName: (plan: number): string => Cache.hero.roleMech?.planName[plan] || Lang.get('方案') + plan,
  /** The first plan that uses a piece; 0 for none. */
  planOf(uid: number): number {
    const [plan] = Object.entries(Cache.hero.roleMech?.plan ?? {}).find(([, uids]) => uids.includes(uid)) ?? [0];
    return Number(plan);
  },
};
