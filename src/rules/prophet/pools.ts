import { prephetStarMapCampTable } from '#core/tables/t_prephet_star_map_camp';
import { type PrephetTempleCardPoolRow, prephetTempleCardPoolTable } from '#core/tables/t_prephet_temple_card_pool';
import { type PrephetTempleLotteryRow, prephetTempleLotteryTable } from '#core/tables/t_prephet_temple_lottery';
import type { Reward } from '../items/rewardText';
import { shareOf } from '../summon/shareOf';

/** What a row of the pools is for. */
enum Kind {
  Draw = 1,
  Conversion,
}
/** Whole heroes, or a few of their fragments. */
export enum Camp {
  Whole = 1,
  Fragments,
}

export const drawPools = (): readonly PrephetTempleCardPoolRow[] =>
  prephetTempleCardPoolTable.where({ kind: Kind.Draw });
/** By what heroes can be converted; 0 stands for every race or star. */
export const getExchangeHeroPoolCfg = (phyle = 0, star = 0): readonly PrephetTempleCardPoolRow[] =>
  prephetTempleCardPoolTable.where({ kind: Kind.Conversion }).filter(({ starRaceList: [fits] }) => {
    return (!phyle || fits?.phyle === phyle) && (!star || fits?.star === star);
  });

/** Bought with each draw. */
export const goodsOf = ({ buyList }: PrephetTempleCardPoolRow): Reward[] =>
  buyList.flatMap(({ id, count, otherId, otherCount }) => [
    { id, count },
    { id: otherId, count: otherCount },
  ]);
export const campsOf = (poolId: number, star: number): { camp: number; weight: number }[] =>
  prephetStarMapCampTable.where({ poolId, star })[0]?.campWeightsList ?? [];
export const dropsOf = (poolId: number, star: number, camp?: Camp): readonly PrephetTempleLotteryRow[] =>
  prephetTempleLotteryTable.where(camp ? { kind: Kind.Draw, poolId, star, camp } : { kind: Kind.Draw, poolId, star });

/** How likely a draw brings whole heroes of a star, or fragments of them. */
export const getHeroRateByCfgAndStarAndCamp = (pool: PrephetTempleCardPoolRow, star: number, camp: Camp): number =>
  shareOf(pool.starWeightsList, (each) => each.star === star) *
  shareOf(campsOf(pool.id, star), (each) => each.camp === camp);
/** How likely a draw brings this very thing. */
export function getHeroDebrisRateNum(row: PrephetTempleLotteryRow): number {
  const { poolId, star, camp } = row;
  const pool = prephetTempleCardPoolTable.where({ id: poolId })[0];
  if (!pool) return 0;
  return (
    getHeroRateByCfgAndStarAndCamp(pool, star, camp) * shareOf(dropsOf(poolId, star, camp), (each) => each === row)
  );
}
