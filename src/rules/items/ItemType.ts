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
  Dress = 11,
  Warship,
  Corps,
}
/** The subtype of equipment that is a rune. */
export const RUNE = 5;
