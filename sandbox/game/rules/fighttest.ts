/*
 * Plays a battle between two line-ups sent by the caller and shows it. Each side is checked and
 * turned into the form that the battle code takes, the first under the caller's identity and the
 * second under a fixed one. Battle type and time limit come from the test copy's row, and a
 * session without the commands condition is refused before any of this.
 */
import { copyTable } from '#core/tables/t_copy';
import { heroTable } from '#core/tables/t_hero';
import { skillTable } from '#core/tables/t_skill';
import { Identity } from '#net/Identity';
import type { STestFightData, STestFightPlayer } from '#protocol/login';
import { TEST_COPY } from '#rules/copies/CopyConfig';
import { type Family, Refusal } from '../family';
import { type Film, play } from '../fights/battle';
import { showBattle } from '../fights/copies';
import { identityOf } from '../people/player';

/** Always the same, so that a battle only changes when its line-ups do. */
const SEED = 1;
const FOES = new Identity(2, 1, 1, 1);
const PLACES = 5;

/** A side as it was typed in; only the effects of skills come from the tables. */
function partyOf(player: STestFightPlayer, owner: Identity): Film['sides'][0] {
  const { name, level, seat, zhanjianSkills, machineSkills, fightDatas } = player;
  // Turns the seats round, from place to role into role to place: { 2: 7 } becomes 7 → 2. If a
  // role is listed under two places, the later entry wins.
  const places = new Map(Object.entries(seat).map(([place, cell]) => [cell, Number(place)]));
  const fighters = (fightDatas as STestFightData[]).map(
    ({ roleId, heroId, level: own, curLife, fightAttr, skills, entityShows }) => {
      // A fighter without a seat gets 0, which the range check below refuses.
      const place = places.get(roleId) ?? 0;
      const isKnown = heroTable.get(heroId) && skills.every((id) => skillTable.get(id));
      // Written as a negated comparison so that a missing or NaN maximum is refused too. The life
      // below is clamped to this maximum: 500 of 300 becomes 300, and -5 becomes 0.
      if (!isKnown || place < 1 || place > PLACES || !(fightAttr.maxLife > 0)) throw new Refusal('BadParameter');
      return {
        heroId,
        level: own,
        star: entityShows[3] ?? 1,
        place,
        roleId,
        life: Math.min(Math.max(0, curLife), fightAttr.maxLife),
        attributes: { ...fightAttr },
        // a fighter whose skills are switched off keeps its basic attack
        skills: skills.toSorted((a, b) => Number(isBasic(b)) - Number(isBasic(a))),
      };
    },
  );
  // Fighters at zero life are accepted one by one, but a side needs at least one with life left;
  // an empty side fails here as well.
  if (!fighters.some(({ life }) => life)) throw new Refusal('FormationEmpty');
  // Just the first ship skill takes part. With an empty list `ship` is undefined, and the side
  // fights without one.
  const [ship] = zhanjianSkills;
  if (ship && !skillTable.get(ship.first)) throw new Refusal('BadParameter');
  return {
    owner: owner.sign,
    name,
    level,
    combat: 0,
    dress: {},
    fighters,
    ship: ship && { skillId: ship.first, damage: ship.second },
    robots: machineSkills.length ? { skills: machineSkills } : undefined,
  };
}
/**
 * An unknown skill counts as not basic.
 */
const isBasic = (skillId: number): boolean => !!skillTable.get(skillId)?.basicAttack;

/** Battles of line-ups that developers make up. They bring nothing. */
export const fighttest: Family<object> = {
  name: 'fighttest',
  start: () => ({}),
  calls: {
    'RPC_Test_Proxy.async_testFight': (session, first, second) => {
      if (!session.conditions.commands) throw new Refusal('FeatureClosed');
      const { type, timeLimit: seconds } = copyTable.get(TEST_COPY)!;
      const sides: Film['sides'] = [partyOf(first, identityOf(session)), partyOf(second, FOES)];
      showBattle(session, TEST_COPY, play({ copyType: type, seed: SEED, seconds, sides }), undefined);
    },
  },
};
