import { heroTable } from '#core/tables/t_hero';
import { monsterTable } from '#core/tables/t_monster';
import { type SkillRow, skillTable } from '#core/tables/t_skill';
import { Identity, Identity12 } from '#net/Identity';
import { Point } from '#net/Point';
import { record } from '#net/records';
import { SForceStatistics, SHeroStatistics } from '#protocol/copyresult';
import {
  type SFightAction,
  SFightActionAttack,
  SFightActionBuffUpdate,
  SFightActionEnd,
  SFightActionHurt,
  SFightActionMove,
  SFightBuff,
  SFightInfo,
  SFightSide,
  SMapFightEntity,
  SMapFightPlayer,
} from '#protocol/fight';
import { attributesOf, type Hero } from './heroes';
import type { Session } from './Session';

/** Who takes part: an owned hero, or a monster of a line-up. */
export interface Challenger {
  heroId: number;
  monsterId?: number;
  level: number;
  star: number;
  stage?: number;
  worn?: Hero['worn'];
  /** Place of the formation. */
  place: number;
  roleId?: number;
}
export interface Battle {
  info: SFightInfo;
  actions: SFightAction[];
  won: boolean;
  statistics: Record<number, SForceStatistics>;
}

interface Fighter extends Challenger {
  side: 1 | 2;
  key: Identity12;
  career: number;
  life: number;
  most: number;
  attack: number;
  defence: number;
  speed: number;
  cell: Point;
  next: number;
  turns: number;
  dealt: number;
  healed: number;
  taken: number;
  /** Clock at which each of its buffs ends. */
  buffs: Map<number, number>;
}

const CELLS = [
  [1, 1],
  [3, 1],
  [0, 0],
  [2, 0],
  [4, 0],
];
/** Rows from end to end of the field. */
const ROWS = 4;
const ROW_TIME = 260;
const MELEE = [1, 4];
const HEALER = 8;
const TURN = 2300;
const FOES_WAIT = 1900;
const LONGEST = 90_000;
/** A skill comes after so many ordinary attacks. */
const SKILL_EVERY = 3;
const DAMAGE = 2.4;
const SKILL_FACTOR = 2;
const CRITICAL = { chance: 0.15, factor: 1.6 };
enum Buff {
  Shield = 1009,
  Rage = 1014,
  Cracked = 1102,
}
/** What a skill leaves behind, by the career of who uses it. */
const SKILL_BUFFS: Record<number, Buff> = { 1: Buff.Rage, 2: Buff.Cracked, 4: Buff.Shield };
const BUFF_TIME = 6000;
const BUFF_SHARES = { [Buff.Rage]: 1.2, [Buff.Cracked]: 1.2, [Buff.Shield]: 0.7 };
enum Hurt {
  Plain = 1,
  Critical = 2,
  Heal = 102,
}

function recruit(challenger: Challenger, side: 1 | 2, index: number, session: Session): Fighter {
  const { heroId, place } = challenger;
  const { maxLife, attack, defence, attackSpeed } = attributesOf(challenger);
  const [x, y] = CELLS[place - 1] ?? CELLS[0]!;
  return {
    ...challenger,
    side,
    key: new Identity12(side, 1, session.player.server, session.player.id, challenger.roleId ?? index + 1),
    career: heroTable.get(heroId)?.career ?? 1,
    life: maxLife,
    most: maxLife,
    attack,
    defence,
    speed: attackSpeed || 100,
    cell: new Point(x, side === 1 ? y : ROWS - y!),
    // the player's side has the first word
    next: (side === 1 ? 300 : FOES_WAIT) + session.roll(900),
    turns: 0,
    dealt: 0,
    healed: 0,
    taken: 0,
    buffs: new Map(),
  };
}

/** Fights to the end in one go. The client only plays it back. */
export function fight(
  session: Session,
  copyType: number,
  own: readonly Challenger[],
  foes: readonly Challenger[],
  foeName: string,
): Battle {
  const fighters = [
    ...own.map((each, i) => recruit(each, 1, i, session)),
    ...foes.map((each, i) => recruit(each, 2, i, session)),
  ];
  const cellId = new Identity(9, 1, session.player.server, ++fights);
  const owners = { 1: new Identity(1, 1, session.player.server, session.player.id), 2: new Identity(2, 1, 1, fights) };
  const info = describe(session, copyType, cellId, owners, fighters, foeName);
  let actions: SFightAction[] = [];
  const add = <T extends SFightAction>(action: T, clock: number, values: Partial<T>): void =>
    void actions.push(Object.assign(action, { cellId, clock }, values));
  let attackId = 0;
  let buffCode = 0;
  let clock = 0;

  const living = (side: number): Fighter[] => fighters.filter((each) => each.side === side && each.life > 0);
  const has = ({ buffs }: Fighter, buff: Buff): boolean => (buffs.get(buff) ?? 0) > clock;
  const giveBuff = (to: Fighter, buffId: Buff, from: number): void => {
    if (!to.life || has(to, buffId)) return;
    const endTime = from + BUFF_TIME;
    to.buffs.set(buffId, endTime);
    const buff = record(SFightBuff, { key: to.key, code: ++buffCode, buffId, endTime, overlay: 1 });
    add(new SFightActionBuffUpdate(), from, { upserts: [buff] });
    add(new SFightActionBuffUpdate(), endTime, { removes: [{ first: to.key, second: buff.code }] });
  };
  const strike = (actor: Fighter, target: Fighter, skill: SkillRow | undefined, isSkill: boolean): void => {
    const heals = actor.side === target.side;
    const isCritical = !heals && session.random() < CRITICAL.chance;
    const guard = heals ? 1 : actor.attack / (actor.attack + target.defence);
    const shares = [
      has(actor, Buff.Rage) ? BUFF_SHARES[Buff.Rage] : 1,
      has(target, Buff.Cracked) ? BUFF_SHARES[Buff.Cracked] : 1,
      has(target, Buff.Shield) ? BUFF_SHARES[Buff.Shield] : 1,
    ];
    const buffed = heals ? 1 : shares.reduce((product, share) => product * share);
    const factor = buffed * DAMAGE * (isSkill ? SKILL_FACTOR : 1) * (isCritical ? CRITICAL.factor : 1);
    const hurt = Math.max(1, Math.round(actor.attack * guard * factor * (0.9 + session.random() * 0.2)));
    attackId++;
    add(new SFightActionAttack(), clock, {
      fromKey: actor.key,
      toKeys: [target.key],
      attackId,
      skillId: skill?.id ?? 0,
      endCdTime: -1,
    });
    target.life = Math.max(0, Math.min(target.most, target.life + (heals ? hurt : -hurt)));
    if (heals) actor.healed += hurt;
    else {
      actor.dealt += hurt;
      target.taken += hurt;
    }
    add(new SFightActionHurt(), clock + (skill?.hurtTime ?? 400), {
      key: target.key,
      attackId,
      hurtType: heals ? Hurt.Heal : isCritical ? Hurt.Critical : Hurt.Plain,
      hurt,
      life: target.life,
    });
    const buff = isSkill && !heals ? SKILL_BUFFS[actor.career] : undefined;
    if (buff) giveBuff(buff === Buff.Cracked ? target : actor, buff, clock + (skill?.hurtTime ?? 400));
  };

  while (clock < LONGEST && living(1).length && living(2).length) {
    const actor = fighters.filter((each) => each.life > 0).sort((a, b) => a.next - b.next)[0]!;
    clock = actor.next;
    const hero = heroTable.get(actor.heroId);
    const isSkill = ++actor.turns % SKILL_EVERY === 0;
    const skill = skillTable.get(isSkill ? Number.parseInt(hero?.skills ?? '', 10) : (hero?.basicSkill ?? 0));
    const wounded = living(actor.side).sort((a, b) => a.life / a.most - b.life / b.most)[0]!;
    const heals = actor.career === HEALER && wounded.life < wounded.most * 0.7;
    const distance = (foe: Fighter): number =>
      Math.abs(foe.cell.y - actor.cell.y) * 2 + Math.abs(foe.cell.x - actor.cell.x);
    const target = heals ? wounded : living(3 - actor.side).sort((a, b) => distance(a) - distance(b))[0]!;
    const rows = target.cell.y - actor.cell.y;
    if (!heals && MELEE.includes(actor.career) && Math.abs(rows) > 1) {
      const cell = new Point(target.cell.x, target.cell.y - Math.sign(rows));
      const arrival = clock + Math.max(1, Math.abs(cell.y - actor.cell.y)) * ROW_TIME;
      add(new SFightActionMove(), clock, { fromKey: actor.key, toPos: cell, moveEndTime: arrival });
      actor.cell = cell;
      clock = arrival;
    }
    strike(actor, target, skill, isSkill);
    actor.next = clock + (TURN * 100) / actor.speed + session.roll(300);
  }

  const won = !living(2).length;
  const isBuff = (action: SFightAction): boolean => action instanceof SFightActionBuffUpdate;
  const last = Math.max(clock, ...actions.filter((action) => !isBuff(action)).map((action) => action.clock));
  // what would run out later ends with the battle
  actions = actions.filter((action) => action.clock <= last).sort((a, b) => a.clock - b.clock);
  add(new SFightActionEnd(), last + 1200, {
    aliveEntityId: owners[won ? 1 : 2],
    deadEntityId: owners[won ? 2 : 1],
  });
  const statistics = Object.fromEntries(
    ([1, 2] as const).map((side) => [side, statisticsOf(fighters, side, owners[side], side === 1 ? !won : won)]),
  );
  return { info, actions, won, statistics };
}
let fights = 0;

function describe(
  session: Session,
  copyType: number,
  cellId: Identity,
  owners: Record<1 | 2, Identity>,
  fighters: readonly Fighter[],
  foeName: string,
): SFightInfo {
  const sides = ([1, 2] as const).map((side) => {
    const entityKey = new Identity12(side, 1, session.player.server, session.player.id, 0);
    const player = record(SMapFightPlayer, {
      entityId: owners[side],
      entityKey,
      name: side === 1 ? session.player.name : foeName,
      level: session.player.level,
      force: side,
    });
    const entities = fighters
      .filter((each) => each.side === side)
      .map((each) =>
        record(SMapFightEntity, {
          entityKey: each.key,
          ownerEntityKey: entityKey,
          level: each.level,
          entityShows: { 1: each.heroId, 2: each.level, 3: each.star, 4: each.monsterId ?? 0 },
          force: side,
          pos: new Point(each.cell.x, each.cell.y),
          posIndex: each.place,
          maxLife: each.most,
          curLife: each.life,
          totalAttr: attributesOf(each),
        }),
      );
    return record(SFightSide, { player, entities });
  });
  return record(SFightInfo, { copyType, cellId, sides });
}

function statisticsOf(
  fighters: readonly Fighter[],
  side: number,
  playerId: Identity,
  failed: boolean,
): SForceStatistics {
  const statistics = fighters
    .filter((each) => each.side === side)
    .map((each) =>
      record(SHeroStatistics, {
        heroId: each.heroId,
        level: each.level,
        star: each.star,
        hurtStatistics: each.dealt,
        cureStatistics: each.healed,
        beHurtStatistics: each.taken,
      }),
    );
  return record(SForceStatistics, { playerId, failed, statistics });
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
