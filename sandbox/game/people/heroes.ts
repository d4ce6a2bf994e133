import { heroTable } from '#core/tables/t_hero';
import { heroLevelTable } from '#core/tables/t_hero_level';
import { heroStageTable } from '#core/tables/t_hero_stage';
import { type HeroStarRow, heroStarTable } from '#core/tables/t_hero_star';
import { moNengEquipUpgradeTable } from '#core/tables/t_mo_neng_equip_upgrade';
import { skillTable } from '#core/tables/t_skill';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { record } from '#net/records';
import { SPlayerBagItemList, SPlayerItem } from '#protocol/bag';
import { SFightAttribute } from '#protocol/cards';
import {
  CMD_HERO_GET,
  CMD_PLAYER_COMBAT_CHANGE,
  CMD_PLAYER_ROLE_ADD,
  CMD_PLAYER_ROLE_LIST,
  CMD_PLAYER_ROLE_UPDATE,
  CMD_ROLE_COMBAT_CHANGE,
  CMD_ROLE_COMBAT_DATA,
  SHeroGet,
  SHeroGets,
  SPlayerCombatChange,
  SPlayerRoleList,
  SRoleCombatChange,
  SRoleCombatData,
  SUpdateRole,
} from '#protocol/player';
import { TPlayerRole, TPlayerSkill } from '#protocol/playerrows';
import { CMD_PLAYER_SKILL_INFO, CMD_PLAYER_SKILL_UPDATE, SPlayerSkillInfo, SUpdateSkill } from '#protocol/role';
import { CopyType } from '#rules/copies/CopyType';
import { SHARE } from '#rules/heroes/AttrInfo';
import { AttrUtil, WORTH } from '#rules/heroes/AttrUtil';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { MONENG } from '#rules/heroes/mayWear';
import { skillsAt } from '#rules/heroes/skillsAt';
import { BagKey, LAST_HERO } from '#rules/items/BagKey';
import { ItemConfig } from '#rules/items/ItemConfig';
import { type Bonus, type Family, Refusal, tell } from '../family';
import type { Session } from '../Session';

/** An owned hero as the server keeps it. */
export interface Hero {
  roleId: number;
  heroId: number;
  level: number;
  star: number;
  stage: number;
  locked: number;
  /** What sits in each slot of the equipment. */
  worn?: Record<number, Piece>;
  /** God equipment by slot. */
  mech?: Record<number, Piece>;
  /** Learned talents by slot. */
  talents?: Record<number, number>;
}
export interface Piece {
  uid: number;
  id: number;
  /** What makes it differ from others of its kind. */
  extra?: Record<string, unknown>;
}
export const extendOf = (extra?: Piece['extra']): string => (extra ? JSON.stringify(extra) : '');
export interface Place {
  roleId: number;
  copyType: number;
  team: number;
  arrangeId: number;
  pos: number;
}
interface State {
  heroes: Hero[];
  next: number;
  /** The numbers of heroes who have left, the first first. */
  left?: number[];
  best: Record<number, number>;
  arranges: Place[];
  /** Combat power that the client knows of. */
  told?: number;
}

/** What each stage adds to the attributes. */
const STAGE_SHARE = 0.08;
type Fighter = Pick<Hero, 'heroId' | 'level' | 'star'> & { stage?: number; bonuses?: readonly Bonus[] };
const SPEED = 3;
/** The first two heroes and their places: the cook in front, the lamp-lighter behind. */
const FIRST_HEROES: [heroId: number, pos: number][] = [
  [10201, 1],
  [30101, 5],
  [10101, 2],
];
/** The first hero whom the player adds to the line-up. */
const NEWCOMER = 10101;

const usualGrowth = new Map<string, HeroStarRow | undefined>();
/**
 * What a star makes of a hero's levels. Foes may have a star that the hero never has: then the values of others of its
 * career count.
 */
function growthOf(heroId: number, star: number): HeroStarRow | undefined {
  const own = heroStarTable.get(heroId * 100 + star);
  if (own) return own;
  const career = heroTable.get(heroId)?.career;
  const key = `${career} ${star}`;
  if (!usualGrowth.has(key)) {
    const isAlike = (row: HeroStarRow): boolean => heroTable.get(row.heroId)?.career === career;
    usualGrowth.set(key, heroStarTable.where({ star }).find(isAlike));
  }
  return usualGrowth.get(key);
}
/** What a hero is worth in a fight: base, level and star together, then sums, then shares. */
export function attributesOf({ heroId, level, star, stage = 0, bonuses = [] }: Fighter): SFightAttribute {
  const row = heroLevelTable.get(level);
  const growth = growthOf(heroId, star);
  const first = growthOf(heroId, heroTable.get(heroId)?.star ?? star);
  const sums = AttrUtil.attrMap.map(() => 0);
  const shares = AttrUtil.attrMap.map(() => 0);
  sums[SPEED] = 100;
  for (const [, code, value] of heroTable.get(heroId)?.baseAttributes ?? []) sums[code!] = value!;
  // a new star raises the base values, too: else a fresh hero wouldn't feel it
  const grow = (code: number, perLevel = 0, share = 0, firstShare = share): void => {
    const base = (sums[code] ?? 0) * (firstShare ? share / firstShare : 1);
    sums[code] = (base + (perLevel * share) / 10_000) * (1 + stage * STAGE_SHARE);
  };
  grow(0, row?.life, growth?.lifeGrowth, first?.lifeGrowth);
  grow(1, row?.attack, growth?.attackGrowth, first?.attackGrowth);
  grow(2, row?.defence, growth?.defenceGrowth, first?.defenceGrowth);
  for (const [group, code, value] of bonuses) {
    const into = group >= SHARE ? shares : sums;
    into[code] = (into[code] ?? 0) + value;
  }
  const attribute = new SFightAttribute();
  AttrUtil.attrMap.forEach((field, code) => {
    attribute[field] = Math.floor(sums[code]! * (1 + shares[code]! / 10_000));
  });
  return attribute;
}
/** Adds what holds for one fight alone: its shares are those of the values that the hero's page shows. */
export function onTop(own: readonly Bonus[], more: readonly Bonus[]): Bonus[] {
  const shareOf = (wanted: number): number =>
    own.reduce((sum, [group, code, value]) => sum + (group >= SHARE && code === wanted ? value : 0), 0);
  const raised = more.map(
    ([group, code, value]): Bonus => [group, code, group < SHARE ? value : value * (1 + shareOf(code) / 10_000)],
  );
  return [...own, ...raised];
}
/** A hero with all that its player adds. */
export interface Grown extends Hero {
  bonuses: readonly Bonus[];
  extras: readonly number[];
  skin?: number;
}
/** One of a line-up. */
export interface Standing extends Grown {
  place: number;
}
export const grown = (
  session: Session,
  hero: Hero,
  party: readonly Hero[] = [],
  without?: string,
  common?: Bonus[],
): Grown => {
  const { bonuses, extras, skin } = session.world.gainsOf(session, hero, party, without, common);
  const gear = Object.values(hero.worn ?? {}).flatMap((piece) => gearOf(piece));
  return {
    ...hero,
    bonuses: [...gear, ...bonuses],
    extras: [...Object.values(hero.talents ?? {}), ...extras],
    skin,
  };
};
/** Weapons that grow have the attributes of their level, runes those that they rolled. */
function gearOf({ id, extra }: Piece): readonly Bonus[] {
  const rolled = (extra?.atr as { attr?: Record<string, Record<string, number>> } | undefined)?.attr;
  if (rolled)
    return Object.entries(rolled).flatMap(([group, values]) =>
      Object.entries(values).map(([code, value]): Bonus => [Number(group), Number(code), value]),
    );
  const row = ItemConfig.getCfg(id);
  const isGrowing = row?.subtype === MONENG.slot;
  const level = Number(extra?.level ?? 0) || 1;
  const attributes = isGrowing ? moNengEquipUpgradeTable.where({ level })[0]?.attributes : row?.attributes;
  return attributes ?? [];
}
/** All attributes by their codes, as other players' pages read them. */
export const codedAttributes = (attributes: SFightAttribute): Record<number, number> =>
  Object.fromEntries(AttrUtil.attrMap.map((name, code) => [code, attributes[name]]));
export const combatOf = (hero: Fighter): number => powerOf(attributesOf(hero));
export function powerOf({ maxLife, attack, defence, critDmg }: SFightAttribute): number {
  return Math.floor(maxLife * WORTH[0]! + attack * WORTH[1]! + defence * WORTH[2]! + critDmg * WORTH[4]!);
}

export type Gear = 'worn' | 'mech';
const bagOf = ({ roleId }: Hero, kind: Gear): number =>
  (kind === 'worn' ? BagKey.heroEquip : BagKey.heroGodEquip) + roleId;
export const wornRecord = (hero: Hero, { uid, id, extra }: Piece, kind: Gear = 'worn'): SPlayerItem =>
  record(SPlayerItem, {
    itemUid: uid,
    itemId: id,
    itemNum: 1,
    bagType: bagOf(hero, kind),
    extend: extendOf(extra),
  });

/** The bags of each hero who wears something. */
export const wornBags = (session: Session): SPlayerBagItemList[] =>
  session.of(heroes).heroes.flatMap((hero) =>
    (['worn', 'mech'] as const)
      .filter((kind) => hero[kind])
      .map((kind) => {
        const items = Object.values(hero[kind]!).map((piece) => wornRecord(hero, piece, kind));
        return record(SPlayerBagItemList, { bagType: bagOf(hero, kind), items });
      }),
  );

export const rowOf = (session: Session, hero: Hero): TPlayerRole => roleRow(session.player.id, grown(session, hero));
export function roleRow(playerId: number, whole: Grown, attributes = attributesOf(whole)): TPlayerRole {
  const combat = powerOf(attributes);
  return record(TPlayerRole, {
    playerId,
    roleId: whole.roleId,
    heroId: whole.heroId,
    level: whole.level,
    star: whole.star,
    stage: whole.stage,
    isLock: whole.locked,
    skinId: whole.skin ?? 0,
    combat,
    maxCombat: combat,
    totalAttrs: JSON.stringify(codedAttributes(attributes)),
  });
}

/** Whether something goes on with a hero of that number, though he himself may have left. */
export const isKnown = (session: Session, roleId: number): boolean =>
  session.world.families.some((family) => family.knows?.(session, roleId));
/** A number for one more hero, if there is any. After the last one those come again that have been free for longest. */
export function freeNumber(session: Session): number | undefined {
  const state = session.of(heroes);
  if (state.next <= LAST_HERO) return state.next++;
  const left = state.left ?? [];
  const taken = new Set([...left, ...state.heroes.map(({ roleId }) => roleId)]);
  const longFree = ArrayUtil.getNumberList(1, LAST_HERO).filter((each) => !taken.has(each));
  const roleId = [...longFree, ...left].find((each) => !isKnown(session, each));
  state.left = left.filter((each) => each !== roleId);
  return roleId;
}
function add(state: State, roleId: number, heroId: number, star = heroTable.get(heroId)?.star ?? 1): Hero {
  const hero: Hero = { roleId, heroId, level: 1, star, stage: 0, locked: 0 };
  state.heroes.push(hero);
  state.best[heroId] = Math.max(star, state.best[heroId] ?? 0);
  return hero;
}

/** Heroes and where they stand. */
export const heroes: Family<State> & { power(session: Session): number } = {
  name: 'heroes',
  start({ conditions }) {
    const state: State = { heroes: [], next: 1, best: {}, arranges: [] };
    for (const [heroId, pos] of FIRST_HEROES) {
      if (!heroTable.get(heroId)) throw new Error(`no hero ${heroId}`);
      const { roleId } = add(state, state.next++, heroId);
      if (heroId === NEWCOMER && !conditions.settled) continue;
      state.arranges.push({ roleId, copyType: CopyType.MainLine, team: 0, arrangeId: 1, pos });
    }
    return state;
  },
  power: (session) => partyOf(session, CopyType.MainLine).reduce((sum, hero) => sum + combatOf(hero), 0),
  data: [
    tell(CMD_PLAYER_ROLE_LIST, (session) => {
      const state = session.of(heroes);
      for (const hero of state.heroes) tellCombat(session, hero);
      return record(SPlayerRoleList, {
        activeHeros: state.best,
        roleList: state.heroes.map((hero) => rowOf(session, hero)),
      });
    }),
    tell(CMD_PLAYER_SKILL_INFO, (session) =>
      record(SPlayerSkillInfo, {
        skills: session.of(heroes).heroes.flatMap((hero) => skillsOf(session, hero)),
      }),
    ),
  ],
  calls: {
    'RPC_Role_Proxy.async_lockHero': (session, roleId) => {
      const hero = heroOf(session, roleId);
      hero.locked = hero.locked ? 0 : 1;
    },
  },
};

export function heroOf(session: Session, roleId: number): Hero {
  const hero = session.of(heroes).heroes.find((each) => each.roleId === roleId);
  if (!hero) throw new Refusal('BadParameter');
  return hero;
}

/** A hero that may be given away or changed, or a refusal. */
export function freeHero(session: Session, roleId: number): Hero {
  const hero = heroOf(session, roleId);
  const reason = hero.locked ? 'HeroLocked' : session.world.heldBy(session, hero);
  if (reason) throw new Refusal(reason);
  return hero;
}
/** A free hero that stands in no line-up, either. */
export function idleHero(session: Session, roleId: number): Hero {
  const hero = freeHero(session, roleId);
  if (session.of(heroes).arranges.some((place) => place.roleId === roleId)) throw new Refusal('HeroInFormation');
  return hero;
}

/** The stage that a level asks for. */
export const stageFor = (level: number): number =>
  heroStageTable.all().find((row) => !row.level || level <= row.level)?.stage ?? 0;
/** The nearest star that the hero can really have. */
export function starFor(heroId: number, wanted: number): number {
  return Math.min(Math.max(wanted, heroTable.get(heroId)?.star ?? 1), HeroConfig.getMaxStar(heroId));
}
/** How far a hero has come whose player wants that level and star: no further than players really can. */
export function grownTo(heroId: number, wantedLevel: number, wantedStar: number) {
  const star = starFor(heroId, wantedStar);
  const level = Math.min(wantedLevel, HeroConfig.getLevelLimit(star));
  return { level, star, stage: stageFor(level) };
}
/** Slots open with the stages, and stars raise the skills' levels. Foes may have a star that their hero never has. */
export function learnedBy({ heroId, star }: Pick<Hero, 'heroId' | 'star'>, stage: number): number[] {
  return skillsAt(heroId, star).flatMap(({ id, isOpen }, i) => (isOpen && i <= stage ? [id] : []));
}
export function skillsOf(session: Session, hero: Hero): TPlayerSkill[] {
  const skill = (skillId: number, extra = ''): TPlayerSkill =>
    record(TPlayerSkill, {
      playerId: session.player.id,
      roleId: hero.roleId,
      skillId,
      skillSeries: skillTable.get(skillId)?.series ?? skillId,
      extra,
    });
  return [
    ...learnedBy(hero, hero.stage).map((id) => skill(id)),
    ...Object.entries(hero.talents ?? {}).map(([pos, id]) => skill(id, JSON.stringify({ pos: Number(pos) }))),
  ];
}
/** Changes a hero and tells of every skill that came, rose or ended. */
export function growing(session: Session, hero: Hero, change: () => void): void {
  const before = skillsOf(session, hero);
  change();
  const after = skillsOf(session, hero);
  const gone = before.filter(({ skillSeries }) => !after.some((each) => each.skillSeries === skillSeries));
  const come = after.filter(({ skillId }) => !before.some((each) => each.skillId === skillId));
  if (gone.length) session.push(CMD_PLAYER_SKILL_UPDATE, record(SUpdateSkill, { skills: gone, oper: 1 }));
  if (come.length) session.push(CMD_PLAYER_SKILL_UPDATE, record(SUpdateSkill, { skills: come, oper: 2 }));
  heroChanged(session, hero);
  tellPower(session);
}

declare module '../family' {
  interface Family<Own, Shared> {
    /** A hero has come, or got another star. */
    heroRaised?(session: Session, hero: Hero): void;
    /** Whether something goes on with the hero of that number, or his wounds are kept: no other gets it meanwhile. */
    knows?(session: Session, roleId: number): boolean;
    /** A line-up was saved. */
    arranged?(session: Session, copyType: number): void;
  }
}
export function raiseBest(session: Session, hero: Hero): void {
  const { best } = session.of(heroes);
  best[hero.heroId] = Math.max(hero.star, best[hero.heroId] ?? 0);
  for (const family of session.world.families) family.heroRaised?.(session, hero);
}

export function giveHero(session: Session, heroId: number, star?: number): Hero {
  const roleId = freeNumber(session);
  if (!roleId) throw new Refusal('HeroBagFull', '1');
  const hero = add(session.of(heroes), roleId, heroId, star);
  raiseBest(session, hero);
  session.push(CMD_PLAYER_ROLE_ADD, rowOf(session, hero));
  session.push(CMD_PLAYER_SKILL_UPDATE, record(SUpdateSkill, { skills: skillsOf(session, hero), oper: 0 }));
  tellCombat(session, hero);
  return hero;
}
/** Gives heroes, and shows the player who came. Each is chosen when those before have come. */
export function presentHeroes(session: Session, count: number, choose: () => number): void {
  const gets = Array.from({ length: count }, () => {
    const heroId = choose();
    return record(SHeroGet, { heroId, star: giveHero(session, heroId).star });
  });
  session.push(CMD_HERO_GET, record(SHeroGets, { gets }));
}
export const heroChanged = (session: Session, hero: Hero): void => tellChanges(session, [hero]);
function tellChanges(session: Session, changed: readonly Hero[]): void {
  if (!session.isOnline) return;
  const common = session.world.commonGains(session);
  const all = changed.map((hero) => {
    const whole = grown(session, hero, [], undefined, common);
    return { whole, fight: attributesOf(whole) };
  });
  const updateRoles = all.map(({ whole, fight }) => roleRow(session.player.id, whole, fight));
  session.push(CMD_PLAYER_ROLE_UPDATE, record(SUpdateRole, { updateRoles }));
  for (const { whole, fight } of all)
    session.push(
      CMD_ROLE_COMBAT_CHANGE,
      record(SRoleCombatChange, {
        roleId: whole.roleId,
        combat: powerOf(fight),
        diffAttr: codedAttributes(fight),
      }),
    );
}
/** Tells the page about all heroes, after a change that strengthens all of them. */
export const heroesChanged = (session: Session): void =>
  session.world.finally(session, 'heroes', () => {
    tellChanges(session, session.of(heroes).heroes);
    tellPower(session);
  });
function tellCombat(session: Session, hero: Hero): void {
  if (!session.isOnline) return;
  const fightAttr = attributesOf(grown(session, hero));
  session.push(
    CMD_ROLE_COMBAT_DATA,
    record(SRoleCombatData, { roleId: hero.roleId, combat: powerOf(fightAttr), fightAttr }),
  );
}

/** Tells the client when the player's party has become stronger or weaker. */
export function tellPower(session: Session): void {
  const { told } = session.of(heroes);
  const combat = powerToTell(session);
  if (combat !== told) session.push(CMD_PLAYER_COMBAT_CHANGE, record(SPlayerCombatChange, { combat }));
}
/** The player's power, of which the page hears now. Tasks count the highest one. */
export function powerToTell(session: Session): number {
  const combat = heroes.power(session);
  session.of(heroes).told = combat;
  if (combat > session.player.combat) session.touch().combat = combat;
  return combat;
}

/** A single hero as it would fight on a place. */
export const standingOf = (session: Session, roleId: number, place = 0): Standing => ({
  ...grown(session, heroOf(session, roleId)),
  place,
});
/** Who stands in a formation, and where. Some battles are fought by several teams. */
export function partyOf(session: Session, copyType: number, team = 0): Standing[] {
  const places = session.of(heroes).arranges.filter((each) => each.copyType === copyType && each.team === team);
  const party = places.map(({ roleId }) => heroOf(session, roleId));
  const common = session.world.commonGains(session);
  return places.map(({ pos }, i) => Object.assign(grown(session, party[i]!, party, undefined, common), { place: pos }));
}
