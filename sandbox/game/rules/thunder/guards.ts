/*
 * Draws the guard of a place once per run, measured against the player's own heroes, and tells
 * about it in the forms that a battle and the rival's page need. What is kept is small: the number
 * of a foreigner, a share of gear and the wounds. The team is built again from that number each
 * time, so the wounds must follow the order of its heroes. Skills to choose from are drawn here,
 * too.
 */
import { skillTable } from '#core/tables/t_skill';
import { Identity12 } from '#net/Identity';
import { record } from '#net/records';
import { SPublicPlayer } from '#protocol/cards';
import { SRivalHeroInfo, SRivalPlayerInfo } from '#protocol/pvp';
import { CopyType } from '#rules/copies/CopyType';
import { ThunderEvent, type ThunderPlace } from '#rules/copies/thunder';
import type { Challenger } from '../../fights/battle';
import { pick } from '../../goods/draws';
import { attributesOf, combatOf, type Grown, grown, heroes, powerOf } from '../../people/heroes';
import { foreigner } from '../../people/strangers';
import type { Session } from '../../Session';
import { gearOf } from './party';
import { eventOf, floorOf, GRADE_ADDS, GUARDS, type Guard, keyOf, OFFERED, ROWS, type Run } from './state';

/** Guards get life, attack and defence for it: critical damage is worth less than its power against them. */
const strengthOf = (hero: Grown): number => powerOf(Object.assign(attributesOf(hero), { critDmg: 0 }));

/** What a guard's grade makes of its power. */
const gradeOf = (run: Run, place: ThunderPlace): number =>
  1 + GRADE_ADDS * (eventOf(run, place).kind - ThunderEvent.Guard);
export function guardAt(session: Session, run: Run, place: ThunderPlace): Guard {
  const key = keyOf(place);
  // A kept guard is returned before anything is rolled, so asking again neither changes who stands
  // there nor loses the wounds.
  if (run.guards[key]) return run.guards[key];
  const common = session.world.commonGains(session);
  const all = session.of(heroes).heroes.map((hero) => strengthOf(grown(session, hero, [], undefined, common)));
  // The sort works in place on the fresh array from the map. With fewer than five heroes the sum
  // is simply smaller.
  const best = all.sort((a, b) => b - a).slice(0, 5);
  const [least, most] = GUARDS[floorOf(run) - 1]!;
  // The share grows evenly with the row: on the first floor, row 6 gives 0.5 + 0.25 * 6 / 12 =
  // 0.625 of the five heroes' sum.
  const base = best.reduce((sum, each) => sum + each, 0) * (least + ((most - least) * place.point) / ROWS);
  const who = session.roll(40_000);
  const power = base * gradeOf(run, place);
  const bare = foreigner(session.world, who)
    .team(CopyType.Thunder)
    .reduce((sum, hero) => sum + combatOf({ ...hero, bonuses: [] }), 0);
  // Gear is the share missing between the bare team and the wanted power: 1500 over 1000 gives
  // 0.5, and 800 over 1000 gives -0.2, which weakens the team. Empty wounds mean full life.
  return (run.guards[key] = { who, gear: power / bare - 1, wounds: [] });
}
/** The survivors with the life that they have left. */
export function forceOf(session: Session, { who, gear, wounds }: Guard): Challenger[] {
  const force = foreigner(session.world, who).team(CopyType.Thunder);
  // Wounds are looked up by position in the whole team, so the fallen must not be filtered out
  // before the index is taken.
  return force.flatMap((hero, i) => (wounds[i] === 0 ? [] : [{ ...hero, bonuses: gearOf(gear), life: wounds[i] }]));
}
export function rivalAt(session: Session, run: Run, place: ThunderPlace): SRivalPlayerInfo {
  const guard = guardAt(session, run, place);
  const { card, team } = foreigner(session.world, guard.who);
  const { type, proxy, server, id } = card.entityId;
  const standing = team(CopyType.Thunder).map((hero) => ({ ...hero, bonuses: gearOf(guard.gear) }));
  // The fallen stay in this list with a life of 0, which ?? keeps, and still count in the combat
  // below.
  const heros = standing.map((hero, i) => {
    const max = Math.round(attributesOf(hero).maxLife);
    const { heroId, level, star, place: pos } = hero;
    return record(SRivalHeroInfo, {
      entityKey: new Identity12(type, proxy, server, id, hero.roleId),
      combat: combatOf(hero),
      heroId,
      level,
      star,
      pos,
      curLife: guard.wounds[i] ?? max,
      totalAttr: { 0: max },
    });
  });
  const combat = heros.reduce((sum, hero) => sum + hero.combat, 0);
  const { name, level, dressShows, entityId, sex } = card;
  return record(SRivalPlayerInfo, {
    publicPlayer: record(SPublicPlayer, { name, level, dressShows, entityId, sex, combat }),
    heros,
  });
}
/** A guard's power without its grade. Of the power as it is shown: the page cuts percents off, and would tell 9% for 10. */
export const plainPower = (run: Run, place: ThunderPlace, { publicPlayer }: SRivalPlayerInfo): number =>
  Math.floor(publicPlayer.combat / gradeOf(run, place));
/** Three different skills of the guard's grade. When the player has nearly all of them, others are offered, too. */
export function drawSkills(session: Session, run: Run, grade: number): number[] {
  const free = skillTable.all().filter(({ id }) => Math.floor(id / 10_000) === 23 && !run.kept.includes(id));
  const left = free.filter((row) => row.grade === grade);
  // All skills of other grades join here, not just as many as are missing, so they may be drawn
  // before the last ones of the grade.
  if (left.length < OFFERED) left.push(...free.filter((row) => row.grade !== grade));
  return Array.from({ length: Math.min(OFFERED, left.length) }, () => {
    const row = pick(session, left, () => 1);
    // A drawn row leaves the list, so no skill is offered twice.
    left.splice(left.indexOf(row), 1);
    return row.id;
  });
}
