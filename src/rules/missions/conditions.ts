import { readGroups } from '#core/config/lists';
import { missionTable } from '#core/tables/t_mission';
import { MissionType } from '#rules/missions/MissionType';
import { Deed } from './Deed';

/** The story's missions, which lead the player. Their rewards come without a press. */
export const MAIN_LINES: readonly number[] = [MissionType.MainLine, MissionType.SecondLine];
/** When missions begin anew. */
export enum Period {
  Daily = 2,
  Weekly,
}
/** What a mission asks for: a deed, a number, a target. */
export interface MissionCondition {
  type: Deed | number;
  num: number;
  target: number;
}

const known = new Map<string, readonly MissionCondition[]>();
/** "type#num#target&..." */
export function readConditions(text = ''): readonly MissionCondition[] {
  let conditions = known.get(text);
  if (!conditions) {
    conditions = readGroups(text).map(([type = 0, num = 0, target = Number.NaN]) => ({ type, num, target }));
    known.set(text, conditions);
  }
  return conditions;
}

export const getCompleteCondition = (missionId: number): readonly MissionCondition[] =>
  readConditions(missionTable.get(missionId)?.conditions);

/**
 * Conditions whose goal is their target, and those that have one counter for each number. Only other servers ask for the
 * bare numbers; `missionPlaces` tells where most of them are done.
 */
const GOAL_IS_TARGET = new Set<number>([
  Deed.CopyToday,
  Deed.CopyEver,
  Deed.WarshipLevel,
  Deed.OwnHero,
  Deed.CupPlace,
  1011,
  1020,
]);
const COUNTED_BY_NUMBER = new Set<number>([
  ...[Deed.Copy, Deed.CopyOfType, Deed.ThunderCrossing, Deed.Purchase],
  ...[29, 30, 32, 33, 90, 91, 92, 93, 94, 308, 408, 416, 419, 426, 427, 1001, 1002, 1012, 1015, 1018, 1601],
]);
const ONCE = new Set<number>([Deed.ArenaRank, Deed.ArenaPlace, Deed.Guild, 1003]);
/** Plots and guides: the number says which one. */
export const PLAYED: ReadonlySet<number> = new Set<number>([Deed.Plot, Deed.SidePlot, Deed.Guide]);

export function goalOf({ type, num, target }: MissionCondition): number {
  if (PLAYED.has(type) || ONCE.has(type)) return 1;
  return GOAL_IS_TARGET.has(type) || COUNTED_BY_NUMBER.has(type) ? target : num;
}
/** Whether deeds count for a condition only with its own number, such as those in a certain shop. */
export const isAboutNumber = ({ type }: MissionCondition): boolean =>
  PLAYED.has(type) || GOAL_IS_TARGET.has(type) || COUNTED_BY_NUMBER.has(type);

/** How far a condition is by its counter: numbers, and how often each came up; 0 holds the sum. */
export function countIn(counter: Readonly<Record<string, number>>, { type, num, target }: MissionCondition): number {
  const sum = (wanted: (key: number) => boolean): number =>
    Object.entries(counter).reduce((total, [key, count]) => total + (wanted(Number(key)) ? count : 0), 0);
  if (type === Deed.ArenaRank || type === Deed.ArenaPlace) return counter[0]! > 0 && counter[0]! <= num ? 1 : 0;
  if (type === Deed.CupPlace) return sum((key) => key <= target);
  if (type === Deed.ForgedColor) return sum((key) => key >= target);
  const isByNumber = COUNTED_BY_NUMBER.has(type) || PLAYED.has(type) || type === 414 || type === 1003;
  return (isByNumber ? counter[num] : counter[0]) ?? 0;
}
