/*
 * Raises a talent in one of a hero's slots by one level for a price, or empties the slot for a fee
 * and a refund. Both calls first get the hero through lasting, which refuses guests, then check
 * the tables, pay, and change the hero inside growing. A talent is stored as a skill id under its
 * slot number, and series and level are read back from that id.
 */
import { heroTable } from '#core/tables/t_hero';
import { heroTalentTable } from '#core/tables/t_hero_talent';
import { skillTable } from '#core/tables/t_skill';
import { fitOf, TALENT_STARS, talentRow } from '#rules/heroes/talents';
import { type Family, Refusal } from '../../family';
import { give, pay } from '../../goods/bag';
import { growing, type Hero, heroOf } from '../../people/heroes';
import type { Session } from '../../Session';
import { isGuest } from '../stele';

/** Guests keep the talents with which they came: what is spent on them would leave with them. */
function lasting(session: Session, roleId: number): Hero {
  const hero = heroOf(session, roleId);
  if (isGuest(session, hero)) throw new Refusal('HeroForATime');
  return hero;
}

/** Talents are learned into a slot, raised there, and may be forgotten. */
export const talents: Family<object> = {
  name: 'talents',
  start: () => ({}),
  calls: {
    'RPC_Role_Proxy.async_upgradeTalent': (session, roleId, series, pos) => {
      const hero = lasting(session, roleId);
      const known = skillTable.get(hero.talents?.[pos] ?? 0);
      // An empty slot counts as level 0, so its first upgrade looks for level 1; a talent at level
      // 2 looks for level 3. Past the last level no row is found and the call is refused.
      const level = (known?.level ?? 0) + 1;
      const row = heroTalentTable.where({ series, level })[0];
      const skill = skillTable.where({ series, level })[0];
      const elsewhere = Object.entries(hero.talents ?? {}).some(
        ([at, id]) => Number(at) !== pos && skillTable.get(id)?.series === series,
      );
      // Slot 1 reads the first entry of TALENT_STARS. A slot without an entry needs infinitely
      // many stars and so never opens.
      const isOpen = hero.star >= (TALENT_STARS[pos - 1] ?? Number.POSITIVE_INFINITY);
      const fits = row && fitOf(row, heroTable.get(hero.heroId)?.career ?? 0) > 0;
      // A filled slot takes only its own series, so another talent must be forgotten before a new
      // one is learned there.
      if (!row || !skill || !fits || !isOpen || elsewhere || (known && known.series !== series))
        throw new Refusal('BadParameter');
      pay(session, row.cost);
      growing(session, hero, () => {
        hero.talents = { ...hero.talents, [pos]: skill.id };
      });
    },
    'RPC_Role_Proxy.async_forgetTalent': (session, roleId, pos) => {
      const hero = lasting(session, roleId);
      const row = talentRow(hero.talents?.[pos] ?? 0);
      if (!row) throw new Refusal('BadParameter');
      pay(session, row.forgetCost);
      growing(session, hero, () => delete hero.talents![pos]);
      give(session, row.refund);
    },
  },
};
