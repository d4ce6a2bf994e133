import { type SummonLotteryRow, summonLotteryTable } from '#core/tables/t_summon_lottery';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { summonStarMapCampTable } from '#core/tables/t_summon_star_map_camp';
import type { Reward } from '../items/rewardText';
import { shareOf } from './shareOf';

/** The news of a day that tell who called the most five-star heroes, as `t_day_news` numbers them. */
export const SUMMON_NEWS = 3;
/** How the server names the ways to draw. */
export enum Draw {
  Free = 1,
  Once,
  Ten,
}
export const timesOf = (draw: Draw): number => (draw === Draw.Ten ? 10 : 1);

/** The usual ticket, or its replacement when there are too few. */
export function priceOf(pool: SummonPoolRow, draw: Draw, owned: (id: number) => number): Reward | undefined {
  const cost = pool.costsList.find((each) => each.draw === draw);
  if (!cost) return undefined;
  const { id, count, otherId, otherCount = 0 } = cost;
  return otherId && owned(id) < count ? { id: otherId, count: otherCount } : { id, count };
}
/** Draws come as an extra with these purchases: items first, then points. A free draw needs none. */
export function goodsOf(pool: SummonPoolRow, draw: Draw): Reward[] {
  const goods = pool.buyItemsList.find((each) => each.draw === draw);
  if (!goods) return [];
  const { id, count, otherId, otherCount = 0 } = goods;
  return [{ id, count }, ...(otherId ? [{ id: otherId, count: otherCount }] : [])];
}

const NO_LIMIT = '0000';
export const isDated = ({ openTime, closeTime }: SummonPoolRow): boolean =>
  !openTime.startsWith(NO_LIMIT) && !closeTime.startsWith(NO_LIMIT);
/** `time` is the server's time, to be read without a time zone, as the tables are written. */
export const isInDate = (pool: SummonPoolRow, time: number): boolean =>
  !isDated(pool) || (time >= calendarTime(pool.openTime) && time <= calendarTime(pool.closeTime));
export const calendarTime = (text: string): number => Date.parse(`${text.replace(' ', 'T')}Z`);

const VIP = 1;
/** The VIP level that a draw asks for. */
export function vipFor({ gateList: [gate], vipAllowanceList }: SummonPoolRow, draw: Draw): number {
  const allowance = vipAllowanceList.find(({ kind }) => kind === 0);
  const isBarred = draw === Draw.Once ? allowance?.once === 0 : draw === Draw.Ten && allowance?.ten === 0;
  return gate?.type === VIP && isBarred ? gate.level : 0;
}

/** Shares of the races among the heroes of a star; race 6 stands for the featured ones. */
export const campsOf = (poolId: number, star: number): { camp: number; weight: number }[] =>
  summonStarMapCampTable.where({ poolId, star })[0]?.campWeightsList ?? [];
/** The chance of a star, in hundredths of a percent. */
export const getPoolHeroRateByStar = (kind: number, star: number): number =>
  summonPoolTable.where({ kind })[0]?.starWeightsList.find((each) => each.star === star)?.weight ?? 0;
/** How likely a single draw brings this hero: first its star is drawn, then its race, then the hero. */
export function getHeroRateNum(row: SummonLotteryRow): number {
  const { poolId, star, camp } = row;
  const pool = summonPoolTable.where({ id: poolId })[0];
  if (!pool) return 0;
  const rivals = summonLotteryTable.where({ poolId, star, camp });
  const own = shareOf(rivals, ({ id }) => id === row.id);
  const ofStar = shareOf(pool.starWeightsList, (each) => each.star === star);
  return ofStar * shareOf(campsOf(poolId, star), (each) => each.camp === camp) * own;
}
