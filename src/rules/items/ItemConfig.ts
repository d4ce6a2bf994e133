import { Lang } from '#core/config/Lang';
import type { Table } from '#core/config/Table';
import { environment } from '#core/run/environment';
import { type EquipSuitRow, equipSuitTable } from '#core/tables/t_equip_suit';
import { type ItemRow, itemTable } from '#core/tables/t_item';
import { itemEquipTable } from '#core/tables/t_item_equip';
import { type ItemGetRow, itemGetTable } from '#core/tables/t_item_get';
import { itemGiftTable } from '#core/tables/t_item_gift';
import { type ItemJumpRow, itemJumpTable } from '#core/tables/t_item_jump';
import { itemMoneyTable } from '#core/tables/t_item_money';
import { ItemType } from './ItemType';

/** The four tables share one layout. An id in two of them belongs to the earlier one. */
const TABLES = [itemTable, itemEquipTable, itemGiftTable, itemMoneyTable] as unknown as Table<ItemRow>[];
const [props, equipment, gifts, money] = TABLES as [Table<ItemRow>, Table<ItemRow>, Table<ItemRow>, Table<ItemRow>];
/** Kinds of the first table. */
const PROPS: readonly number[] = [ItemType.Prop, ItemType.Machine, ItemType.Keepsake, ItemType.Warship];

export interface ItemFilter {
  color?: number;
  effect?: number;
  effectEx?: number;
  career?: number;
  careerLevel?: number;
  itemLevel?: number;
}

/** Mini-games may not advertise what they sell: the first mention of each becomes a harmless word, once a row. */
function withoutShops(row: ItemRow): ItemRow {
  if (!row.desc || Object.hasOwn(row, 'desc')) return row;
  const value = ['元宝', '商城', '商店'].reduce(
    (desc, word) => desc.replace(Lang.get(word), Lang.get('活动')),
    row.desc,
  );
  return Object.defineProperty(row, 'desc', { value });
}

/** All items, currencies and equipment, by id and by kind. */
export class ItemConfig {
  static getCfg(id: number): ItemRow | undefined {
    for (const table of TABLES) {
      const row = table.get(id);
      if (row) return environment.isMiniGame ? withoutShops(row) : row;
    }
    return undefined;
  }
  /** The hero whom a card or fragment belongs to; 0 for none. */
  static heroIdOf(id: number): number {
    return ItemConfig.getCfg(id)?.suitList[1] ?? 0;
  }
  /** A currency by its id, or by its subtype. */
  static getItemMoneyCfg(value: number): ItemRow | undefined {
    return value > 10_000 ? money.get(value) : money.where({ type: ItemType.Money, subtype: value })[0];
  }
  private static tableOf(type: number): Table<ItemRow> {
    if (type === ItemType.Gift) return gifts;
    if (type === ItemType.Money || type === ItemType.MoneyProp) return money;
    return PROPS.includes(type) ? props : equipment;
  }
  static getItemsByType(type: number, subtype: number): readonly ItemRow[] {
    return ItemConfig.tableOf(type).where({ type, subtype });
  }
  static getCfgByType_SubType_ItemLevel(type: number, subtype: number, itemLevel: number): ItemRow | undefined {
    return (type === ItemType.Prop || type === ItemType.Keepsake ? props : equipment).where({
      type,
      subtype,
      itemLevel,
    })[0];
  }
  /** Rows of a kind whose named columns have these values. */
  static getItemsByParam(type: number, subtype: number, filter: ItemFilter): ItemRow[] {
    const wanted = Object.entries(filter) as [keyof ItemFilter, number][];
    return ItemConfig.getItemsByType(type, subtype).filter((row) =>
      wanted.every(([name, value]) => row[name] === value),
    );
  }
  static getItemsByName(text: string): ItemRow[] {
    return TABLES.flatMap((table) => table.all().filter((row) => row.name.includes(text)));
  }

  static getSuits(id: number): readonly EquipSuitRow[] {
    return equipSuitTable.where({ suit: id });
  }
  static getItemGetById(id: number): ItemGetRow | undefined {
    return itemGetTable.get(id);
  }
  /** Where using an item leads: a rule of its own, or that of its kind. */
  static getItemJumpByItemId(id: number): ItemJumpRow | undefined {
    const row = ItemConfig.getCfg(id);
    return row && (itemJumpTable.get(id) ?? itemJumpTable.where({ type: row.type, subtype: row.subtype })[0]);
  }
}
