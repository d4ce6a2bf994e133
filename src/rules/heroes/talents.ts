import type { HeroTalentRow } from '#core/tables/t_hero_talent';

/** The star at which each slot opens. */
export const TALENT_STARS = [6, 11];

/** How well a talent fits a career: 0 not at all, 2 best. */
export function fitOf({ careers }: HeroTalentRow, career: number): number {
  const pairs = careers.split('&').map((pair) => pair.split('#').map(Number));
  return pairs.find(([of]) => of === career)?.[1] ?? 0;
}
