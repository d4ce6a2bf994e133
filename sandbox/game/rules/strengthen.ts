import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import { SHeroScore } from '#protocol/cards';
import { MONENG, RUNE_LEFT, RUNE_RIGHT } from '#rules/heroes/mayWear';
import type { Family } from '../family';
import { combatOf, grown, grownTo, type Hero, heroes, heroOf } from '../people/heroes';
import { identityOf } from '../people/player';
import type { Session } from '../Session';

const RUNES = [RUNE_LEFT.slot, RUNE_RIGHT.slot];
const isRune = (slot: string): boolean => RUNES.includes(Number(slot));

const power = (session: Session, hero: Hero, without = ''): number => combatOf(grown(session, hero, [], without));
const worn = (hero: Hero, stays: (slot: string) => boolean): Hero => ({
  ...hero,
  worn: Object.fromEntries(Object.entries(hero.worn ?? {}).filter(([slot]) => stays(slot))),
});
/** A hero without the gains that a score measures. */
const WITHOUT: Record<number, (session: Session, hero: Hero) => number> = {
  101: (session, hero) => power(session, { ...hero, level: 1 }),
  102: (session, hero) =>
    power(
      session,
      worn(hero, (slot) => isRune(slot) || Number(slot) === MONENG.slot),
    ),
  103: (session, hero) => power(session, { ...hero, star: Math.min(hero.star, heroTable.get(hero.heroId)?.star ?? 1) }),
  104: (session, hero) => power(session, { ...hero, stage: 0 }),
  105: (session, hero) => power(session, hero, 'zhanjian'),
  106: (session, hero) => power(session, hero, 'guildskill'),
  107: (session, hero) =>
    power(
      session,
      worn(hero, (slot) => !isRune(slot)),
    ),
};

/** Each score is the combat power that the hero would lose without it. */
function scoreOf(session: Session, hero: Hero): SHeroScore {
  const total = power(session, hero);
  const scores = Object.entries(WITHOUT).map(([type, without]) => [type, Math.max(0, total - without(session, hero))]);
  return record(SHeroScore, {
    entityId: identityOf(session),
    roleId: hero.roleId,
    heroId: hero.heroId,
    totalScore: total,
    scoreList: Object.fromEntries(scores),
  });
}

/**
 * What makes a hero strong, beside the strongest of its kind on the server. The strongest one stands beside himself with
 * a star more, at the last level that this allows.
 */
export const strengthen: Family<object> = {
  name: 'strengthen',
  start: () => ({}),
  calls: {
    'RPC_HeroMark_Proxy.async_getHeroScore': (session, roleId) => {
      const hero = heroOf(session, roleId);
      let best = { session, hero, power: power(session, hero) };
      for (const owner of session.world.everyone(session.player.server))
        for (const each of owner.of(heroes).heroes) {
          if (each.heroId !== hero.heroId) continue;
          const strength = power(owner, each);
          if (strength > best.power) best = { session: owner, hero: each, power: strength };
        }
      // his owner may have lost a battle all the same, and asks what is left to raise
      if (best.hero === hero) best.hero = { ...hero, ...grownTo(hero.heroId, Infinity, hero.star + 1) };
      return [scoreOf(session, hero), scoreOf(best.session, best.hero)];
    },
  },
};
