import { type HeroTalentRow, heroTalentTable } from '#core/tables/t_hero_talent';
import { skillTable } from '#core/tables/t_skill';

/** The star at which each slot opens. */
export const TALENT_STARS = [6, 11];

/** How well a talent fits a career: 0 not at all, 2 best. */
export const fitOf = ({ careersList }: HeroTalentRow, career: number): number =>
  careersList.find((each) => each.career === career)?.score ?? 0;

/** The row of a learned talent. */
export function talentRow(skillId: number): HeroTalentRow | undefined {
  const { series = 0, level = 0 } = skillTable.get(skillId) ?? {};
  return heroTalentTable.where({ series, level })[0];
}
/** What a talent has cost, level by level. */
export function paidFor(skillId: number): string[] {
  const { series = 0, level = 0 } = talentRow(skillId) ?? {};
  return Array.from({ length: level }, (_, i) => heroTalentTable.where({ series, level: i + 1 })[0]?.cost ?? '');
}
