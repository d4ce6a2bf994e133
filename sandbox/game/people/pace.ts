import { checkpointTable } from '#core/tables/t_checkpoint';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { SHARE } from '#rules/heroes/AttrInfo';
import { EXCHANGED, RISES_FROM } from '#rules/heroes/canReach';
import type { Bonus } from '../family';

/** How far a player usually is who plays each day: day, checkpoint, player level, hero level, stars. */
const PACE = [
  [0, 1, 1, 1, 2],
  [1, 24, 11, 27, 4],
  [3, 45, 16, 45, 5],
  [7, 81, 24, 67, 7],
  [14, 123, 31, 86, 8],
  [30, 165, 45, 115, 8],
  [60, 212, 70, 155, 10],
  [120, 268, 90, 200, 12],
  [240, 292, 97, 250, 13],
  [400, 300, 100, 300, 15],
] as const;

export interface Pace {
  checkpoint: number;
  level: number;
  heroLevel: number;
  star: number;
}
/** The stage of a player after so many days. */
export function paceAt(day: number): Pace {
  const next = PACE.find(([from]) => from > day) ?? PACE.at(-1)!;
  const last = PACE.findLast(([from]) => from <= day) ?? PACE[0];
  const share = next === last ? 0 : (day - last[0]) / (next[0] - last[0]);
  const at = (column: 1 | 2 | 3 | 4): number => Math.floor(last[column] + (next[column] - last[column]) * share);
  const checkpoint = at(1);
  // nobody has passed a boss whose level he lacks
  const least = checkpointTable.get(checkpoint - 1)?.level ?? 0;
  return { checkpoint, level: Math.max(least, at(2)), heroLevel: at(3), star: at(4) };
}
/** What somebody wears adds that share of life, attack and defence. */
export const gear = (share: number): Bonus[] => [0, 1, 2].map((code) => [SHARE, code, Math.round(10_000 * share)]);
/** After so many days gear has doubled what levels and stars give, if somebody plays everything each day. */
const GEARED = 12;
/** What somebody wears by then. Some care less for it than others do. */
export const gearAt = (days: number, care: number): Bonus[] => gear(Math.min(1, days / GEARED) * care);
/** Among how many heroes of a career somebody chooses: enough for the pairs of three teams. */
const CHOICE = 6;
/**
 * Heroes of a career as players have them: few of these begin with five stars until the others can rise no further. With
 * such heroes alone a party beats everybody of its power.
 */
export function usualHeroes(career: number, star: number, without: Record<number, unknown> = {}): HeroRow[] {
  const able = heroTable.all().filter((row) => row.career === career && row.star >= RISES_FROM && !(row.id in without));
  return able.toSorted((a, b) => (star > EXCHANGED ? b.star - a.star : a.star - b.star)).slice(0, CHOICE);
}
/** From this level on there are modes of several teams. */
export const SEVERAL_TEAMS = 35;
/** How far somebody's other teams have grown: a few players train all, most only the first. */
const RESERVES = [0.8, 0.001] as const;
/** After how many days a first team is as strong as this one. Neglect goes from 0 to 1. */
export const daysOfTeam = (days: number, neglect: number, team: number): number =>
  team ? (days * RESERVES[0] * (RESERVES[1] / RESERVES[0]) ** neglect) / team : days;
/** After how many days a player usually has that level. */
export function dayOfLevel(level: number): number {
  let day = 0;
  while (day < PACE.at(-1)![0] && paceAt(day).level < level) day += 0.25;
  return day;
}
