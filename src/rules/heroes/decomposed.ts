import { heroTable } from '#core/tables/t_hero';
import { heroStageTable } from '#core/tables/t_hero_stage';
import { type Reward, sumRewards } from '#rules/items/rewardText';

/** Only heroes up to this star can be taken apart, and so many at once. */
export const MOST_STARS = 5;
export const AT_ONCE = 15;

/** What heroes become when they are taken apart, beside what they wear. */
export function decomposed(heroes: readonly { heroId: number; stage: number }[]): Reward[] {
  const yields = heroes.flatMap(({ heroId, stage }) => [
    heroTable.get(heroId)?.decompose ?? '',
    (stage > 0 && heroStageTable.get(stage - 1)?.cost) || '',
  ]);
  return sumRewards(yields);
}
