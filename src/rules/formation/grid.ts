import { heroTable } from '#core/tables/t_hero';
import type { HeroItemData } from '../heroes/HeroItemData';

const TANK = 4;
/** Cells that each career may take, the best first. Only tanks must stand in front. */
const CELLS: Record<number, readonly number[]> = {
  1: [3, 4, 5, 1, 2],
  2: [5, 4, 3, 2, 1],
  [TANK]: [1, 2],
  8: [5, 4, 3, 2, 1],
};
export const GRID_SIZE = 5;
export const ONLY_FRONT = '坦克只能放在第1排';

export function cellsOf(career = 0): readonly number[] {
  return CELLS[career] ?? [1, 2, 3, 4, 5];
}

export type Placement = Map<number, HeroItemData>;
type Fighter = { heroId: number };
const cellsFor = ({ heroId }: Fighter): readonly number[] => cellsOf(heroTable.get(heroId)?.career);

/**
 * Places a hero on the best free cell. If a tank finds none in front, a hero who may stand behind makes room. Returns
 * whether there was a cell.
 */
export function enter<F extends Fighter>(placed: Map<number, F>, hero: F): boolean {
  const free = (who: F): number | undefined => cellsFor(who).find((cell) => !placed.has(cell));
  let cell = free(hero);
  if (!cell) {
    cell = cellsFor(hero).find((each) => free(placed.get(each)!));
    const other = cell && placed.get(cell);
    if (other) placed.set(free(other)!, other);
  }
  if (cell) placed.set(cell, hero);
  return !!cell;
}
/** Whether there is a cell for another hero. */
export const hasRoomFor = <F extends Fighter>(placed: ReadonlyMap<number, F>, hero: F): boolean =>
  enter(new Map(placed), hero);

/** Why a hero can't join, or an empty text. */
export function refusal(placed: Placement, hero: HeroItemData): string {
  if (hero.value === 0) return '英雄已死亡';
  if (placed.size >= GRID_SIZE) return '上阵人数已满';
  if ([...placed.values()].some(({ heroId }) => heroId === hero.heroId)) return '不能同时上阵2个相同的英雄';
  return cellsFor(hero).some((cell) => !placed.has(cell)) ? '' : ONLY_FRONT;
}
/** Moves a hero to another cell and swaps it with whoever stands there. Returns whether both may stand so. */
export function move(placed: Placement, from: number, to: number): boolean {
  const [hero, other] = [placed.get(from), placed.get(to)];
  if (!hero || !cellsFor(hero).includes(to)) return false;
  if (other && !cellsFor(other).includes(from)) return false;
  placed.set(to, hero);
  if (other) placed.set(from, other);
  else placed.delete(from);
  return true;
}
