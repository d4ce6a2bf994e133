import type { ItemData } from './ItemData';
import { ItemUtil } from './ItemUtil';
import { PackBaseCache } from './PackBaseCache';

/** Slots of one hero: which piece sits in each. */
class WornCache extends PackBaseCache {
  protected isWorn(_item: ItemData): boolean {
    return true;
  }
  getEquips(): Map<number, ItemData> {
    return new Map(this.itemDatas.filter((item) => this.isWorn(item)).map((item) => [item.subtype, item]));
  }
  getEquipBySubtype(subtype: number): ItemData | undefined {
    return this.getEquips().get(subtype);
  }
}

/** Equipment and runes that a hero wears. */
export class PackRoleCache extends WornCache {
  protected override isWorn(item: ItemData): boolean {
    return !ItemUtil.isRune(item);
  }
  /** By slot: 5 left, 6 right. */
  getRunes(): Map<number, ItemData> {
    const runes = this.itemDatas.filter((item) => ItemUtil.isRune(item) && item.getItemExtInfo().pos !== undefined);
    return new Map(runes.map((rune) => [rune.getItemExtInfo().pos!, rune]));
  }
}

/** God equipment that a hero wears. */
export class PackMechCache extends WornCache {}
