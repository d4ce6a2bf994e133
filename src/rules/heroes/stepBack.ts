import { constTable } from '#core/tables/t_const';
import { heroLevelTable } from '#core/tables/t_hero_level';
import { heroStageTable } from '#core/tables/t_hero_stage';
import { heroStarTable } from '#core/tables/t_hero_star';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { HeroConfig } from './HeroConfig';
import { paidFor, TALENT_STARS } from './talents';

interface Grown {
  heroId: number;
  star: number;
  level: number;
  stage: number;
  /** Learned talents by slot. */
  talents?: Record<number, number>;
}

/** A hero after its return to a lower star, and what is given back: only what was paid. */
export function stepBack(hero: Grown, star: number): Grown & { refund: Reward[] } {
  const rate = (constTable.get('HeroTransform')?.value ?? 0) / 100;
  const sum = new Map<number, number>();
  const add = (cost = '', share: (place: number) => number = () => rate): void =>
    readRewards(cost).forEach(({ id, count }, place) => sum.set(id, (sum.get(id) ?? 0) + count * share(place)));

  for (let at = star; at < hero.star; at++)
    add(heroStarTable.get(hero.heroId * 100 + at)?.cost, (place) => (place ? 1 : rate));
  const level = Math.min(hero.level, HeroConfig.getLevelLimit(star));
  for (let at = level; at < hero.level; at++) add(heroLevelTable.get(at)?.cost);
  const stage = Math.min(hero.stage, HeroConfig.getMaxStage(hero.heroId, star));
  for (let at = stage; at < hero.stage; at++) add(heroStageTable.get(at)?.cost);
  const talents = { ...hero.talents };
  for (const [slot, id] of Object.entries(talents)) {
    if (star >= TALENT_STARS[Number(slot) - 1]!) continue;
    for (const cost of paidFor(id)) add(cost, () => 1);
    delete talents[Number(slot)];
  }
  // at least the promised share, also of a single core; the sums are a hair beside whole numbers
  const refund = [...sum].sort(([a], [b]) => a - b).map(([id, count]) => ({ id, count: Math.ceil(count - 1e-4) }));
  return { ...hero, star, level, stage, talents, refund };
}
