/*
 * Runs a journey over floors of places, of which the player enters one after another. A call for a
 * place first has step check the way and the kind of event, then does its work and moves on with
 * reach; a guard needs more, as fightRival opens the battle, the callback of settle records wounds
 * and rewards, and chooseSkill completes the place. The state of a journey lives in one Run, which
 * period replaces when its time is over. Guards, hires and goods are drawn when first asked for
 * and kept by place, so later calls meet the same ones.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { type CopyThunderEventRow, copyThunderEventTable } from '#core/tables/t_copy_thunder_event';
import { copyThunderMapTable } from '#core/tables/t_copy_thunder_map';
import { heroTable } from '#core/tables/t_hero';
import { skillTable } from '#core/tables/t_skill';
import { Identity12 } from '#net/Identity';
import { record } from '#net/records';
import { SPublicPlayer } from '#protocol/cards';
import { CMD_COMPLETE_THUNDER, SCompleteThunderCopy } from '#protocol/copyresult';
import type { SFightSide, SMapFightEntity } from '#protocol/fight';
import { SEmployInfo, SHeroLife, SRivalHeroInfo, SRivalPlayerInfo } from '#protocol/pvp';
import {
  CMD_UPDATE_POINT_STATUS,
  SThunderInfo,
  SThunderLayer,
  SThunderPoint,
  SThunderPointStatus,
  SThunderShop,
} from '#protocol/thunder';
import { CopyType } from '#rules/copies/CopyType';
import {
  canStepTo,
  Fighter,
  FLOORS,
  Lasting,
  shareOf,
  shopPrice,
  ThunderEvent,
  type ThunderPlace,
} from '#rules/copies/thunder';
import { readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { ShopConfig } from '#rules/shops/ShopConfig';
import { type Bonus, type Family, Refusal } from '../family';
import type { Challenger } from '../fights/battle';
import { enter, settle } from '../fights/copies';
import { give, pay } from '../goods/bag';
import { pick } from '../goods/draws';
import { earn } from '../goods/letters';
import { attributesOf, combatOf, heroes, type Standing, standingOf } from '../people/heroes';
import { lineUpOf } from '../people/lineUps';
import { identityOf } from '../people/player';
import { foreigner } from '../people/strangers';
import type { Session } from '../Session';
import { DAY, lastOf } from '../time/calendar';
import { period } from '../time/periods';

interface Life {
  /**
   * Life left; 0 means fallen. A hero without an entry in lives is unhurt.
   */
  blood: number;
  max: number;
}
interface Hire {
  /**
   * Hired heroes get HIRED plus this number as their role id, and calls that name one subtract
   * HIRED again.
   */
  id: number;
  heroId: number;
  /** What makes it as strong as the player's own, as a share. */
  gear: number;
}
interface Guard {
  /** Who stands there, and how much is added to them. */
  who: number;
  /**
   * A share of 0.25 adds a quarter to life, attack and defence. It can be negative when the bare
   * heroes are stronger than wanted.
   */
  gear: number;
  /** Power without what the grade adds. */
  base: number;
  /**
   * Life left, by position in the stranger's full team: 0 is a fallen fighter, a missing entry an
   * unhurt one.
   */
  wounds: number[];
}
/** Offers drawn for a place. They are kept, so that closing the window brings no better one. */
interface Offers {
  /**
   * Hires, guards and goods are kept under the key that keyOf makes of a place.
   */
  hires: Record<string, Hire[]>;
  guards: Record<string, Guard>;
  goods: Record<string, { sellId: number; isSold: boolean }[]>;
  /**
   * Skills to choose from after a won fight; empty when there is no choice to make.
   */
  skills: number[];
}
interface Run extends Offers {
  /** Floors that were crossed. */
  layer: number;
  /**
   * Status 0 is a fight begun but not won, 1 a place where something is still open (skill, shop or
   * portal), and 2 a finished one.
   */
  at: ThunderPlace & { status: number };
  /**
   * Finished places of the present floor, in the order in which they were reached.
   */
  path: ThunderPlace[];
  lives: Record<number, Life>;
  hired: Hire[];
  /** Cells of the hired ones who fight. */
  places: Record<number, number>;
  /**
   * Skills chosen so far. They go into the battle with every fighter and also affect shop prices
   * and healing after a fight.
   */
  kept: number[];
  /**
   * Sum of what the run has brought, by item id, for display; the items themselves are handed out
   * by gain.
   */
  rewards: Record<number, number>;
}

const COPY = 801;
const EVERY = 2 * DAY;
const SHOP = 3001;
const GOODS = 6;
/** Roles of hired heroes: own ones never have such numbers. */
const HIRED = 200_000;
/** Power of the guards as a share of the player's five best heroes, from the first row of a floor to the last. */
const GUARDS = [
  [0.5, 0.75],
  [0.7, 0.95],
  [0.9, 1.15],
] as const;
/**
 * Divides the row of a guard in guardAt, so that row 12 reaches the upper share of its floor.
 */
const ROWS = 12;
const GRADE_ADDS = 0.1;
/**
 * Serves for heroes to hire and for skills alike.
 */
const OFFERED = 3;

/**
 * Builds new objects on every call, so that no two runs share a list. The starting place is
 * already finished, with status 2, and stands in the path.
 */
const first = (): Run => ({
  ...{ layer: 0, at: { point: 1, index: 1, status: 2 }, path: [{ point: 1, index: 1 }], lives: {} },
  ...{ hired: [], places: {}, kept: [], rewards: {}, hires: {}, guards: {}, goods: {}, skills: [] },
});
/** A run begins anew at every second midnight. */
const runOf = period<Run>({ name: 'thunder', start: ({ now }) => lastOf(now, EVERY), first });

const keyOf = ({ point, index }: ThunderPlace): string => `${point}-${index}`;
/**
 * Layer 0 is floor 1. After the last portal layer equals FLOORS, and the minimum keeps the run on
 * the last floor instead of one without rows.
 */
const floorOf = ({ layer }: Run): number => Math.min(FLOORS, layer + 1);
const rowsOf = (run: Run) => copyThunderMapTable.where({ floor: floorOf(run) });
function eventOf(run: Run, { point, index }: ThunderPlace): CopyThunderEventRow {
  const row = rowsOf(run).find((each) => each.point === point && each.index === index);
  const event = row && copyThunderEventTable.get(row.eventId);
  // Places come from the client, so one that is not on the present floor ends here, before
  // anything is drawn or stored for it.
  if (!event) throw new Refusal('RowMissing');
  return event;
}
/**
 * The present place is looked at first, since its status may be 0 or 1; others are 2 when they are
 * in the path and 0 when not.
 */
const statusOf = (run: Run, place: ThunderPlace): number =>
  keyOf(place) === keyOf(run.at) ? run.at.status : run.path.some((each) => keyOf(each) === keyOf(place)) ? 2 : 0;
/** The place with its event, when the player may go there now. */
function step(run: Run, place: ThunderPlace, ...kinds: ThunderEvent[]): CopyThunderEventRow {
  const event = eventOf(run, place);
  // Number of places in a row, which canStepTo needs to judge the way. Step itself moves nobody;
  // that is left to reach.
  const width = (row: number): number => rowsOf(run).filter(({ point }) => point === row).length;
  if (!kinds.includes(event.kind) || !canStepTo(run.at, place, width)) throw new Refusal('ConditionNotMet');
  return event;
}
function reach(run: Run, place: ThunderPlace, status: number): void {
  run.at = { ...place, status };
  // Status 2 adds to the path each time, so a place should be finished once, or it would appear
  // there twice.
  if (status === 2) run.path.push(place);
}

// ---- the player's side

const gearOf = (share: number): Bonus[] => [0, 1, 2].map((code) => [2, code, Math.round(share * 10_000)]);
/** The player's best hero: hired ones have its level, star and stage. */
function bestOf(session: Session): Standing {
  const all = session.of(heroes).heroes.map(({ roleId }) => standingOf(session, roleId));
  // On a tie the earlier hero stays. Without any hero reduce has nothing to start from and throws.
  return all.reduce((best, each) => (combatOf(each) > combatOf(best) ? each : best));
}
function hiredHero(session: Session, { id, heroId, gear }: Hire, place = 0): Standing {
  // Level, star and stage are taken from the best hero of this moment, so a hired one grows along
  // with him, while the gear stays as it was drawn.
  const { level, star, stage } = bestOf(session);
  return { roleId: HIRED + id, heroId, level, star, stage, place, locked: 0, bonuses: gearOf(gear), extras: [] };
}
/** Everybody in the line-up, wounded or not: hired heroes on their cells, own ones on the others. */
function partyOf(session: Session, run: Run): Standing[] {
  // A hired hero without a cell is left out. Cells start at 1, as 0 counts as none here.
  const hired = run.hired.flatMap((hire) =>
    run.places[hire.id] ? [hiredHero(session, hire, run.places[hire.id])] : [],
  );
  // A hired hero pushes aside the own one on his cell: with a hire on cell 3, the player's hero
  // from cell 3 does not fight.
  const own = lineUpOf(session, CopyType.Thunder).filter(({ place }) => hired.every((each) => each.place !== place));
  return [...own, ...hired];
}
const lifeOf = (run: Run, hero: Standing): Life => {
  const max = Math.round(attributesOf(hero).maxLife);
  // The stored entry wins together with its max; max from the present attributes serves a hero who
  // has none yet.
  return run.lives[hero.roleId] ?? { blood: max, max };
};
/** All heroes of the run: the line-up, those who have fought before, and the hired ones. */
function crewOf(session: Session, run: Run): Standing[] {
  const own = new Set([
    ...lineUpOf(session, CopyType.Thunder).map(({ roleId }) => roleId),
    ...Object.keys(run.lives)
      .map(Number)
      .filter((id) => id < HIRED),
  ]);
  // Starting from the heroes that the player owns drops those who are in lives but no longer
  // there. Hired ones have numbers from HIRED upwards and are added below.
  const there = session.of(heroes).heroes.filter(({ roleId }) => own.has(roleId));
  return [
    ...there.map(({ roleId }) => standingOf(session, roleId)),
    ...run.hired.map((each) => hiredHero(session, each)),
  ];
}
function keyIn(session: Session, roleId: number): Identity12 {
  const { proxy, server, id } = identityOf(session);
  // The role id becomes the tag of the key, which is how later calls recognise a hired hero.
  return new Identity12(roleId > HIRED ? Fighter.Hired : Fighter.Own, proxy, server, id, roleId);
}
function heal(session: Session, run: Run, share: number): void {
  for (const hero of crewOf(session, run)) {
    const { blood, max } = lifeOf(run, hero);
    // The fallen stay fallen. With 300 of 1000 left, a share of 0.25 gives 550, and max is the
    // ceiling. The living get an entry here even if they were unhurt.
    if (blood > 0) run.lives[hero.roleId] = { blood: Math.min(max, Math.round(blood + max * share)), max };
  }
}
function employInfo(session: Session, hire: Hire): SEmployInfo {
  const hero = hiredHero(session, hire);
  const { heroId, level, star, stage } = hero;
  const { maxLife, attack, defence } = attributesOf(hero);
  const totalAttr = { 0: Math.round(maxLife), 1: Math.round(attack), 2: Math.round(defence) };
  return record(SEmployInfo, {
    ...{ entityKey: keyIn(session, hero.roleId), heroId, level, star, stage },
    ...{ combat: combatOf(hero), basicAttr: totalAttr, totalAttr },
  });
}
function hiresAt(session: Session, run: Run, place: ThunderPlace): Hire[] {
  return (run.hires[keyOf(place)] ??= Array.from({ length: OFFERED }, (_, i) => {
    const best = bestOf(session);
    // Any hero of the table with at least five stars can come up, whether the player owns it or
    // not, and the same one may be offered twice.
    const able = heroTable.all().filter(({ star }) => star >= 5);
    const { id: heroId } = pick(session, able, () => 1);
    const bare = combatOf({ heroId, level: best.level, star: best.star, stage: best.stage });
    // Between 0.9 and 1.1 times the power of the best hero.
    const wanted = combatOf(best) * (0.9 + session.random() * 0.2);
    // Floor, row, place and position make up the number: floor 2, point 3, index 1 and the third
    // offer give 20312. For the gear, a wanted power of 1000 against a bare one of 800 gives 0.25.
    return { id: (floorOf(run) * 100 + place.point) * 100 + place.index * 10 + i, heroId, gear: wanted / bare - 1 };
  }));
}

// ---- guards

function guardAt(session: Session, run: Run, place: ThunderPlace): Guard {
  const { kind } = eventOf(run, place);
  const key = keyOf(place);
  // The guard drawn first stays, with his wounds, even if the player's heroes have become stronger
  // since.
  if (run.guards[key]) return run.guards[key];
  const all = session.of(heroes).heroes.map(({ roleId }) => combatOf(standingOf(session, roleId)));
  // The five strongest of the heroes owned count, not those in the line-up, so a weak line-up
  // brings no weaker guard.
  const best = all.sort((a, b) => b - a).slice(0, 5);
  const [least, most] = GUARDS[floorOf(run) - 1]!;
  // The share grows evenly with the row: on the first floor, row 6 gives 0.5 + 0.25 * 6 / 12 =
  // 0.625 of the five heroes' power.
  const base = best.reduce((sum, each) => sum + each, 0) * (least + ((most - least) * place.point) / ROWS);
  const who = session.roll(40_000);
  // A kind one above Guard adds a tenth, so a base of 10,000 becomes 11,000.
  const power = base * (1 + GRADE_ADDS * (kind - ThunderEvent.Guard));
  // Measured without the stranger's own bonuses, because gearOf takes their place wherever the
  // guard is shown or fights.
  const bare = foreigner(session.world, who)
    .team(CopyType.Thunder)
    .reduce((sum, hero) => sum + combatOf({ ...hero, bonuses: [] }), 0);
  return (run.guards[key] = { who, gear: power / bare - 1, base: Math.round(base), wounds: [] });
}
/** The survivors with the life that they have left. */
function forceOf(session: Session, { who, gear, wounds }: Guard): Challenger[] {
  const force = foreigner(session.world, who).team(CopyType.Thunder);
  // Only a 0 removes a fighter. An unhurt one has no wound noted and goes in with life undefined.
  return force.flatMap((hero, i) => (wounds[i] === 0 ? [] : [{ ...hero, bonuses: gearOf(gear), life: wounds[i] }]));
}
function rivalAt(session: Session, run: Run, place: ThunderPlace): SRivalPlayerInfo {
  const guard = guardAt(session, run, place);
  const { card, team } = foreigner(session.world, guard.who);
  const { type, proxy, server, id } = card.entityId;
  const standing = team(CopyType.Thunder).map((hero) => ({ ...hero, bonuses: gearOf(guard.gear) }));
  const heros = standing.map((hero, i) => {
    // The fallen are listed too, with 0 as their present life, and the combat shown takes no
    // account of wounds.
    const max = Math.round(attributesOf(hero).maxLife);
    const { heroId, level, star, place: pos } = hero;
    return record(SRivalHeroInfo, {
      ...{ entityKey: new Identity12(type, proxy, server, id, hero.roleId), combat: combatOf(hero) },
      ...{ heroId, level, star, pos, curLife: guard.wounds[i] ?? max, totalAttr: { 0: max } },
    });
  });
  const combat = heros.reduce((sum, hero) => sum + hero.combat, 0);
  const { name, level, dressShows, entityId, sex } = card;
  return record(SRivalPlayerInfo, {
    publicPlayer: record(SPublicPlayer, { name, level, dressShows, entityId, sex, combat }),
    heros,
  });
}
/** Three different skills of the guard's grade. When the player has nearly all of them, others are offered, too. */
function drawSkills(session: Session, run: Run, grade: number): number[] {
  // Skills whose ids run from 230,000 to 239,999 are in question, without those already kept.
  const free = skillTable.all().filter(({ id }) => Math.floor(id / 10_000) === 23 && !run.kept.includes(id));
  const left = free.filter((row) => row.grade === grade);
  // With fewer than three of the grade left, the other grades join the same pool and have the same
  // chance as the rest.
  if (left.length < OFFERED) left.push(...free.filter((row) => row.grade !== grade));
  return Array.from({ length: Math.min(OFFERED, left.length) }, () => {
    const row = pick(session, left, () => 1);
    // A drawn skill leaves the pool, so none is offered twice. If the pool holds fewer than three,
    // the offer is that much shorter.
    left.splice(left.indexOf(row), 1);
    return row.id;
  });
}

function infoOf(session: Session): SThunderInfo {
  const run = runOf(session);
  const points = rowsOf(run).map(({ point, index, eventId }) =>
    record(SThunderPoint, { point, index, eventId, status: statusOf(run, { point, index }) }),
  );
  // Looks up points built above, so the present place and the path have to belong to the floor
  // that rowsOf returns; transfer resets them together with the layer.
  const find = (place: ThunderPlace): SThunderPoint => points.find((each) => keyOf(each) === keyOf(place))!;
  return record(SThunderInfo, {
    hasPlay: session.of(thunder).hasPlayed,
    resetTime: lastOf(session.now, EVERY) + EVERY,
    layer: run.layer,
    layerInfo: record(SThunderLayer, { points }),
    point: find(run.at),
    selectedPoints: run.path.map(find),
    rewards: run.rewards,
  });
}
function gain(session: Session, run: Run, text: string, isSilent: boolean): void {
  const rewards = readRewards(text);
  // The total is kept apart from the delivery: it is what infoOf shows for the run.
  for (const { id, count } of rewards) run.rewards[id] = (run.rewards[id] ?? 0) + count;
  earn(session, 'BagFull', rewards, isSilent);
}
const goodsAt = (session: Session, run: Run, place: ThunderPlace): Run['goods'][string] =>
  (run.goods[keyOf(place)] ??= (() => {
    // The copy is needed because the drawing below removes rows, which must not happen to the list
    // of ShopConfig.
    const all = ShopConfig.getSellsByCode(SHOP).slice();
    return Array.from({ length: Math.min(GOODS, all.length) }, () => {
      const row = pick(session, all, () => 1);
      all.splice(all.indexOf(row), 1);
      return { sellId: row.sellId, isSold: false };
    });
  })());

/** Three floors to cross: each step closes other ways, and wounds last for the whole run. */
export const thunder: Family<{ hasPlayed: boolean }> = {
  name: 'thunder',
  start: () => ({ hasPlayed: false }),
  calls: {
    'RPC_Thunder_Proxy.async_getThunderInfo': (session) => [infoOf(session)],
    'RPC_Thunder_Proxy.async_getRivalInfo': (session, point, index) => {
      // Asking is enough to draw the guard, so the one shown here is the one who fights later. No
      // step is checked: a player may look at places that he can't reach yet.
      const run = runOf(session);
      const own = partyOf(session, run).reduce((sum, hero) => sum + combatOf(hero), 0);
      return [rivalAt(session, run, { point, index }), own, guardAt(session, run, { point, index }).base];
    },
    'RPC_Thunder_Proxy.async_setEmployArrange': (session, employs) => {
      const run = runOf(session);
      // Keys that belong to no hired hero are dropped. The new cells replace the former ones
      // altogether, so a hired hero who is not named leaves the line-up.
      const known = employs.filter(({ entityKey }) => run.hired.some(({ id }) => id === entityKey.tag - HIRED));
      run.places = Object.fromEntries(known.map(({ entityKey, pos }) => [entityKey.tag - HIRED, pos]));
      return [partyOf(session, run).reduce((sum, hero) => sum + combatOf(hero), 0)];
    },
    'RPC_Thunder_Proxy.async_fightRival': (session, point, index) => {
      const run = runOf(session);
      const place = { point, index };
      step(run, place, ThunderEvent.Guard, ThunderEvent.Captain, ThunderEvent.Master);
      // The fallen stay out of the battle, though partyOf still lists them.
      const own = partyOf(session, run).filter((hero) => lifeOf(run, hero).blood > 0);
      const fighters = own.map((hero) => ({
        ...hero,
        life: run.lives[hero.roleId]?.blood,
        extras: [...hero.extras, ...run.kept],
      }));
      const rival = rivalAt(session, run, place).publicPlayer;
      const force = forceOf(session, guardAt(session, run, place));
      const { name, level, combat, dressShows: dress, entityId: owner } = rival;
      // The role ids stand in the order of the fighters, since the battle reports lives by
      // position. The floor lets the settling notice that the run has changed.
      const goal = { place, roleIds: own.map(({ roleId }) => roleId), floor: floorOf(run) };
      enter(session, COPY, {
        foe: { name, level, combat, dress, owner, force },
        own: fighters,
        goal,
        isUnlimited: true,
      });
      // after a fight has begun, the step can't be changed any more
      reach(run, place, 0);
      session.of(thunder).hasPlayed = true;
    },
    'RPC_Thunder_Proxy.async_getEmployInfo': (session, point, index) => {
      const run = runOf(session);
      if (eventOf(run, { point, index }).kind !== ThunderEvent.Hire) throw new Refusal('BadParameter');
      return [hiresAt(session, run, { point, index }).map((hire) => employInfo(session, hire))];
    },
    'RPC_Thunder_Proxy.async_employ': (session, point, index, who) => {
      const run = runOf(session);
      const place = { point, index };
      step(run, place, ThunderEvent.Hire);
      const hire = hiresAt(session, run, place).find(({ id }) => id === who.tag - HIRED);
      if (!hire) throw new Refusal('HeroNotExist');
      run.hired.push(hire);
      // Hiring finishes the place at once, with nothing left open.
      reach(run, place, 2);
    },
    'RPC_Thunder_Proxy.async_queryEmploy': (session, who) => {
      const hire = runOf(session).hired.find(({ id }) => id === who.tag - HIRED);
      if (!hire) throw new Refusal('HeroNotExist');
      return [employInfo(session, hire)];
    },
    'RPC_Thunder_Proxy.async_getHeroLife': (session) => {
      const run = runOf(session);
      return [
        crewOf(session, run).map((hero) => {
          const { blood, max: maxLife } = lifeOf(run, hero);
          const { heroId, star, level } = hero;
          return record(SHeroLife, { entityKey: keyIn(session, hero.roleId), blood, maxLife, heroId, star, level });
        }),
      ];
    },
    'RPC_Thunder_Proxy.async_spring': (session, point, index) => {
      const run = runOf(session);
      const { effect } = step(run, { point, index }, ThunderEvent.Spring);
      // The effect is in ten-thousandths: 3000 heals by 0.3 of the full life.
      heal(session, run, effect / 10_000);
      reach(run, { point, index }, 2);
    },
    'RPC_Thunder_Proxy.async_recover': (session, point, index) => {
      const run = runOf(session);
      const { effect } = step(run, { point, index }, ThunderEvent.Revival);
      const crew = crewOf(session, run).map((hero) => ({ hero, life: lifeOf(run, hero) }));
      const fallen = crew.filter(({ life }) => life.blood <= 0);
      const weakest = crew.reduce((low, each) =>
        each.life.blood / each.life.max < low.life.blood / low.life.max ? each : low,
      );
      // If anybody has fallen, one of them is drawn and rises with the share of the event: an
      // effect of 5000 and a max of 8000 give 4000. Otherwise the hero with the smallest share of
      // life left is healed completely.
      const { hero, life } = fallen.length ? pick(session, fallen, () => 1) : weakest;
      const share = fallen.length ? effect / 10_000 : 1;
      run.lives[hero.roleId] = { blood: Math.round(life.max * share), max: life.max };
      reach(run, { point, index }, 2);
    },
    'RPC_Thunder_Proxy.async_getTransferReward': (session, point, index) => {
      const run = runOf(session);
      const event = step(run, { point, index }, ThunderEvent.Portal);
      if (run.layer >= FLOORS) throw new Refusal('RewardTaken');
      gain(session, run, event.rewards, false);
      session.report(Deed.ThunderCrossing, floorOf(run));
      // Status 1 leaves the portal open, which transfer requires; the reward thus comes before the
      // next floor.
      reach(run, { point, index }, 1);
      // On the last floor no transfer follows, so the end is noted here. From then on the reward
      // is refused, and transfer returns without doing anything.
      if (floorOf(run) === FLOORS) run.layer = FLOORS;
    },
    'RPC_Thunder_Proxy.async_transfer': (session, point, index) => {
      const run = runOf(session);
      const isHere = keyOf(run.at) === keyOf({ point, index }) && run.at.status === 1;
      if (!isHere || eventOf(run, run.at).kind !== ThunderEvent.Portal) throw new Refusal('ConditionNotMet');
      if (run.layer >= FLOORS) return;
      const { at, path } = first();
      // Place, path and offers begin anew, as their keys would otherwise mean places of the old
      // floor. Wounds, hired heroes with their cells, skills and the sum of rewards go along.
      Object.assign(run, { layer: run.layer + 1, at, path, hires: {}, guards: {}, goods: {}, skills: [] });
    },
    'RPC_Thunder_Proxy.async_getSkills': (session) => [runOf(session).kept],
    'RPC_Thunder_Proxy.async_getRandomSkills': (session) => [runOf(session).skills],
    'RPC_Thunder_Proxy.async_chooseSkill': (session, skill) => {
      const run = runOf(session);
      // The skill must be among those offered after the win, and the list is emptied below, so one
      // win brings one skill.
      if (run.at.status !== 1 || !run.skills.includes(skill)) throw new Refusal('BadParameter');
      run.kept.push(skill);
      run.skills = [];
      reach(run, { point: run.at.point, index: run.at.index }, 2);
    },
    'RPC_Thunder_Proxy.async_propRecover': (session) => {
      const run = runOf(session);
      // This includes the fallen, whose 0 is below max as well.
      const hurt = crewOf(session, run).filter((hero) => lifeOf(run, hero).blood < lifeOf(run, hero).max);
      if (!hurt.length) throw new Refusal('ConditionNotMet');
      // Paying comes first: if it is refused, nobody is healed.
      pay(session, [{ id: ConstConfig.getValue('CopyThunder'), count: 1 }]);
      // A hero can be below max only through a stored entry, so the entry is there.
      for (const { roleId } of hurt) run.lives[roleId]!.blood = run.lives[roleId]!.max;
    },
    'RPC_Thunder_Proxy.async_getShopInfo': (session, point, index) => {
      const run = runOf(session);
      if (eventOf(run, { point, index }).kind !== ThunderEvent.Shop) throw new Refusal('BadParameter');
      const goods = goodsAt(session, run, { point, index });
      return [goods.map(({ sellId, isSold }) => record(SThunderShop, { shopSellId: sellId, buy: Number(isSold) }))];
    },
    'RPC_Thunder_Proxy.async_goToShop': (session, point, index) => {
      const run = runOf(session);
      step(run, { point, index }, ThunderEvent.Shop);
      // Status 1 means being inside, which shopBuy demands; looking at the goods does not.
      reach(run, { point, index }, 1);
    },
    'RPC_Thunder_Proxy.async_shopEnd': (session) => {
      const run = runOf(session);
      if (eventOf(run, run.at).kind !== ThunderEvent.Shop) throw new Refusal('ConditionNotMet');
      // A second call finds status 2 and does nothing, so the place does not enter the path twice.
      if (run.at.status === 1) reach(run, { point: run.at.point, index: run.at.index }, 2);
    },
    'RPC_Thunder_Proxy.async_shopBuy': (session, pos) => {
      const run = runOf(session);
      const isInside = run.at.status === 1 && eventOf(run, run.at).kind === ThunderEvent.Shop;
      // Positions count from 1: pos 1 is the first good, and one outside the list gives undefined
      // and is refused.
      const good = isInside ? goodsAt(session, run, run.at)[pos - 1] : undefined;
      if (!good) throw new Refusal('BadParameter');
      if (good.isSold) throw new Refusal('SoldOut');
      const row = ShopConfig.getShopSellById(good.sellId)!;
      // The price depends on the skills kept. A refused payment leaves the good unsold, since it
      // is marked at the very end.
      pay(session, [{ id: MoneyId.diamond, count: shopPrice(row.price, run.kept) }]);
      give(session, [{ id: row.itemId, count: row.count }]);
      good.isSold = true;
    },
  },
};

interface Goal {
  /**
   * What fightRival hands to the battle and the settling gets back, to find the place and the
   * heroes again.
   */
  place: ThunderPlace;
  roleIds: number[];
  floor: number;
}
settle<SCompleteThunderCopy, Goal>(CopyType.Thunder, CMD_COMPLETE_THUNDER, (session, fought) => {
  const { place, roleIds, floor } = fought.goal;
  const run = runOf(session);
  // the run may have begun anew while the battle was watched: then it brings nothing
  if (floorOf(run) !== floor || keyOf(run.at) !== keyOf(place) || run.at.status)
    return record(SCompleteThunderCopy, place);
  const event = eventOf(run, place);
  const done = record(SCompleteThunderCopy, { eventId: event.id, ...place });
  // The player's side is the first of the two.
  const [own] = fought.info.sides as SFightSide[];
  // The order of roleIds is that of the fighters, so position i fits both the lives and the
  // entities. Life is rounded and never goes below 0.
  for (const [i, roleId] of roleIds.entries())
    run.lives[roleId] = {
      blood: Math.max(0, Math.round(fought.lives[i]!)),
      max: (own!.entities[i] as SMapFightEntity).maxLife,
    };
  const guard = guardAt(session, run, place);
  // The battle knew the survivors alone, so their positions have to be led back to the full team:
  // with wounds [0, 500], the first life reported belongs to position 1.
  const standing = foreigner(session.world, guard.who)
    .team(CopyType.Thunder)
    .map((_, i) => i)
    .filter((i) => guard.wounds[i] !== 0);
  for (const [i, at] of standing.entries()) guard.wounds[at] = Math.max(0, Math.round(fought.foeLives[i]!));
  // Comes after the lives are written and before the result is looked at, so the healing also
  // follows a defeat. It passes over those who fell.
  heal(session, run, shareOf(run.kept, Lasting.Rain));
  // After a defeat the place keeps status 0, and the guard keeps the wounds noted above.
  if (!fought.won) return done;
  gain(session, run, event.rewards, true);
  // The grade counts from 1: a plain Guard offers skills of grade 1, the next kind those of grade
  // 2.
  run.skills = drawSkills(session, run, event.kind - ThunderEvent.Guard + 1);
  // The place is won but still open; chooseSkill finishes it and adds it to the path.
  run.at.status = 1;
  session.report(Deed.ThunderGuard);
  session.push(CMD_UPDATE_POINT_STATUS, record(SThunderPointStatus, { ...place, status: 1 }));
  return done;
});
