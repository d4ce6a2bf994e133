/*
 * Holds the stacks of one bag in two maps, split by whether a stack takes a cell. `setbag`
 * replaces the whole content, and the other writers change one stack at a time. The searches by
 * judge and the counts built on them see only the stacks with cells, while `itemDatas` and
 * `getItemByItemId` see both maps.
 */
import { CacheBase } from '#core/cache/CacheBase';
import type { SPlayerBag, SPlayerItem } from '#protocol/bag';
import { BagConfig } from './BagConfig';
import { ItemData } from './ItemData';
import { ItemUtil } from './ItemUtil';
import { RuneUtil } from './RuneUtil';
import { LEAST_RUNES, MOST_RUNES } from './smelting';

/** One bag: its stacks by their ids. Only stacks that take a cell count. */
export class PackBaseCache extends CacheBase {
  readonly itemsDict = new Map<number, ItemData>();
  readonly itemsNoTakeSpaceDict = new Map<number, ItemData>();
  capacity = 0;
  privilegeNum = 0;

  updateBagInfo({ type, privilegeNum }: SPlayerBag): void {
    // The size follows from the bag's type by way of the config. Only the privilege number is
    // taken from the message.
    this.capacity = BagConfig.getBagSize(type);
    this.privilegeNum = privilegeNum;
  }

  private placeOf(item: ItemData): Map<number, ItemData> {
    // The item's row decides, so an item given for removal finds the same map as the one that was
    // added.
    return item.isNoTakeSpace ? this.itemsNoTakeSpaceDict : this.itemsDict;
  }
  setbag(stacks: readonly SPlayerItem[]): void {
    this.itemsDict.clear();
    this.itemsNoTakeSpaceDict.clear();
    for (const stack of stacks) this.addItem(new ItemData(stack));
  }
  addItem(item: ItemData): void {
    this.placeOf(item).set(item.uid, item);
  }
  removeItem(item: ItemData): void {
    this.placeOf(item).delete(item.uid);
  }
  /** Returns by how many pieces the stack has grown. */
  updateItem(item: ItemData): number {
    // Must be read before the stack is replaced. Going from 3 to 5 pieces returns 2, a new stack
    // returns its whole amount, and a shrinking one a negative number.
    const before = this.placeOf(item).get(item.uid)?.itemAmount ?? 0;
    this.addItem(item);
    return item.itemAmount - before;
  }

  get itemDatas(): ItemData[] {
    return [...this.itemsDict.values(), ...this.itemsNoTakeSpaceDict.values()];
  }
  getItemsByFun(judge: (item: ItemData) => boolean): ItemData[] {
    return [...this.itemsDict.values()].filter(judge);
  }
  getItemCountByFun(judge: (item: ItemData) => boolean): number {
    // Adds up pieces, not stacks: two stacks of 10 and 5 give 15.
    return this.getItemsByFun(judge).reduce((sum, item) => sum + item.itemAmount, 0);
  }
  getItemCountById(id: number): number {
    return this.getItemCountByFun((item) => item.id === id);
  }
  /** Pieces that haven't been improved. */
  getMoNengRiseItemCountById(id: number): number {
    // A stack without a level in its extras counts as level 0, and so as not improved.
    return this.getItemCountByFun((item) => item.id === id && (item.getItemExtInfo().level ?? 0) <= 1);
  }
  getItemsByType(type: number, subtype = -1): ItemData[] {
    // Here -1 stands for any subtype and 0 is compared. `getItemCountByType` takes 0 for any.
    return this.getItemsByFun((item) => item.type === type && (subtype === -1 || item.subtype === subtype));
  }
  getItemCountByType(type: number, subtype?: number): number {
    return this.getItemCountByFun((item) => item.type === type && (!subtype || item.subtype === subtype));
  }
  getItemByUid(uid: number): ItemData | undefined {
    return this.itemsDict.get(uid);
  }
  isInPack(uid: number): boolean {
    return this.itemsDict.has(uid);
  }
  getItemByItemId(id: number): ItemData | undefined {
    return this.itemDatas.find((item) => item.id === id);
  }

  /** Runes of the lowest colour of which there are at least two, for one smelting; those with high skills come last. */
  getRuneForge(length: number): [runes: ItemData[], color: number] {
    const byColor = new Map<number, ItemData[]>();
    const worth = (rune: ItemData): number => rune.color + (RuneUtil.isDear(rune) ? 0.5 : 0);
    // A dear rune weighs half a colour more, so it comes after its equals but before the next
    // colour: 3, 3.5, 4. The map therefore also receives its colours in rising order, on which the
    // search below depends.
    for (const rune of this.getItemsByFun(ItemUtil.isForgeRune).sort((a, b) => worth(a) - worth(b))) {
      byColor.set(rune.color, [...(byColor.get(rune.color) ?? []), rune]);
    }
    const colors = [...byColor];
    // With one rune of colour 2 and three of colour 3, colour 3 is chosen. If no colour has a
    // pair, the highest one serves, and without runes the answer is an empty list and -1.
    const [color, runes] = colors.find(([, same]) => same.length >= 2) ?? colors.at(-1) ?? [-1, []];
    return [runes.slice(0, Math.min(MOST_RUNES, Math.max(LEAST_RUNES, length))), color];
  }
}
