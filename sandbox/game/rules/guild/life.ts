import { guildActivityTable } from '#core/tables/t_guild_activity';
import { guildUpgradeTable } from '#core/tables/t_guild_upgrade';
import { record } from '#net/records';
import {
  CMD_GUILD_ACTIVITY_ADD,
  CMD_GUILD_MEMBER_UPDATE_ACTIVITY,
  CMD_GUILD_UPDATE_ACTIVITY,
  CMD_GUILD_UPDATE_LEVEL,
  CMD_PLAYER_GUILD_SELF_INFO,
  SGuildRecord,
  SGuildUpdateData,
  SPlayerGuildSelfInfo,
} from '#protocol/guild';
import { SInt } from '#protocol/value';
import { LogKind } from '#rules/guild/LogKind';
import type { Family } from '../../family';
import { announce } from '../../people/announce';
import { type Guild, guildOf, tellGuild } from '../../people/guilds';
import { heroesChanged } from '../../people/heroes';
import { identityOf } from '../../people/player';
import type { Session } from '../../Session';
import { dayOf, weekOf } from '../../time/calendar';
import { period } from '../../time/periods';

const LOG = 80;
const LEVEL_UP = 3004;

/** What a guild lives through beside its members and level. */
interface Life {
  /** Who would like to join, and since when. */
  applies: Record<number, number>;
  log: { type: LogKind; content: string; updateTime: number }[];
  day: number;
  /** Of the day: what its sign-ins are worth, and notices. */
  signs: number;
  notices: number;
  noticed: number;
  week: number;
  /** Of the week. */
  activity: number;
}
interface Own {
  /** When the player last left a guild. */
  left: number;
  signed: number;
  tier: number;
  contribution: number;
  points: number;
  level: number;
  /** The highest level whose gift was taken. */
  gift: number;
  halo: number;
  /** Guilds that have refused a neighbour. */
  refused: number[];
}
interface Shared {
  lives: Record<number, Life>;
  isPeopled: boolean;
}

/** The state of the guild's rules; `guild` adds what they do. */
export const life: Family<Own, Shared> = {
  name: 'guild',
  start: () => ({ left: 0, signed: 0, tier: 0, contribution: 0, points: 0, level: 0, gift: 0, halo: 0, refused: [] }),
  share: () => ({ lives: {}, isPeopled: false }),
  guildDetails(session, guild) {
    const own = session.of(life);
    const { applies, signs, notices, noticed, activity } = lifeOf(session, guild);
    return {
      maxMemberNum: roomOf(guild),
      joinListNum: Object.keys(applies).length,
      signDate: own.signed,
      signType: own.tier,
      signActivity: signs,
      recruitCount: notices,
      recruitTime: noticed,
      activity,
      playerActivity: own.points,
      playerActivityLevel: own.level,
    };
  },
};
/** What a player may do once a day, in whichever guild. */
export const today = period({
  name: 'guild.day',
  start: ({ now }) => dayOf(now),
  first: () => ({ contribution: 0, chests: [] as number[] }),
});

export function lifeOf(session: Session, guild: Guild): Life {
  const [day, week] = [dayOf(session.now), weekOf(session.now)];
  const { lives } = session.shared(life);
  const own = (lives[guild.id] ??= { applies: {}, log: [], day, signs: 0, notices: 0, noticed: 0, week, activity: 0 });
  if (own.day !== day) Object.assign(own, { day, signs: 0, notices: 0 });
  if (own.week !== week) Object.assign(own, { week, activity: 0 });
  return own;
}

export const roomOf = ({ level }: Guild): number => guildUpgradeTable.get(level)?.maxMembers ?? 0;
export const nameIn = (session: Session): string =>
  `<PLAYER>${session.player.name},${identityOf(session).sign}</PLAYER>`;

/** A line of the guild's log has room for some twenty signs. */
export function writeLog(session: Session, guild: Guild, type: LogKind, content: string): void {
  const { log } = lifeOf(session, guild);
  log.push({ type, content, updateTime: session.now });
  log.splice(0, log.length - LOG);
}
export const logOf = (session: Session, guild: Guild): SGuildRecord[] =>
  lifeOf(session, guild).log.map((entry) => record(SGuildRecord, entry));

export const selfInfo = (session: Session): SPlayerGuildSelfInfo => {
  const { level, gift, halo } = session.of(life);
  const { chests, contribution } = today(session);
  return record(SPlayerGuildSelfInfo, {
    playerActivityLevel: level,
    rewardMap: gift ? { [gift]: true } : {},
    signRewardMap: Object.fromEntries(chests.map((each) => [each, true])),
    todayGuildContribute: contribution,
    iconRecord: halo,
  });
};
export const tellSelf = (session: Session): void => session.push(CMD_PLAYER_GUILD_SELF_INFO, selfInfo(session));

/** Experience of the guild, with every level that it is worth. */
export function gainGuildExp(session: Session, guild: Guild, amount: number): void {
  const before = guild.level;
  const needed = (): number => guildUpgradeTable.get(guild.level)?.exp ?? Number.POSITIVE_INFINITY;
  guild.exp += amount;
  while (guild.exp >= needed() && guildUpgradeTable.get(guild.level + 1)) {
    guild.exp -= needed();
    guild.level++;
  }
  guild.exp = Math.min(guild.exp, needed());
  tellGuild(session, CMD_GUILD_UPDATE_LEVEL, record(SGuildUpdateData, { data1: guild.level, data2: guild.exp }));
  if (guild.level === before) return;
  writeLog(session, guild, LogKind.Work, `联盟升到了<NUM>${guild.level}</NUM>级`);
  announce(session, LEVEL_UP, guild.name, guild.level);
}

/** Adds to a player's contribution, which they keep when they change guilds. */
export function contribute(session: Session, amount: number): void {
  session.of(life).contribution += amount;
  today(session).contribution += amount;
}

/** Points of a player, with every level that they are worth. */
export function gainPoints(own: Own, points: number): void {
  own.points += points;
  for (;;) {
    const needed = guildActivityTable.get(own.level)?.points;
    if (!needed || own.points < needed) return;
    if (!guildActivityTable.get(own.level + 1)) {
      // the last bar stays full
      own.points = needed;
      return;
    }
    own.points -= needed;
    own.level++;
  }
}
/** Activity counts for the player, whose levels strengthen heroes, and for the guild's week. */
export function addActivity(session: Session, points: number): void {
  const own = session.of(life);
  const before = own.level;
  gainPoints(own, points);
  const guild = guildOf(session);
  if (!guild) return;
  const shared = lifeOf(session, guild);
  shared.activity += points;
  session.push(CMD_GUILD_ACTIVITY_ADD, record(SInt, { value: points }));
  session.push(CMD_GUILD_MEMBER_UPDATE_ACTIVITY, record(SGuildUpdateData, { data1: own.level, data2: own.points }));
  tellGuild(session, CMD_GUILD_UPDATE_ACTIVITY, record(SGuildUpdateData, { data1: shared.activity }));
  if (own.level !== before) heroesChanged(session);
}
