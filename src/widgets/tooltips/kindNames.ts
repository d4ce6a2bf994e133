/*
 * Turns the type and subtype of an item into a translated label. Most types are looked up
 * directly, while equipment and dress items go by their subtype in a table of their own.
 */
import { Lang } from '#core/config/Lang';
import type { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';

/** What the kinds of items are called. */
const EItemType: Record<number, string> = {
  1: '货币',
  2: '装备',
  3: '道具',
  4: '碎片',
  5: '礼包',
  6: '机甲',
  7: '方体',
  8: '机兵',
  11: '装扮',
};
const EEquipType: Record<number, string> = { 1: '武器', 2: '头盔', 3: '装甲', 4: '靴子' };
export const EGodEquipType: Record<number, string> = { 1: '飞车', 2: '手炮', 3: '手枪', 4: '手套' };
const EDressShowItem: Record<number, string> = {
  1: '头像',
  2: '头像框',
  3: '称号',
  4: '勋章',
  5: '背景',
  6: '皮肤',
};

/** Dress shows and equipment go by their own kinds. */
export function typeNameOf({ type, subtype }: ItemData): string {
  // For other types names is undefined, which sends the lookup to EItemType.
  const names = { [ItemType.Equipment]: EEquipType, [ItemType.Dress]: EDressShowItem }[type];
  return Lang.get(names ? names[subtype] : EItemType[type]);
}
