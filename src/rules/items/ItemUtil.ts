/*
 * Classifies items by the type, subtype, group, colour and flags of their rows, and counts what
 * the player owns. The predicates accept null and undefined and answer false, so screens can pass
 * an empty slot. Some build on others: the choice of a tooltip runs through several of them in
 * order, and `isEnough` relies on `getItemCount`, which picks the purse or the bag.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { heroTable } from '#core/tables/t_hero';
import { MONENG } from '#rules/heroes/mayWear';
import { BagKey } from './BagKey';
import { ItemConfig } from './ItemConfig';
import type { ItemData } from './ItemData';
import { GiftType, ItemType, PropKind, RED, RUNE } from './ItemType';
import { showSources } from './showSources';

type Item = ItemData | null | undefined;

export enum ToolTipTypeEnum {
  /**
   * This is 0, so a tooltip type must not be tested for truth.
   */
  Item,
  Equip,
  Skill,
  Rune,
  Medal,
  ZhanJian,
  MoNengEquip,
  Robot,
  ZhanJianSkill,
  GodEquip,
  GodEquipItem,
}

/** Whether a bit is set, also beyond 32 bits. */
const hasBit = (value: number, bit: number): boolean => Math.floor(value / bit) % 2 === 1;
/**
 * Makes a predicate for one type. Without subtypes any subtype will do. A missing item fails the
 * comparison of types, so its subtype is never read.
 */
const isKind =
  (type: number, ...subtypes: number[]) =>
  (item: Item): boolean =>
    item?.type === type && (!subtypes.length || subtypes.includes(item.subtype));

/** What kind of thing an item is. */
export const ItemUtil = {
  /** Kinds of the bag's prop tab. */
  propTypes: [
    ItemType.Prop,
    ItemType.Gift,
    ItemType.Keepsake,
    ItemType.MoneyProp,
    ItemType.Dress,
    ItemType.Corps,
  ] as readonly number[],

  // An argument left out matches everything, but 0 is compared like any other value. In
  // `isSuitType`, a subtype of 0 means any.
  isEqual: (item: Item, group?: number, type?: number, subtype?: number): boolean =>
    !!item?.itemInfo &&
    (group === undefined || item.group === group) &&
    (type === undefined || item.type === type) &&
    (subtype === undefined || item.subtype === subtype),
  isSuitType: (item: Item, type: number, subtype?: number): boolean =>
    item?.type === type && (!subtype || item.subtype === subtype),

  // `useType` is a sum of flags. 5 is 1 + 4: such an item can be used in the bag and, from two
  // pieces on, in a batch.
  canUseInBag: (item: Item): boolean => !!item && hasBit(item.useType, 1),
  isJumpUseItem: (item: Item): boolean => !!item && hasBit(item.useType, 2),
  canBatchUse: (item: Item): boolean => !!item && item.itemAmount > 1 && hasBit(item.useType, 4),
  canAutoUse: (item: Item): boolean => !!item && hasBit(item.useType, 8),
  canDecoInBag: (item: Item): boolean => !!item && hasBit(item.useType, 64),

  isMoney: isKind(ItemType.Money),
  isProp: (item: Item): boolean => !!item && ItemUtil.propTypes.includes(item.type),
  isEquip: (item: Item): boolean => item?.group === 1,
  isCommonEquip: (item: Item): boolean => item?.group === 1 && item.type === ItemType.Equipment,
  // Runes have the same type as other equipment, so group and subtype must tell them apart.
  isRune: (item: Item): boolean => item?.group === 3 && item.type === ItemType.Equipment && item.subtype === RUNE,
  // `isRune` is false for a missing item, which makes the `!` after it sound.
  isForgeRune: (item: Item): boolean => ItemUtil.isRune(item) && item!.color < RED,
  isMoNengEquip: isKind(ItemType.Equipment, MONENG.slot),
  isGodEquip: (item: Item): boolean => item?.group === 4,
  isDebris: isKind(ItemType.Fragment),
  isOptionanal: isKind(ItemType.Gift, GiftType.Choice),
  isMech: isKind(ItemType.GodEquipment),
  isMachine: isKind(ItemType.Machine),
  isRobot: isKind(ItemType.Machine, 2),
  isDressShow: (item: Item): boolean => item?.group === 2 && item.type === ItemType.Dress,
  isZhanJian: isKind(ItemType.Warship),
  isCorpsItem: isKind(ItemType.Corps),
  isUpStageItem: isKind(ItemType.Prop, 4, 53),
  isArenaTicket: isKind(ItemType.Prop, 14),
  isThunderRevive: isKind(ItemType.Prop, 15),
  isSteleUpLevel: isKind(ItemType.Prop, 25),
  isSteleUnlock: isKind(ItemType.Prop, 36),
  isQuickHandUp: isKind(ItemType.Prop, PropKind.IdleCard),
  isHeroUpStarItem: isKind(ItemType.Prop, PropKind.StandIn),
  // Starts one above `RED`: an item of colour 6 doesn't pass, one of colour 7 does.
  isRarityItem: (item: Item): boolean => !!item && item.color > 6,
  /** Worn by a hero. */
  isEquiped: (item: Item): boolean => !!item && item.bagType >= BagKey.heroEquip && item.bagType < BagKey.heroGodEquip,

  // The order matters: runes and the `isMoNengEquip` kind are of type Equipment as well, and would
  // get the plain equipment tooltip if that check came first. Whatever matches nothing, a missing
  // item included, gets `Item`.
  getToolTipType(item: Item): ToolTipTypeEnum {
    if (ItemUtil.isRune(item)) return ToolTipTypeEnum.Rune;
    if (ItemUtil.isZhanJian(item)) return ToolTipTypeEnum.ZhanJian;
    if (ItemUtil.isMoNengEquip(item)) return ToolTipTypeEnum.MoNengEquip;
    if (ItemUtil.isRobot(item)) return ToolTipTypeEnum.Robot;
    if (ItemUtil.isGodEquip(item)) return ToolTipTypeEnum.GodEquip;
    return item?.type === ItemType.Equipment ? ToolTipTypeEnum.Equip : ToolTipTypeEnum.Item;
  },

  /** Race of a fragment; two races in one number for those that fit both. */
  getDebrisPhyle({ id, subtype, itemInfo }: ItemData): number {
    // What the fields mean depends on the subtype: for 1 the second is a hero's id, for 2 the
    // third is a race.
    const fields = itemInfo?.suitList ?? [];
    if (subtype === 1) {
      const hero = heroTable.get(fields[1] ?? 0);
      if (!hero) Framework.logError(`getDebrisPhyle code:${id}, heroId:${fields[1]}`);
      // A hero that the table doesn't know is logged and counted as race 1.
      return hero?.phyle ?? 1;
    }
    if (subtype !== 2) return 0;
    // The digits are joined, not added: with seven fields, races 1 and 3 give 13.
    return Number(fields.length === 7 ? `${fields[2]}${fields[5]}` : fields[2]);
  },
  getDebrisStar({ subtype, itemInfo }: ItemData): number {
    // The star stands first in the list for subtype 1 and second for subtype 2.
    return subtype === 1 || subtype === 2 ? (itemInfo?.suitList[subtype - 1] ?? 0) : 0;
  },

  /** Pieces owned: a balance for currencies, what the bag holds for everything else. */
  getItemCount(id: number): number {
    const row = ItemConfig.getCfg(id);
    if (!row) return 0;
    // Currencies have their balance in the role's cache and not in the bag, so the row's type
    // decides where to look.
    return row.type === ItemType.Money ? Cache.role.money.getMoney(id) : Cache.pack.itemPack.getItemCountById(id);
  },
  /** For one item or balance. With `isTip`, tells what is missing and where it comes from. */
  isEnough(id: number, count: number, isTip = false): boolean {
    const row = ItemConfig.getCfg(id);
    // An id without a row is never enough, even for a count of 0. It also brings no notice, as
    // there is no name to tell.
    const isEnough = !!row && ItemUtil.getItemCount(id) >= count;
    if (!isEnough && isTip && row) {
      notices.roll(row.name + Lang.get('不足'));
      showSources(id);
    }
    return isEnough;
  },
};
