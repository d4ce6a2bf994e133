/** Gives players the state of somebody who has played for a while, for tests and visits. */
import { heroTable } from '#core/tables/t_hero';
import { heroRelationTable } from '#core/tables/t_hero_relation';
import { heroStarTable } from '#core/tables/t_hero_star';
import { itemTable } from '#core/tables/t_item';
import { itemEquipTable } from '#core/tables/t_item_equip';
import { CopyType } from '#rules/copies/CopyType';
import { RACES } from '#rules/copies/temples';
import { TEAMS } from '#rules/formation/usualTeams';
import { ItemType } from '#rules/items/ItemType';
import { readRewards } from '#rules/items/rewardText';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { bag, give } from './goods/bag';
import { grownTo, type Hero, heroes, starFor } from './people/heroes';
import { PARTY } from './people/neighbours';
import { dayOfLevel, daysOfTeam, paceAt, SEVERAL_TEAMS } from './people/pace';
import { player, setVip } from './people/player';
import { joinArena } from './ranks/arenaRanks';
import { settleInGuild } from './rules/guild/neighbourGuilds';
import { handup } from './rules/handup';
import { complete, mission, NAMING, settledMissions } from './rules/mission';
import { growFleet } from './rules/zhanjian';
import { growBrains } from './rules/zhinao';
import type { Session } from './Session';
import { DAY, HOUR } from './time/calendar';
import type { World } from './World';

declare module './family' {
  interface Family<Own, Shared> {
    /** Gives a player who begins at a higher level what that would have brought them. */
    grown?(session: Session, power: number): void;
  }
}

/** Bosses up to this share of the possible ones count as beaten, so that some are left. */
const BEHIND = 0.9;
/**
 * From which level on heroes wear pieces of a level, and in how many more levels these gain a star. They are better than
 * those of other players, in place of the skills and bonds that nobody gets here.
 */
const FORGED = [
  [8, 1, 3],
  [16, 7, 2],
  [30, 30, 3],
  [50, 57, 5],
  [80, 92, 6],
  [110, 200, 20],
] as const;
/** From this level on somebody has a guild. */
const MEMBER = 20;
/** From this level on somebody has seen everything. */
const END = 60;
/** From this level on players have fought in the arena, and stand among its first 500. */
const COMPETES = 28;
const ARENA_SCORE = 1100;
const SLOTS = [1, 2, 3, 4];
/** Bonds that need a star up to this one count as activated, though most of those heroes were used up since. */
const SPENT_STAR = 4;
/** What lies in the bag from a level on, and more of it the longer ago that was. */
const SUPPLIES: [level: number, items: string][] = [
  [6, '110010001#300&110030001#30000&110020001#20000&301001#3&301002#2&304201#40&110050001#20&356001#1&314001#1'],
  [8, '110160001#100&110090001#150&410505#10&402004#10'],
  [12, '110140001#200&110070001#300&110120001#150'],
  [16, '110060001#2000&317001#1&25904#35&316001#10&306001#2&29904#1&110180001#20'],
  [18, '302001#30&307001#20&205201#1&205301#1&205401#1&309001#5'],
  [25, '308001#100&332001#20&801002#1&801003#1&354001#3&310001#10&311001#3&110320001#100&610011#1&620011#1&318001#1'],
  [26, '820101#4&820201#2&820301#1&820401#1&131011#1&131012#1&131021#1&131031#1&132071#1'],
  [30, '336001#1&304202#40&353001#1&110420001#50&110130001#200&110250001#100&325001#150'],
  [35, '314002#2&110260001#100&110150001#30&404004#10&270001#1&612051#1&622051#1'],
];

/** How little the second and third team have grown, from 0 to 1. */
const NEGLECT = 0.15;

/** Puts the pieces on a hero that fit his level. */
function dress(session: Session, hero: Hero): void {
  const state = session.of(bag);
  const [level, from, step] = FORGED.findLast(([, from]) => from <= hero.level)!;
  const star = 1 + Math.floor((hero.level - from) / step);
  const known = itemEquipTable.all().filter((row) => row.type === ItemType.Equipment && row.level === level);
  hero.worn = {};
  for (const slot of SLOTS) {
    const fitting = known.filter(({ subtype, itemLevel }) => subtype === slot && itemLevel <= star);
    const [best] = fitting.toSorted((a, b) => b.itemLevel - a.itemLevel);
    if (best) hero.worn[slot] = { uid: state.next++, id: best.id };
  }
}
function gather(session: Session, days: number): void {
  const state = session.of(heroes);
  Object.assign(state, { heroes: [], best: {}, arranges: [] });
  const join = (heroId: number, level: number, wanted: number): Hero => {
    const hero: Hero = {
      roleId: state.next++,
      heroId,
      ...grownTo(heroId, level, wanted),
      locked: 0,
    };
    state.heroes.push(hero);
    state.best[heroId] = Math.max(hero.star, state.best[heroId] ?? 0);
    return hero;
  };
  const known = heroTable.all().filter(({ id }) => heroStarTable.where({ heroId: id })[0]);
  const { star } = paceAt(days);
  const teams = session.player.level < SEVERAL_TEAMS ? 1 : TEAMS;
  const joinTeam = (team: number): void => {
    const { heroLevel, star } = paceAt(daysOfTeam(days, NEGLECT, team));
    for (const [place, [career, pos]] of PARTY.entries()) {
      const able = known.filter((row) => row.career === career && row.star <= Math.max(3, star) && !state.best[row.id]);
      const most = Math.max(...able.map((row) => row.star));
      const from = able.filter((row) => row.star === most);
      const row = from[(session.player.id + place) % from.length]!;
      const hero = join(row.id, heroLevel, star >= 12 ? Math.min(15, star - 1 + place) : star);
      dress(session, hero);
      const arrange = (copyType: number): void => {
        state.arranges.push({ roleId: hero.roleId, copyType, team, arrangeId: 1, pos });
      };
      if (!team) arrange(CopyType.MainLine);
      if (teams > 1) arrange(CopyType.CrossArena);
    }
  };
  for (let team = 0; team < teams; team++) joinTeam(team);
  // the other heroes are material for stars
  const rest = star >= 10 ? [3, 4, 4, 4, 5, 5, 6] : star >= 5 ? [3, 4, 4, 5] : star >= 4 ? [3, 3, 4] : [2, 3];
  for (const phyle of RACES)
    for (const each of rest) {
      // material must have the same star in the end
      const least = star >= 10 ? Math.min(each, 5) : each - 1;
      const from = known.filter((row) => row.phyle === phyle && row.star >= least && starFor(row.id, each) === each);
      const row = from[(session.player.id + each) % from.length];
      if (row) join(row.id, 1, each);
    }
}
/** Makes a new player one who has reached that level, with all that usually goes with it. */
export function growTo(session: Session, level: number): void {
  const days = dayOfLevel(level);
  const pace = paceAt(days);
  Object.assign(session.touch(), { level, levelled: session.now, created: session.now - Math.floor(days) * DAY });
  gather(session, days);
  const checkpoint = Math.ceil(pace.checkpoint * BEHIND);
  Object.assign(session.of(handup), { checkpoint, failed: 0, lostOn: undefined, since: session.now - 2 * HOUR });
  growFleet(session);
  // else the main line would lead the player away at every visit
  session.of(mission).missions = settledMissions();
  for (const [from, items] of SUPPLIES.filter(([from]) => from <= level)) {
    const times = Math.ceil(level / from);
    give(
      session,
      readRewards(items).map(({ id, count }) => ({ id, count: count * times })),
      true,
    );
  }
  if (level >= MEMBER) settleInGuild(session, days);
  if (level >= COMPETES) joinArena(session, ARENA_SCORE);
  if (level < END) return;
  setVip(session, 1);
  growBrains(session);
  const { best } = session.of(heroes);
  for (const { heroIdsList, needStar } of heroRelationTable.all().filter((row) => row.needStar <= SPENT_STAR))
    for (const id of heroIdsList) best[id] = Math.max(best[id] ?? 0, starFor(id, needStar));
  const props = itemTable.all().filter(({ type }) => type === ItemType.Prop);
  give(
    session,
    props.map(({ id, overlay }) => ({ id, count: Math.min(overlay || 1, 50) })),
    true,
  );
}

/** A server that is old enough for so many days of play. */
const serverFor = (days: number): number => (days < 1 ? 3 : days < 10 ? 2 : 1);
/**
 * Creates the player of an account at a level, and at a checkpoint where one is told. An account that has a player
 * keeps it.
 */
export function welcome(world: World, account: string, level: number, checkpoint = 0): void {
  create(world, account, serverFor(dayOfLevel(level)), (session) => {
    growTo(session, level);
    const power = heroes.power(session) * BEHIND;
    for (const family of world.families) family.grown?.(session, power);
    if (checkpoint) session.of(handup).checkpoint = checkpoint;
  });
}
/** Creates one who has just begun and has a name: the visit on which somebody chooses one also brings greetings and gifts. */
export function enrol(world: World, account: string, server: number): void {
  const { level } = world.conditions;
  create(world, account, server, (session) => {
    if (level > 1) growTo(session, level);
  });
}
function create(world: World, account: string, server: number, grow: (session: Session) => void): void {
  if (world.players.of(account).length) return;
  world.live(server);
  const name = world.players.named(account) ? `${account}${world.players.everyone.length}` : account;
  world.act(() => {
    const session = world.join(account, server, name, 1, 1, world.now);
    grow(session);
    session.of(player).named = true;
    complete(session, [NAMING], MissionStatus.Committed);
  });
}
