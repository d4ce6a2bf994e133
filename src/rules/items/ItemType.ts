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
/** The colour of red things, and of all that are better. */
export const RED = 6;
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
/** Subtypes of props that do something when they are used. */
export enum PropKind {
  /** Ends waiting for a robot earlier. */
  Hurry = 54,
  /** Brings what idle heroes earn in some hours. */
  IdleCard = 56,
  /** Stands in for a hero who would be used up. */
  StandIn = 57,
}
