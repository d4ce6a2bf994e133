import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { heroTable } from '#core/tables/t_hero';
import { heroStageTable } from '#core/tables/t_hero_stage';
import { monsterTable } from '#core/tables/t_monster';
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
import { CELLS, type Fighter, LAST_ROW, type Recruit } from './Fighter';
import type { Bonus } from './family';
import { Fight, type Force } from './fight';
import { attributesOf, learnedBy } from './heroes';
import type { Session } from './Session';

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
  /** Life left from an earlier battle. */
  life?: number;
  /** What it has besides the skills of its hero. */
  extras?: readonly number[];
  /** Second at which it joins. */
  joins?: number;
  /** What a foe has in place of its hero's, such as the life of a boss that many fight. */
  attributes?: Partial<SFightAttribute>;
}
/** One side of a battle: whoever takes part, and the name over them. */
export interface Foe {
  name: string;
  force: readonly Challenger[];
  /** What fights beside them. */
  arms?: Pick<Force, 'ship' | 'robots'>;
  /** Who joins the player against them: hero, star, level, second. */
  joins?: string;
}
export interface Terms {
  seconds?: number;
  /** Between players, whoever has more life when the time is up has won. */
  byLife?: boolean;
  seed?: number;
}
export interface Battle {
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
interface Side {
  force: number;
  owner: Identity;
  key: Identity12;
  name: string;
  challengers: readonly Challenger[];
  fighters: readonly Fighter[];
  ship?: Force['ship'];
  robots?: Force['robots'];
}

const SECONDS = 180;
const PLACES = [4, 3, 5, 2, 1];
/** The last blow is seen before the battle is over. */
const AFTERMATH = 1200;
/** Keys of those whom nobody sees. */
const SHIP = 30_001;
const ROBOTS = 30_002;
let battles = 0;

/** Foes have the stage that their level asks for. */
export const stageOf = ({ stage, level }: Challenger): number =>
  stage ?? heroStageTable.all().find((row) => !row.level || level <= row.level)?.stage ?? 0;
/** The basic attack and the skills of star and stage. */
export function skillsOf(one: Challenger, stage: number): number[] {
  return [heroTable.get(one.heroId)?.basicSkill ?? 0, ...learnedBy(one, stage), ...(one.extras ?? [])];
}

const totalOf = (one: Challenger, stage: number): SFightAttribute =>
  Object.assign(attributesOf({ ...one, stage }), one.attributes);

/** Fights to the end in one go. The client only plays it back. */
export function fight(
  session: Session,
  copyType: number,
  own: readonly Challenger[],
  { name: foeName, force: foes, arms }: Foe,
  { seconds = SECONDS, byLife, seed = session.roll(2 ** 31) }: Terms = {},
): Battle {
  const { server, id, name } = session.player;
  const cellId = new Identity(9, 1, server, ++battles);
  const owners = [new Identity(1, 1, server, id), new Identity(2, 1, 1, battles)];
  const keyOf = (side: number, tag: number): Identity12 => new Identity12(side + 1, 1, server, id, tag);
  const recruits = [own, foes].map((challengers, side) =>
    challengers.map((one, i): Recruit => {
      const stage = stageOf(one);
      const key = keyOf(side, one.roleId ?? i + 1);
      return { ...one, key, attributes: totalOf(one, stage), skills: skillsOf(one, stage) };
    }),
  );
  for (const [side, challengers] of [own, foes].entries())
    for (const [i, one] of challengers.entries()) {
      const recruit = recruits[side]![i]!;
      if (one.joins) recruit.entity = entityOf(one, recruit, keyOf(side, 0), side + 1);
    }
  const forces: [Force, Force] = [{ fighters: recruits[0]! }, { fighters: recruits[1]!, ...arms }];
  session.world.arm(session, copyType, forces[0]);
  for (const [side, { ship, robots }] of forces.entries()) {
    if (ship) ship.key = keyOf(side, SHIP);
    if (robots) robots.key = keyOf(side, ROBOTS);
  }
  const fought = new Fight({ seed, forces, seconds, byLife, told: true });
  const { winner, clock, actions, tallies } = fought.run();

  const won = winner === 0;
  const [aliveEntityId, deadEntityId] = won ? owners : owners.toReversed();
  const end = record(SFightActionEnd, { clock: clock + AFTERMATH, aliveEntityId, deadEntityId });
  const sides = [own, foes].map((challengers, i): Side => {
    const fighters = fought.forces[i]!;
    const { ship, robots } = forces[i]!;
    const key = keyOf(i, 0);
    return { force: i + 1, owner: owners[i]!, key, name: i ? foeName : name, challengers, fighters, ship, robots };
  });
  const statistics = sides.map(({ force, owner, name, challengers }, i) => {
    const of = challengers.map(({ heroId, monsterId = 0, level, star }, place) => {
      const { dealt, healed, taken } = tallies[i]![place]!;
      const sums = { hurtStatistics: dealt, cureStatistics: healed, beHurtStatistics: taken };
      // a foe with a figure of its own goes by its monster id
      const id = monsterTable.get(monsterId)?.model ? monsterId : heroId;
      return record(SHeroStatistics, { heroId: id, level, star, ...sums });
    });
    const values = { playerId: owner, name, failed: i !== winner, statistics: of };
    return [force, record(SForceStatistics, values)];
  });
  return {
    info: record(SFightInfo, {
      copyType,
      cellId,
      sides: sides.map((side) => describe(side, session.player.level)),
    }),
    actions: [...actions, end].map((action) => Object.assign(action, { cellId })),
    won,
    statistics: Object.fromEntries(statistics),
    lives: tallies[0]!.map(({ life }) => life),
    foeLives: tallies[1]!.map(({ life }) => life),
    dealt: tallies[0]!.reduce((sum, { dealt }) => sum + dealt, 0),
  };
}

/** Both sides as they stand before the first blow, with the life that the formation's bonus and skills give them. */
function describe(side: Side, level: number): SFightSide {
  const { force, owner, key, name, challengers, fighters, ship, robots } = side;
  const player = record(SMapFightPlayer, { entityId: owner, entityKey: key, name, level, force });
  if (ship?.key) Object.assign(player, { zhanjianKey: ship.key, zhanjianSkills: [ship.skillId] });
  if (robots?.key) Object.assign(player, { machineKey: robots.key, machineSkills: robots.skills });
  const entities = challengers.flatMap((one, i) => {
    const fighter = fighters[i]!;
    if (one.joins) return [];
    fighter.goHome();
    const entity = entityOf(one, fighter.recruit, key, force);
    const { x, y, place, most } = fighter;
    const curLife = Math.min(fighter.recruit.life ?? most, most);
    return [Object.assign(entity, { pos: new Point(x, y), posIndex: place, maxLife: most, curLife })];
  });
  return record(SFightSide, { player, entities });
}

function entityOf(
  { heroId, monsterId = 0, level, star }: Challenger,
  { key, skills, attributes, place }: Recruit,
  ownerEntityKey: Identity12,
  force: number,
): SMapFightEntity {
  const life = Math.round(attributes.maxLife ?? 1);
  const [x, row] = CELLS[place - 1]!;
  return record(SMapFightEntity, {
    entityKey: key!,
    ownerEntityKey,
    level,
    entityShows: { 1: heroId, 2: level, 3: star, 4: monsterId },
    force,
    pos: new Point(x, force === 1 ? row : LAST_ROW - row),
    posIndex: place,
    maxLife: life,
    curLife: life,
    skills: [...skills],
    totalAttr: record(SFightAttribute, attributes),
  });
}

/** A line-up of `t_copy_monster`. */
export function foes(lineUp: number): Foe {
  const row = copyMonsterTable.get(lineUp);
  if (!row) throw new Error(`t_copy_monster has no row ${lineUp}`);
  return { name: row.name, force: readFoes(row.monsters), joins: row.joins };
}
/** Who comes to the player's help in the middle of a fight, on the first free place. */
export function helpers({ joins }: Foe, own: readonly Challenger[]): Challenger[] {
  const [heroId = 0, star = 1, level = 1, second = 1] = (joins ?? '').split('#').map(Number);
  const place = PLACES.find((each) => own.every((one) => one.place !== each));
  return heroId && place ? [{ heroId, star, level, joins: second, place }] : [];
}
/** "monster#star#level&..." */
export function readFoes(text: string): Challenger[] {
  return text
    .split('&')
    .filter(Boolean)
    .map((entry, i) => {
      const [monsterId = 0, star = 1, level = 1] = entry.split('#').map(Number);
      return { monsterId, heroId: monsterTable.get(monsterId)?.heroId ?? 0, star, level, place: i + 1 };
    });
}
