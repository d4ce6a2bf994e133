/** What the tables of items call the kinds of things. */
export enum ItemType {
  Money = 1,
  /** With runes and the weapons that grow. */
  Equipment,
  Prop,
  Fragment,
  Gift,
  GodEquipment,
  Cube,
  Machine,
  /** Props whose rows stand among those of money. */
  MoneyProp,
  /** Things that only sell. */
  Keepsake,
  Dress,
  Warship,
  Corps,
}
/** The subtype of equipment that is a rune. */
export const RUNE = 5;
/** What a gift gives when it is opened, by its subtype. */
export enum GiftType {
  Everything = 1,
  /** One of its contents, drawn. */
  Lot,
  /** One of its contents, chosen. */
  Choice = 4,
}
