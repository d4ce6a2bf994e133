import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SPublicPlayer } from '#protocol/cards';
import { SPlayerShowInfo, SRoleShowInfo } from '#protocol/player';
import type { SZhanJianInfo } from '#protocol/warship';
import { CopyType } from '#rules/copies/CopyType';
import { RISES_FROM } from '#rules/heroes/canReach';
import { usualLook } from '#rules/player/usualLook';
import type { Bonus } from '../family';
import { DAY } from '../time/calendar';
import type { World } from '../World';
import { fleetAt, infoOf } from './fleets';
import { allGuilds } from './guilds';
import { combatOf, grownTo, learnedBy, roleRow, type Standing } from './heroes';
import { PARTY } from './neighbours';
import { daysOfTeam, gear, gearAt, paceAt, usualHeroes } from './pace';
import type { Person } from './people';

/** Numbers of strangers lie below those of players. */
const LAST = 99_999;
/** Invented servers have numbers from here on; nobody can play there. */
export const FOREIGN = 101;
export const FOREIGN_SERVERS = 40;
/**
 * How long people of other servers have played, at least and at most. Some leave and others come, so that all stages
 * are always there.
 */
const DAYS = [4, 420] as const;
const STAGES = 997;
const TEAMS = [0, 1, 2];
/** How long the youngest on the same server have played, in days. */
const BEGINNER = 0.1;
const FIRST_DAY = 0.7;
/** One in so many people of other servers is anonymous. */
const HIDES = 17;
/** What people of other servers wear helps more with the years. */
const [GEAR, BEST_GEAR] = [0.15, 2];
function gearOf(server: number, number: number, days: number): Bonus[] {
  // not the same for all
  const care = 0.8 + (((number * 211) % STAGES) / STAGES) * 0.4;
  return server < FOREIGN ? gearAt(days, care) : gear(Math.min(BEST_GEAR, GEAR * Math.sqrt(days)) * care);
}
const ROLES_A_TEAM = 5;

const FIRST = '星云月风霜雪晨暮远孤青墨银赤苍白寒暖流沉北南浮长'.split('');
const NEXT = '河帆灯雀舟砂岚野鹿川歌羽岛钟汐辰澜影'.split('');
const LAST_WORDS = ['', '客', '船长', '旅人', '之声', '未眠', '归航', '听雨', '拾光', '问路'];
const GUILDS = ['远航者', '长夜灯', '北极星号', '第七港', '', '潮汐', '银河渡口', '', '旧航线', '晨钟'];

/** Who leads the full guild of a server, and has come as far as anybody there. */
export const KEEPER = 99_096;
const KEEPER_NAME = '灯塔老人';

export const isStranger = ({ id }: Identity): boolean => id >= 0 && id <= LAST;
/** The number-th of those who play on other servers. */
export const foreigner = (world: World, number: number): Person =>
  stranger(world, FOREIGN + (number % FOREIGN_SERVERS), number);

/** Everybody as they were last seen, and how long they had played then. */
const known = new Map<string, { days: string; person: Person }>();
/**
 * A generated person: all of it follows from server and number, so that nothing is kept and it is the same each time.
 */
export function stranger(world: World, server: number, number: number): Person {
  const played = daysOf(world, server, number);
  const days = played.toFixed(1);
  const key = `${server}_${number}`;
  let last = known.get(key);
  if (last?.days !== days)
    known.set(key, (last = { days, person: invent(server, number, played, guildOf(world, server, number)) }));
  return last.person;
}
/** How far a stranger has come among all others, from 0 to 1. */
export const shareOf = (number: number): number => ((number * 619) % STAGES) / STAGES;
/** The last ones on the same server have places left: whoever has only followed the lessons meets his equals, too. */
const [THREE, FOUR] = [0.02, 0.05];
function partySizeOf(server: number, number: number): number {
  const share = server < FOREIGN ? shareOf(number) : 1;
  if (share < THREE) return 3;
  return share < FOUR ? 4 : PARTY.length;
}
/** There are people of all stages, also newcomers on an old server. */
function daysOf(world: World, server: number, number: number): number {
  const age = Math.max(FIRST_DAY, (world.now - world.server(server).opened) / DAY);
  const [least, most] = server < FOREIGN ? [BEGINNER, age * 1.3] : DAYS;
  return least * (most / least) ** shareOf(number);
}
const guildOf = (world: World, server: number, number: number): string =>
  (number === KEEPER && allGuilds(world, server).find(({ crowd }) => crowd)?.name) || GUILDS[number % GUILDS.length]!;
function invent(server: number, number: number, days: number, guildName: string): Person {
  const neglect = ((number * 337) % STAGES) / STAGES;
  const { level } = paceAt(days);
  const isHidden = server >= FOREIGN && number % HIDES === 0;
  const who = new Identity(isHidden ? 3 : 1, 1, server, number);
  const teams: Standing[][] = [];
  const team = (index: number): Standing[] =>
    TEAMS.includes(index) ? (teams[index] ??= lineUp(server, number, daysOfTeam(days, neglect, index), index)) : [];
  let [card, ships]: [SPublicPlayer?, SZhanJianInfo?] = [];
  return {
    who,
    level,
    get card() {
      card ??= record(SPublicPlayer, {
        entityId: who,
        name: isHidden ? '神秘人' : nameOf(server, number),
        sex: 1 + (number % 2),
        level,
        vipLevel: number % 4 ? 0 : number % 9,
        combat: team(0).reduce((sum, hero) => sum + combatOf(hero), 0),
        online: Number(number % 3 === 0),
        dressShows: usualLook([team(0)[number % team(0).length]!]),
        guildName: isHidden ? '' : guildName,
      });
      return card;
    },
    get ships() {
      ships ??= infoOf(fleetAt(level));
      return ships;
    },
    team: (_copyType, index = 0) => team(index),
  };
}
const nameOf = (server: number, number: number): string =>
  number === KEEPER
    ? KEEPER_NAME
    : FIRST[number % FIRST.length]! +
      NEXT[Math.floor(number / FIRST.length) % NEXT.length]! +
      LAST_WORDS[(server + Math.floor(number / FIRST.length / NEXT.length)) % LAST_WORDS.length]!;

/** People of other servers have the best ones for their star. */
function bestHeroes(career: number, star: number): HeroRow[] {
  const able = heroTable.all().filter((row) => row.career === career && row.star >= RISES_FROM);
  const best = able.filter((row) => row.star >= Math.min(star, 5));
  return best.length > PARTY.length ? best : able;
}
function lineUp(server: number, number: number, days: number, team: number): Standing[] {
  const { heroLevel, star } = paceAt(days);
  const bonuses = gearOf(server, number, days);
  return PARTY.slice(0, partySizeOf(server, number)).map(([career, place], i) => {
    // the two heroes of one career stand side by side, and no hero is in two teams
    const from = server < FOREIGN ? usualHeroes(career, star) : bestHeroes(career, star);
    const { id: heroId } = from[(number * 13 + team * 2 + (i === 3 ? 1 : 0)) % from.length]!;
    return {
      roleId: team * ROLES_A_TEAM + i + 1,
      heroId,
      ...grownTo(heroId, heroLevel, star),
      locked: 0,
      bonuses,
      extras: [],
      place,
    };
  });
}

/** What opens when somebody looks at one of them. */
export function showStranger(world: World, who: Identity): SPlayerShowInfo {
  const { card, team } = stranger(world, who.server, who.id);
  const heroes = TEAMS.flatMap((index) => team(CopyType.MainLine, index));
  const shown = heroes.map((hero) => {
    const info = roleRow(who.id, hero);
    return [hero.roleId, record(SRoleShowInfo, { info, skills: learnedBy(hero, hero.stage) })] as const;
  });
  return record(SPlayerShowInfo, { publicPlayer: card, roleMap: Object.fromEntries(shown) });
}
