import type { HeroTalentRow } from '#core/tables/t_hero_talent';

/** The star at which each slot opens. */
export const TALENT_STARS = [6, 11];

/** How well a talent fits a career: 0 not at all, 2 best. */
export const fitOf = ({ careersList }: HeroTalentRow, career: number): number =>
  careersList.find((each) => each.career === career)?.score ?? 0;
