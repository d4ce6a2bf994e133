/*
 * Adds to the plain bag what only the player's own bag is asked: what can be composed or used,
 * which rune is strongest, and which items help a hero to a star. The two red tip checks run the
 * single-item rules over all stacks and answer 1 or 0.
 */
import { Cache } from '#core/cache/Cache';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { ItemType } from '#rules/items/ItemType';
import { ItemConfig } from './ItemConfig';
import type { ItemData } from './ItemData';
import { ItemUtil } from './ItemUtil';
import { PackBaseCache } from './PackBaseCache';

/** What the player carries. */
export class PackItemCache extends PackBaseCache {
  getOwnCount(id: number): number {
    return ItemConfig.getCfg(id)?.type === ItemType.Money ? Cache.role.money.getMoney(id) : this.getItemCountById(id);
  }

  isCanComposite(item: ItemData): boolean {
    // `effectEx` is the number of fragments needed. All stacks of the id that take cells count
    // together, so two of 15 satisfy a need of 30.
    return ItemUtil.isDebris(item) && this.getItemCountById(item.id) >= item.effectEx;
  }
  checkCompositeRedTip(): number {
    return this.itemDatas.some((item) => this.isCanComposite(item)) ? 1 : 0;
  }
  isCanUse(item: ItemData): boolean {
    if (ItemUtil.isCorpsItem(item) || this.isKept(item)) return false;
    // A single use needs an owned stack, one whose uid isn't 0. Batch use asks only for the flag
    // and more than one piece.
    return (item.uid !== 0 && ItemUtil.canUseInBag(item)) || ItemUtil.canBatchUse(item);
  }
  /** A title that was won again, for example. */
  isKept(item: ItemData): boolean {
    return ItemUtil.isDressShow(item) && !!Cache.playerZone?.isKept(item.effect);
  }
  checkUseRedTip(): number {
    return this.itemDatas.some((item) => ItemUtil.isProp(item) && this.isCanUse(item)) ? 1 : 0;
  }

  getBestRune(): ItemData | undefined {
    let best: ItemData | undefined;
    let most = 0;
    for (const rune of this.getItemsByFun(ItemUtil.isRune)) {
      const fight = AttrUtil.getFight(rune.attributes);
      // Of equals the first found stays, and a rune whose fight is 0 is never chosen.
      if (fight <= most) continue;
      best = rune;
      most = fight;
    }
    return best;
  }
  getEquipCountByColor(color: number, isAbove = true): number {
    return this.getItemCountByFun(
      (item) => ItemUtil.isEquip(item) && (item.color === color || (isAbove && item.color > color)),
    );
  }
  getHeroUpStarItems(phyle: number, star: number): ItemData[] {
    // The kind is read from the row, so whatever passes the first check has an `itemInfo`.
    return this.itemDatas.filter(
      (item) => ItemUtil.isHeroUpStarItem(item) && item.effectEx === star && item.itemInfo!.suitList.includes(phyle),
    );
  }
}
