/*
 * Builds the heroes who take part in a run, own and hired, and keeps account of their life. A
 * hired hero is stored as little more than a hero's number and a share of gear; its level, star
 * and stage are taken from the player's best hero whenever it is built. Lives are kept by role,
 * and a hero without an entry counts as unhurt.
 */
import { heroTable } from '#core/tables/t_hero';
import { Identity12 } from '#net/Identity';
import { record } from '#net/records';
import { SEmployInfo } from '#protocol/pvp';
import { CopyType } from '#rules/copies/CopyType';
import { Fighter, type ThunderPlace } from '#rules/copies/thunder';
import type { Bonus } from '../../family';
import { pick } from '../../goods/draws';
import { attributesOf, combatOf, heroes, learnedBy, type Standing, standingOf } from '../../people/heroes';
import { lineUpOf } from '../../people/lineUps';
import { identityOf } from '../../people/player';
import type { Session } from '../../Session';
import { floorOf, HIRED, type Hire, keyOf, type Life, OFFERED, type Run } from './state';

/**
 * The share becomes ten-thousandths in three bonuses: 0.25 gives 2500 for codes 0, 1 and 2.
 */
export const gearOf = (share: number): Bonus[] => [0, 1, 2].map((code) => [2, code, Math.round(share * 10_000)]);
/** The player's best hero: hired ones have its level, star and stage. */
function bestOf(session: Session): Standing {
  const all = session.of(heroes).heroes.map(({ roleId }) => standingOf(session, roleId));
  // The player must own at least one hero, since reduce has no starting value. Of equals the
  // earlier one stays.
  return all.reduce((best, each) => (combatOf(each) > combatOf(best) ? each : best));
}
/**
 * The gear stays as it was drawn while level, star and stage follow the best hero, so a hired one
 * grows with the player. Place 0 means that it has no cell.
 */
function hiredHero(session: Session, { id, heroId, gear }: Hire, place = 0): Standing {
  const { level, star, stage } = bestOf(session);
  return { roleId: HIRED + id, heroId, level, star, stage, place, locked: 0, bonuses: gearOf(gear), extras: [] };
}
/** Everybody in the line-up, wounded or not: hired heroes on their cells, own ones on the others. */
export function partyOf(session: Session, run: Run): Standing[] {
  const hired = run.hired.flatMap((hire) =>
    run.places[hire.id] ? [hiredHero(session, hire, run.places[hire.id])] : [],
  );
  // A hired hero pushes out the own one whose cell it takes, so no cell is filled twice.
  const own = lineUpOf(session, CopyType.Thunder).filter(({ place }) => hired.every((each) => each.place !== place));
  return [...own, ...hired];
}
export const lifeOf = (run: Run, hero: Standing): Life => {
  const max = Math.round(attributesOf(hero).maxLife);
  // A kept life is returned with the max of its time, which may differ from the hero's present
  // one. The full life made up here is not written into the run.
  return run.lives[hero.roleId] ?? { blood: max, max };
};
/** All heroes of the run: the line-up, those who have fought before, and the hired ones. */
export function crewOf(session: Session, run: Run): Standing[] {
  // Keys of lives are strings and include hired heroes. Those are cut off by their number here,
  // because they are added from the run's hired list below.
  const own = new Set([
    ...lineUpOf(session, CopyType.Thunder).map(({ roleId }) => roleId),
    ...Object.keys(run.lives)
      .map(Number)
      .filter((id) => id < HIRED),
  ]);
  const there = session.of(heroes).heroes.filter(({ roleId }) => own.has(roleId));
  return [
    ...there.map(({ roleId }) => standingOf(session, roleId)),
    ...run.hired.map((each) => hiredHero(session, each)),
  ];
}
export function keyIn(session: Session, roleId: number): Identity12 {
  const { proxy, server, id } = identityOf(session);
  return new Identity12(roleId > HIRED ? Fighter.Hired : Fighter.Own, proxy, server, id, roleId);
}
/** Who hasn't fought yet has no wounds, and begins with what the whole line-up makes of his life. */
export function heal({ lives }: Run, share: number): void {
  for (const life of Object.values(lives))
    if (life.blood > 0) life.blood = Math.min(life.max, Math.round(life.blood + life.max * share));
}
export function employInfo(session: Session, hire: Hire): SEmployInfo {
  const hero = hiredHero(session, hire);
  const { heroId, level, star, stage } = hero;
  const { maxLife, attack, defence } = attributesOf(hero);
  const totalAttr = { 0: Math.round(maxLife), 1: Math.round(attack), 2: Math.round(defence) };
  return record(SEmployInfo, {
    entityKey: keyIn(session, hero.roleId),
    heroId,
    level,
    star,
    stage,
    combat: combatOf(hero),
    basicAttr: totalAttr,
    totalAttr,
    skills: learnedBy(hero, stage),
  });
}
export function hiresAt(session: Session, run: Run, place: ThunderPlace): Hire[] {
  const able = heroTable.all().filter(({ star }) => star >= 5);
  // Drawn on the first visit and kept under the place's key; later visits get the same heroes with
  // the same gear.
  return (run.hires[keyOf(place)] ??= Array.from({ length: OFFERED }, (_, i) => {
    const best = bestOf(session);
    const row = pick(session, able, () => 1);
    // Taking the row out keeps the three heroes different. The list is a filtered copy, so the
    // table itself loses nothing.
    able.splice(able.indexOf(row), 1);
    const heroId = row.id;
    const bare = combatOf({ heroId, level: best.level, star: best.star, stage: best.stage });
    // Between 0.9 and 1.1 of the best hero's combat for a random number from 0 to 1. If 1000 is
    // wanted and the bare hero has 800, the gear is 0.25.
    const wanted = combatOf(best) * (0.9 + session.random() * 0.2);
    // The number tells floor, row, index and offer apart: floor 1, row 3, index 2 and offer 1 give
    // 10321, and the role becomes 210321. This holds while the index has one digit.
    return { id: (floorOf(run) * 100 + place.point) * 100 + place.index * 10 + i, heroId, gear: wanted / bare - 1 };
  }));
}
