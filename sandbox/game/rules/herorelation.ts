/*
 * Lets players activate bonds between certain heroes, which then give attributes and skills, and
 * remembers options chosen in stories. A bond becomes due when the best stars on record suffice,
 * and completing its story moves it into the active list and pays its reward. From then on bonus
 * and skills read that list for each hero and party, with holds deciding whom a bond reaches. The
 * due bonds are not stored but worked out anew for each message.
 */
import { type HeroRelationRow, heroRelationTable } from '#core/tables/t_hero_relation';
import { heroRelationStoryTable } from '#core/tables/t_hero_relation_story';
import { record } from '#net/records';
import { CMD_UPDATE_HERORELATION_INFO, SHeroRelationInfo } from '#protocol/misc';
import { type Family, Refusal, tell } from '../family';
import { give } from '../goods/bag';
import { type Hero, heroes, heroesChanged, heroOf } from '../people/heroes';
import type { Session } from '../Session';

interface State {
  active: number[];
  /** Options chosen in stories. */
  chosen: number[];
}
const activeRows = (session: Session): HeroRelationRow[] => heroRelationTable.pick(session.of(herorelation).active);
/** Which bonds are active or can be activated. A hero who once had the star counts, even if it is gone. */
function infoOf(session: Session): SHeroRelationInfo {
  const { active } = session.of(herorelation);
  const { best } = session.of(heroes);
  // Each hero of the bond needs an entry in best: with stars of 5 wanted, two heroes at 5 and a
  // third never owned, the bond does not wait yet.
  const isDue = (row: HeroRelationRow): boolean =>
    !active.includes(row.id) && row.heroIdsList.every((id) => best[id] !== undefined && best[id] >= row.needStar);
  const waiting = heroRelationTable.all().filter(isDue);
  return record(SHeroRelationInfo, { relationGroups: active, wait_activateGroups: waiting.map(({ id }) => id) });
}
/**
 * The values 0, 1 and 2 are compared with the scope columns of the bond table, so the order of the
 * members must not change.
 */
enum Scope {
  Everybody,
  /** Its heroes, while they stand together. */
  Bond,
  /** All who stand with them. */
  Party,
}
function holds(scope: Scope, row: HeroRelationRow, hero: Hero, party: readonly Hero[]): boolean {
  if (scope === Scope.Everybody) return true;
  const ids = row.heroIdsList;
  // Party takes in heroes outside the bond, Bond only its own. Both still need all heroes of the
  // bond in the party, while Everybody does not look at the party at all.
  const isMeant = scope === Scope.Party || ids.includes(hero.heroId);
  return isMeant && ids.every((id) => party.some((each) => each.heroId === id));
}

/** Bonds of heroes, and their stories. */
export const herorelation: Family<State> = {
  name: 'herorelation',
  start: () => ({ active: [], chosen: [] }),
  data: [tell(CMD_UPDATE_HERORELATION_INFO, infoOf)],
  // The two sets of attributes have scopes of their own, so a hero may get one of them without the
  // other.
  bonus: (session, hero, party) =>
    activeRows(session).flatMap((row) => [
      ...(holds(row.attrs1Scope, row, hero, party) ? row.attributes1 : []),
      ...(holds(row.attrs2Scope, row, hero, party) ? row.attributes2 : []),
    ]),
  // each has it for himself: what helps the whole party is given to all of it
  skills: (session, hero, party) =>
    activeRows(session)
      .filter((row) => row.skill && holds(row.skillScope, row, hero, party))
      .map((row) => row.skill),
  // A new best star can make a bond due, so the client is told again.
  heroRaised: (session) => session.push(CMD_UPDATE_HERORELATION_INFO, infoOf(session)),
  calls: {
    'RPC_HeroRelation_Proxy.async_completeRelationStory': (session, id) => {
      // The waiting list leaves out active, unknown and unfulfilled bonds, so this one check also
      // keeps the reward from being paid twice.
      if (!infoOf(session).wait_activateGroups.includes(id)) throw new Refusal('BadParameter');
      session.of(herorelation).active.push(id);
      const row = heroRelationTable.get(id)!;
      if (row.reward) give(session, row.reward);
      session.push(CMD_UPDATE_HERORELATION_INFO, infoOf(session));
      // The new bond can change the strength of heroes who had no part in the call, so they are
      // all announced as changed.
      heroesChanged(session);
    },
    'RPC_HeroRelation_Proxy.async_getHeroRelationGroup': (session, roleIds) => {
      const named = roleIds.map((roleId) => heroOf(session, roleId).heroId);
      // A bond counts when all its heroes are named; the empty list of the others vanishes in
      // flatMap.
      return [activeRows(session).flatMap((row) => (row.heroIdsList.every((id) => named.includes(id)) ? row.id : []))];
    },
    'RPC_HeroRelation_Proxy.async_clickStory': (session, id) => {
      const { chosen } = session.of(herorelation);
      if (!heroRelationStoryTable.all().some((row) => row.optionId === id)) throw new Refusal('BadParameter');
      // Choosing an option again is accepted and changes nothing.
      if (!chosen.includes(id)) chosen.push(id);
    },
    'RPC_HeroRelation_Proxy.async_isClickStory': (session, id) => [session.of(herorelation).chosen.includes(id)],
  },
};
