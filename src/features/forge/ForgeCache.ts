import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ForgeConfig } from './ForgeConfig';

/** Everything that can be forged from a slot's equipment with the coins at hand. */
export class ForgeCalcInfo {
  readonly ownItems = new Map<number, number>();
  /** The items that are left at the end, with their counts. */
  readonly outItems = new Map<number, number>();
  consumeCoin = 0;
  /** How often each output is forged. */
  readonly ids: Record<number, number> = {};

  getAvailableCount(id: number): number {
    return (this.ownItems.get(id) ?? 0) + (this.outItems.get(id) ?? 0);
  }
}

export class ForgeCache extends CacheBase {
  /** The runes chosen for melting, in the order of the choice. */
  readonly runeUid_indexMap = new Map<number, number>();
  curRuneSelectColor = -1;
  private hasEntered = false;

  get isEnterForgeAfterLogin(): boolean {
    return this.hasEntered;
  }
  set isEnterForgeAfterLogin(entered: boolean) {
    this.hasEntered = entered;
    Dispatcher.event(LocalEventName.EnterForge);
  }

  getRecipes(subtype: number): ItemData[] {
    return ForgeConfig.getItemsByFun(ItemUtil, ItemUtil.isSuitType, [ItemType.Equipment, subtype]);
  }
  /** How often the equipment in the bag suffices for this output. */
  getForgeCount(output: number): number {
    const row = ForgeConfig.getById(output);
    if (!row) return 0;
    const { id, count } = ForgeConfig.inputOf(row);
    return Math.floor(Cache.pack.itemPack.getItemCountById(id) / count);
  }
  getForgeEquipCalcInfo(subtype: number): ForgeCalcInfo {
    const plan = new ForgeCalcInfo();
    const owned = Cache.role.money.getMoney(MoneyId.coin);
    for (const { id: output } of this.getRecipes(subtype)) {
      const row = ForgeConfig.getById(output)!;
      const input = ForgeConfig.inputOf(row);
      if (!plan.ownItems.has(input.id)) plan.ownItems.set(input.id, Cache.pack.itemPack.getItemCountById(input.id));
      const possible = Math.floor(plan.getAvailableCount(input.id) / input.count);
      if (!possible) continue;
      const payable = row.coins ? Math.floor((owned - plan.consumeCoin) / row.coins) : Infinity;
      const forges = Math.min(possible, payable);
      plan.ids[output] = forges;
      plan.consumeCoin += row.coins * forges;
      plan.outItems.set(output, forges);
      const left = (plan.outItems.get(input.id) ?? -1) - forges * input.count;
      if (left < 0) plan.outItems.delete(input.id);
      else plan.outItems.set(input.id, left);
      // the coins have run out: what comes later would be paid with what is missing here
      if (payable < possible) break;
    }
    return plan;
  }
  isCanForgeEquip({ id }: ItemData): boolean {
    const row = ForgeConfig.getById(id);
    return !!row && RewardUtil.isEnoughConsume(`${row.input}&${MoneyId.coin}#${row.coins}`);
  }
  checkEquipTabRedTip(subtype: number): number {
    return this.getRecipes(subtype).some((item) => this.isCanForgeEquip(item)) ? 1 : 0;
  }
  checkForgeRuneRed(): boolean {
    return Cache.role.money.getMoney(MoneyId.smelting) >= ConstConfig.getValue('RongLianRune');
  }
  /** Something can be forged, and the player hasn't been there since the login. */
  isHomeForgeBtnNeedRedPoint(): number {
    if (this.hasEntered) return 0;
    return [1, 3, 2, 4].some((subtype) => this.checkEquipTabRedTip(subtype)) ? 1 : 0;
  }

  get curSelectRuneNum(): number {
    return this.runeUid_indexMap.size;
  }
  setCurRuneSelectColor(color: number): void {
    this.curRuneSelectColor = color;
  }
  runeSelectAddItem({ uid }: ItemData): void {
    if (!this.runeUid_indexMap.has(uid)) this.runeUid_indexMap.set(uid, this.runeUid_indexMap.size);
  }
  runeSelectDelItem({ uid }: ItemData): void {
    this.runeUid_indexMap.delete(uid);
  }
  clearRunes(): void {
    this.runeUid_indexMap.clear();
    this.curRuneSelectColor = -1;
  }
  get chosenRunes(): ItemData[] {
    return [...this.runeUid_indexMap.keys()].flatMap((uid) => Cache.pack.itemPack.getItemByUid(uid) ?? []);
  }
}
