import { constTable } from '#core/tables/t_const';
import { heroTable } from '#core/tables/t_hero';
import { xingHangCostTable } from '#core/tables/t_xing_hang_cost';
import type { XingHangMissionRow } from '#core/tables/t_xing_hang_mission';

/** What ships fly with. */
export const ENERGY = 110060001;
export const MAX_ENERGY = 22_000;
/** A refresh for which nothing else is paid. */
export const VOUCHER = 306001;
/** Privileges of one pack, whose id is the last one. The first is only shown: it has the same effect as the last. */
export const [FASTER, MORE_REWARDS, HALF_TIME] = [2, 3, 4] as const;

export const energyPrice = (): number => constTable.get('XingHangEnergy')?.value ?? 0;
export const freeRefreshes = (): number => constTable.get('XingHangMission')?.value ?? 0;
export const refreshPrice = (): number => constTable.get('XingHangMission')?.value3 ?? 0;
/** Diamonds for which a voyage ends at once. */
export const finishPrice = (secondsLeft: number): number =>
  xingHangCostTable.all().find(({ minSeconds, maxSeconds }) => minSeconds <= secondsLeft && secondsLeft <= maxSeconds)
    ?.price ?? 0;

/** What is missing in the chosen heroes: enough stars, or a race. */
export function lackOf(
  row: XingHangMissionRow,
  heroes: readonly { heroId: number; star: number }[],
): { star: number } | { race: number } | undefined {
  if (!heroes.some(({ star }) => star >= row.star)) return { star: row.star };
  const races = heroes.map(({ heroId }) => heroTable.get(heroId)?.phyle);
  const [race] = row.phylesList.filter((asked) => asked && !races.includes(asked)).sort((a, b) => a - b);
  return race ? { race } : undefined;
}
