import { record } from '#net/records';
import type { SPlayerRankInfo } from '#protocol/pvp';
import { TToplist } from '#protocol/toplist';
import { rowOfCard } from '#rules/ranks/rowOfCard';

/** The arena tells its ranking in records of its own. */
export const rowOfArena = ({ rank, extra, miniPlayer }: SPlayerRankInfo): TToplist =>
  record(TToplist, { rank, value: extra, ...rowOfCard(miniPlayer) });
