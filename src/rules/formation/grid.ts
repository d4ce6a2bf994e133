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

export function getHeroIndexes(career = 0): readonly number[] {
  return CELLS[career] ?? [1, 2, 3, 4, 5];
}

export type Placement = Map<number, HeroItemData>;
type Fighter = { heroId: number };
const cellsFor = ({ heroId }: Fighter): readonly number[] => getHeroIndexes(heroTable.get(heroId)?.career);

export const isCanPushToIndex = (cell: number, hero: Fighter): boolean => cellsFor(hero).includes(cell);
export const isFull = (placed: Placement): boolean => placed.size >= GRID_SIZE;
/** Whether such a hero stands there; players may own several of a kind. */
export const isExist = (placed: Placement, heroId: number): boolean =>
  [...placed.values()].some((hero) => hero.heroId === heroId);

/** The cell of a hero, or 0. Borrowed heroes are numbered separately, so the label is compared too. */
export function cellOf(placed: Placement, { roleId, heroId, label }: HeroItemData): number {
  for (const [cell, data] of placed)
    if (data.roleId === roleId && data.heroId === heroId && data.label === label) return cell;
  return 0;
}

/** Places a hero on the best free cell. Returns whether there was one. */
export function pushRole<F extends Fighter>(placed: Map<number, F>, hero: F): boolean {
  const cell = cellsFor(hero).find((each) => !placed.has(each));
  if (cell) placed.set(cell, hero);
  return !!cell;
}
/** The same, but if a tank finds no cell in front, a hero who may stand behind makes room. */
export function enter<F extends Fighter>(placed: Map<number, F>, hero: F): boolean {
  if (pushRole(placed, hero)) return true;
  const cell = cellsFor(hero).find((each) => pushRole(placed, placed.get(each)!));
  if (cell) placed.set(cell, hero);
  return !!cell;
}

/** Why a hero can't join, or an empty text. */
export function refusal(placed: Placement, hero: HeroItemData): string {
  if (hero.value === 0) return '英雄已死亡';
  if (isFull(placed)) return '上阵人数已满';
  if (isExist(placed, hero.heroId)) return '不能同时上阵2个相同的英雄';
  return cellsFor(hero).some((cell) => !placed.has(cell)) ? '' : ONLY_FRONT;
}
/** Places a hero on this cell. Returns whether that is allowed. */
export function updateItem(placed: Placement, cell: number, hero: HeroItemData): boolean {
  if (!isCanPushToIndex(cell, hero)) return false;
  placed.set(cell, hero);
  return true;
}
/** Lets two heroes change places. Returns whether both may stand so. */
export function swapItem(placed: Placement, one: number, other: number): boolean {
  const [first, second] = [placed.get(one), placed.get(other)];
  if (!first || !second || !isCanPushToIndex(other, first) || !isCanPushToIndex(one, second)) return false;
  placed.set(one, second).set(other, first);
  return true;
}
