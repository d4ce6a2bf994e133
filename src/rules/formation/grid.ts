import type { HeroItemData } from '../heroes/HeroItemData';

const TANK = 4;
/** Cells that each career may take, the best first. Only tanks are bound to the front. */
const CELLS: Record<number, readonly number[]> = {
  1: [3, 4, 5, 1, 2],
  2: [5, 4, 3, 2, 1],
  [TANK]: [1, 2],
  8: [5, 4, 3, 2, 1],
};
export const GRID_SIZE = 5;

export function cellsOf(career = 0): readonly number[] {
  return CELLS[career] ?? [1, 2, 3, 4, 5];
}

export type Placement = Map<number, HeroItemData>;

/** Why a hero can't join; empty when they can. */
export function refusal(placed: Placement, hero: HeroItemData): string {
  if (hero.value === 0) return '英雄已死亡';
  if (placed.size >= GRID_SIZE) return '上阵人数已满';
  if ([...placed.values()].some(({ heroId }) => heroId === hero.heroId)) return '不能同时上阵2个相同的英雄';
  return freeCell(placed, hero) ? '' : '坦克只能放在第1排';
}
export function freeCell(placed: Placement, { hero }: HeroItemData): number | undefined {
  return cellsOf(hero?.career).find((cell) => !placed.has(cell));
}
/** To another cell; whoever stands there changes places. Answers whether both may. */
export function move(placed: Placement, from: number, to: number): boolean {
  const [hero, other] = [placed.get(from), placed.get(to)];
  if (!hero || !cellsOf(hero.hero?.career).includes(to)) return false;
  if (other && !cellsOf(other.hero?.career).includes(from)) return false;
  placed.set(to, hero);
  if (other) placed.set(from, other);
  else placed.delete(from);
  return true;
}
