import { record } from '#net/records';
import type { SPlayerRankInfo } from '#protocol/pvp';
import { TToplist } from '#protocol/toplist';
import { rowOfCard } from '#rules/ranks/rowOfCard';

/** Converts an entry of the arena's ranking, which has a format of its own. */
export const rowOfArena = ({ rank, extra, miniPlayer }: SPlayerRankInfo): TToplist =>
  record(TToplist, { rank, value: extra, ...rowOfCard(miniPlayer) });
