import { type CopyMonsterRow, copyMonsterTable } from '#core/tables/t_copy_monster';
import { heroTable } from '#core/tables/t_hero';
import { monsterTable } from '#core/tables/t_monster';
import { skillTable } from '#core/tables/t_skill';
import { EntityKind } from '#core/values/EntityKind';
import { Identity, Identity12 } from '#net/Identity';
import { Point } from '#net/Point';
import { record } from '#net/records';
import { SFightAttribute } from '#protocol/cards';
import { SForceStatistics, SHeroStatistics } from '#protocol/copyresult';
import {
  type SFightAction,
  SFightActionEnd,
  SFightInfo,
  SFightSide,
  SMapFightEntity,
  SMapFightPlayer,
} from '#protocol/fight';
import type { SZhanJianInfo } from '#protocol/warship';
import { CopyConfig, USUAL_TIME } from '#rules/copies/CopyConfig';
import { SHARE } from '#rules/heroes/AttrInfo';
import type { Bonus } from '../family';
import { sendShip } from '../people/fleets';
import { attributesOf, learnedBy, powerOf, stageFor } from '../people/heroes';
import { lineUpOf, teamOf } from '../people/lineUps';
import { type Person, personOf } from '../people/people';
import type { Session } from '../Session';
import type { World } from '../World';
import { CELLS, type Fighter, LAST_ROW, type Recruit } from './Fighter';
import { Fight, type Force } from './fight';

/** Who takes part: an owned hero, or a monster of a line-up. */
export interface Challenger {
  heroId: number;
  monsterId?: number;
  level: number;
  star: number;
  stage?: number;
  bonuses?: readonly Bonus[];
  /** Place of the formation. */
  place: number;
  roleId?: number;
  skin?: number;
  /** Life left from an earlier battle. */
  life?: number;
  /** The same as a share, where fights give it more life than the page shows. */
  lifeShare?: number;
  /** Begins with most of its energy. */
  isFresh?: boolean;
  /** What it has besides the skills of its hero. */
  extras?: readonly number[];
  /** Second at which it joins. */
  joins?: number;
  /** What a foe has in place of its hero's, such as the life of a boss that many fight. */
  attributes?: Partial<SFightAttribute>;
}
/** The owner of a side, as other players see them. */
export interface Owner {
  owner: Identity;
  level: number;
  combat: number;
  /** Avatar and frame. */
  dress: Record<number, number>;
}
/** One side of a battle: whoever takes part, and the name over them. */
export interface Foe extends Partial<Owner> {
  name: string;
  force: readonly Challenger[];
  /** Which of its owner's teams this is, where that is known. */
  team?: number;
  /** The ships of a stranger, of which one flies with the team. */
  ships?: SZhanJianInfo;
  /** What fights beside them. */
  arms?: Pick<Force, 'ship' | 'robots'>;
  /** Whose ship and robots go along, where that isn't the owner. */
  armedBy?: Identity;
  /** Monsters or heroes who join the player's side against this foe. */
  joins?: CopyMonsterRow['joinsList'];
}
export interface Terms {
  seconds?: number;
  /** Between players, whoever has more life when the time is up has won. */
  byLife?: boolean;
  seed?: number;
  /** Nobody watches: the outcome is enough, and comes sooner. */
  isUnseen?: boolean;
  /** Only heroes fight, without ship and robots. */
  isBare?: boolean;
}
/** A fighter with its level, star and so on, as it was when the battle began. */
interface Veteran extends Recruit {
  level: number;
  star: number;
  monsterId?: number;
  skin?: number;
  roleId?: number;
}
interface Party extends Omit<Owner, 'owner'> {
  /** Sign of the owner's identity. */
  owner: string;
  name: string;
  fighters: Veteran[];
  ship?: Force['ship'];
  robots?: Force['robots'];
}
/** What it takes to fight the same battle once more, as a record of JSON. */
export interface Film {
  copyType: number;
  seed: number;
  seconds: number;
  byLife?: boolean;
  sides: [Party, Party];
}
export interface Battle {
  film: Film;
  info: SFightInfo;
  actions: SFightAction[];
  won: boolean;
  statistics: Record<number, SForceStatistics>;
  /** Life left, in the order of each side. */
  lives: number[];
  foeLives: number[];
  /** Damage that the own side dealt. */
  dealt: number;
}
const MONSTERS = 2;
const PLACES = [4, 3, 5, 2, 1];
/** The time that the page counts down. */
const limitOf = (copyType: number): number => CopyConfig.getCfgByCopyType(copyType)?.timeLimit ?? USUAL_TIME;
/** Time between the last blow and the end, so that the blow is seen. */
const AFTERMATH = 1200;
/** Keys of the ship and the robots, who have no body on the field. */
const SHIP = 30_001;
const ROBOTS = 30_002;
/** Role ids of lent heroes and monsters: above all of owned heroes, so that none is taken for another. */
const NOBODYS = 30_100;
/** Begins anywhere: pages that are open over a restart still know the battles before it by their numbers. */
let battles = Math.floor(Math.random() * 1_000_000_000);

/** Foes have the stage that their level asks for. */
export const stageOf = ({ stage, level }: Challenger): number => stage ?? stageFor(level);
/** The basic attack and the skills of star and stage. */
export function skillsOf(one: Challenger, stage: number): number[] {
  return [heroTable.get(one.heroId)?.basicSkill ?? 0, ...learnedBy(one, stage), ...(one.extras ?? [])];
}

/** Leaves out empty fields: a film holds many fighters. */
const worthOf = (one: Challenger, stage: number): Partial<SFightAttribute> =>
  Object.fromEntries(
    Object.entries({ ...attributesOf({ ...one, stage }), ...one.attributes }).filter(([, value]) => value),
  );
function veteranOf(one: Challenger): Veteran {
  const { heroId, monsterId, skin, level, star, place, roleId, life, lifeShare, isFresh, joins } = one;
  const stage = stageOf(one);
  const worth = { attributes: worthOf(one, stage), skills: skillsOf(one, stage) };
  return { heroId, monsterId, skin, level, star, place, roleId, life, lifeShare, isFresh, joins, ...worth };
}
/** Another player as a foe. */
export const foeOf = ({ card, team, ships }: Person, copyType: number, index = 0): Foe => ({
  owner: card.entityId,
  name: card.name,
  level: card.level,
  combat: card.combat,
  dress: card.dressShows,
  force: team(copyType, index),
  team: index,
  ships,
});

export function sideOf({ name, force, arms, ...whose }: Foe): Party {
  const { owner = new Identity(MONSTERS, 1, 1, ++battles), level = 1, combat = 0, dress = {} } = whose;
  return { owner: owner.sign, name, level, combat, dress, ...arms, fighters: force.map(veteranOf) };
}
/** Fights to the end in one go. The client only plays it back. */
export function fight(
  session: Session,
  copyType: number,
  own: readonly Challenger[],
  foe: Foe,
  terms: Terms = {},
): Battle {
  const { world, player } = session;
  const sides: [Foe, Foe] = [
    { ...foeOf(personOf(session), copyType), force: own, team: undefined },
    { level: player.level, ...foe },
  ];
  return fightOf(world, copyType, sides, { ...terms, seed: terms.seed ?? session.roll(2 ** 31) });
}
/** Fights another player: both sides have the line-up that they have saved for this kind of battle. */
export const fightPerson = (session: Session, copyType: number, rival: Person, terms?: Terms): Battle =>
  fight(session, copyType, lineUpOf(session, copyType), foeOf(rival, copyType), terms);
/** The same between any two people. */
export const fightOf = (
  world: World,
  copyType: number,
  rivals: readonly [Foe, Foe],
  terms: Terms & { seed: number },
): Battle => play(filmOf(world, copyType, rivals, terms), !terms.isUnseen);

/** Both sides as they go into battle. */
export function filmOf(
  world: World,
  copyType: number,
  rivals: readonly [Foe, Foe],
  { seconds = limitOf(copyType), byLife, seed, isBare = false }: Terms & { seed: number },
): Film {
  const sides = rivals.map(sideOf);
  for (const [i, side] of isBare ? [] : sides.entries()) {
    const { type, id } = rivals[i]!.armedBy ?? Identity.parse(side.owner);
    if (type !== EntityKind.Player || !world.players.get(id)) continue;
    const whose = world.session(id);
    const team = rivals[i]!.team ?? teamOf(whose, copyType, side.fighters[0]?.roleId ?? 0);
    world.arm(whose, copyType, side, team);
  }
  rivals.forEach(({ ships, team = 0 }, i) => {
    if (ships) sendShip(ships, copyType, sides[i]!, team);
  });
  return { copyType, seed, seconds, byLife, sides: sides as Film['sides'] };
}

/** The key of somebody on a side; tag 0 is that of the owner. */
function keyOf({ owner }: Party, tag: number): Identity12 {
  const { type, proxy, server, id } = Identity.parse(owner);
  return new Identity12(type, proxy, server, id, tag);
}
/** A film's battle before its first blow. */
function prepare({ seed, seconds, byLife, sides }: Film, told: boolean): Fight {
  const forces = sides.map((side, i): Force => {
    const { fighters, ship, robots } = side;
    const recruits = fighters.map((one, place) => {
      const recruit = { ...one, key: keyOf(side, one.roleId ?? NOBODYS + place) };
      return one.joins ? { ...recruit, entity: entityOf(recruit, keyOf(side, 0), i + 1) } : recruit;
    });
    return {
      fighters: recruits,
      ship: ship && { ...ship, key: keyOf(side, SHIP) },
      robots: robots && { ...robots, key: keyOf(side, ROBOTS) },
    };
  }) as [Force, Force];
  return new Fight({ seed, forces, seconds, byLife, told });
}
/** Whether the first side wins: enough where nobody will ask for more. */
export const isWon = (film: Film): boolean => prepare(film, false).run().winner === 0;
/** Fights a film's battle once more. It always ends in the same way, whatever has become of the heroes. */
export function play(film: Film, told = true): Battle {
  const { copyType } = film;
  const owners = film.sides.map(({ owner }) => Identity.parse(owner));
  const cellId = new Identity(9, 1, owners[0]!.server, ++battles);
  const fought = prepare(film, told);
  const { winner, clock, actions, tallies } = fought.run();

  const won = winner === 0;
  const [aliveEntityId, deadEntityId] = won ? owners : owners.toReversed();
  const end = record(SFightActionEnd, { clock: clock + AFTERMATH, aliveEntityId, deadEntityId });
  const statistics = film.sides.map(({ name, fighters }, i) => {
    const of = fighters.map(({ heroId, monsterId = 0, level, star }, place) => {
      const { dealt, healed, taken } = tallies[i]![place]!;
      const sums = { hurtStatistics: dealt, cureStatistics: healed, beHurtStatistics: taken };
      // a foe with a figure of its own goes by its monster id
      const id = monsterTable.get(monsterId)?.model ? monsterId : heroId;
      return record(SHeroStatistics, { heroId: id, level, star, ...sums });
    });
    const values = { playerId: owners[i]!, name, failed: i !== winner, statistics: of };
    return [i + 1, record(SForceStatistics, values)];
  });
  return {
    film,
    info: record(SFightInfo, {
      copyType,
      cellId,
      sides: film.sides.map((side, i) => describe(side, fought.terms.forces[i]!, fought.forces[i]!, i + 1)),
    }),
    actions: [...actions, end].map((action) => Object.assign(action, { cellId })),
    won,
    statistics: Object.fromEntries(statistics),
    lives: tallies[0]!.map(({ life }) => life),
    foeLives: tallies[1]!.map(({ life }) => life),
    dealt: tallies[0]!.reduce((sum, { dealt }) => sum + dealt, 0),
  };
}

/** A side as it stands before the first blow, with the life that the formation's bonus and skills give it. */
function describe(party: Party, { ship, robots }: Force, fighters: readonly Fighter[], force: number): SFightSide {
  const { owner, name, level, combat } = party;
  const key = keyOf(party, 0);
  const entityId = Identity.parse(owner);
  const player = record(SMapFightPlayer, { entityId, entityKey: key, name, level, combat, force });
  if (ship?.key) Object.assign(player, { zhanjianKey: ship.key, zhanjianSkills: [ship.skillId] });
  // robots with only passive skills never get a turn
  const machineSkills = robots?.skills.filter((id) => !skillTable.get(id)?.passive);
  if (machineSkills?.length) Object.assign(player, { machineKey: robots!.key, machineSkills });
  const entities = fighters.flatMap((fighter) => {
    if (fighter.recruit.joins) return [];
    fighter.goHome();
    const entity = entityOf(fighter.recruit as Veteran, key, force);
    const { x, y, place, most, firstLife: curLife } = fighter;
    return [Object.assign(entity, { pos: new Point(x, y), posIndex: place, maxLife: most, curLife })];
  });
  return record(SFightSide, { player, entities });
}

function entityOf(
  { heroId, monsterId = 0, skin = 0, level, star, key, skills, attributes, place }: Veteran,
  ownerEntityKey: Identity12,
  force: number,
): SMapFightEntity {
  const life = Math.round(attributes.maxLife ?? 1);
  const [x, row] = CELLS[place - 1]!;
  return record(SMapFightEntity, {
    entityKey: key!,
    ownerEntityKey,
    level,
    entityShows: { 1: heroId, 2: level, 3: star, 4: monsterId, 5: skin },
    force,
    pos: new Point(x, force === 1 ? row : LAST_ROW - row),
    posIndex: place,
    maxLife: life,
    curLife: life,
    skills: [...skills],
    totalAttr: record(SFightAttribute, attributes),
  });
}

/** Life, attack and defence. */
const MIGHT = [0, 1, 2];
/** A line-up of `t_copy_monster`, weaker by so many percent. */
export function foes(lineUp: number, less = 0): Foe {
  const row = copyMonsterTable.get(lineUp);
  if (!row) throw new Error(`t_copy_monster has no row ${lineUp}`);
  const force = readFoes(row.monstersList);
  const more = (row.more ?? 0) - less;
  const bonuses = MIGHT.map((code): Bonus => [SHARE, code, more * 100]);
  return { name: row.name, force: more ? force.map((one) => ({ ...one, bonuses })) : force, joins: row.joinsList };
}
export const powerOfFoes = ({ force }: Foe): number =>
  force.reduce(
    (sum, one) => sum + powerOf(Object.assign(attributesOf({ ...one, stage: stageOf(one) }), one.attributes)),
    0,
  );
/** Helpers who join the player's side during the fight, each on the first free place. */
export function helpers({ joins }: Foe, own: readonly Challenger[]): Challenger[] {
  const [{ heroId = 0, star = 1, level = 1, second = 1 } = {}] = joins ?? [];
  const place = PLACES.find((each) => own.every((one) => one.place !== each));
  return heroId && place ? [{ heroId, star, level, joins: second, place }] : [];
}
/** Monsters in their order, or heroes with their places. */
export function readFoes(lineUp: CopyMonsterRow['monstersList']): Challenger[] {
  return lineUp.map(({ id, star = 1, level = 1, place }, i) => {
    const monster = monsterTable.get(id);
    return { ...(monster && { monsterId: id }), heroId: monster?.heroId ?? id, star, level, place: place ?? i + 1 };
  });
}
