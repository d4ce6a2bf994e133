import { type CopyMagicFieldRow, copyMagicFieldTable } from '#core/tables/t_copy_magic_field';
import { type MagicFieldRankRow, magicFieldRankTable } from '#core/tables/t_magic_field_rank';

/** Minutes of the day between which the bosses are there. */
export const OPENS = 12 * 60;
export const CLOSES = 23 * 60 + 30;

export const magicBossOf = (type: number): CopyMagicFieldRow | undefined => copyMagicFieldTable.where({ type })[0];
/** The price of a day's fights against a boss, for players without its VIP level. */
export const feeOf = ({ cost, vip }: CopyMagicFieldRow, own: number): number => Math.max(0, cost * (vip - own));
/** What a place in a boss's ranking brings. */
export const getRankReward = (type: number, rank: number): MagicFieldRankRow | undefined =>
  magicFieldRankTable.where({ type }).find(({ firstRank, lastRank }) => firstRank <= rank && rank <= lastRank);
