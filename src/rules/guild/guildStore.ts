import { ItemConfig } from '#rules/items/ItemConfig';

/** Terms on which the guild's warehouse takes and gives an item. */
export interface StoreTerms {
  /** Pieces of a group, and what a group is worth. */
  donated: { size: number; worth: number };
  sold: { size: number; worth: number };
  limitKind: LimitKind;
  /** Groups that may be bought in a period. */
  limit: number;
  /** Groups that may be donated at a time; 0: none. */
  most: number;
  /** Pieces for which the warehouse has room. */
  room: number;
}
export enum LimitKind {
  None,
  Day,
  Week,
}
/** What a member has done in the warehouse. */
export enum StoreDeed {
  Donation = 1,
  Exchange,
}
/** The money of the warehouse. */
export const COURAGE = 110130001;

const NONE: StoreTerms['sold'] = { size: 1, worth: 0 };
export function termsOf(itemId: number): StoreTerms {
  const row = ItemConfig.getCfg(itemId);
  return {
    donated: row?.guildDonateList[0] ?? NONE,
    sold: row?.guildExchangeList[0] ?? NONE,
    limitKind: row?.guildLimitKind ?? LimitKind.None,
    limit: row?.guildLimit ?? 0,
    most: row?.guildDonateMax ?? 0,
    room: row?.guildStore ?? 0,
  };
}
