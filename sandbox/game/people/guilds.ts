/*
 * Keeps each server's guilds in shared state, while a player's own state holds just the number of
 * their guild. Membership is thus written on two sides, the player's number and the guild's
 * `members`, and entering and leaving change both before anyone is told. Founding stores an empty
 * guild and lets its founder enter as president. After a change the player is sent a fresh record
 * of the guild, then the families hear of it through `guildChanged`.
 */
import { type Command, record } from '#net/records';
import { CMD_GUILD_UPDATE, SGuild } from '#protocol/guild';
import { GuildPosition, JoinAgreeType } from '#rules/guild/GuildPosition';
import { type Family, Refusal, tell } from '../family';
import type { Session } from '../Session';
import type { World } from '../World';
import { heroes } from './heroes';

export interface Member {
  position: GuildPosition;
  joined: number;
}
/** What all rules may ask about a guild. The guild's own rules keep the rest. */
export interface Guild {
  id: number;
  name: string;
  purpose: string;
  agreeType: JoinAgreeType;
  joinLevel: number;
  level: number;
  exp: number;
  founded: number;
  /** By player id. */
  members: Record<number, Member>;
  /** A guild of strangers, always full, and how strong they are. */
  crowd?: { combat: number };
}
interface Shared {
  next: number;
  guilds: Record<number, Guild>;
}
interface Own {
  /**
   * 0 stands for no guild: numbers start at 1, so looking it up finds nothing.
   */
  guild: number;
}

export const guilds: Family<Own, Shared> = {
  name: 'guilds',
  start: () => ({ guild: 0 }),
  share: () => ({ next: 1, guilds: {} }),
  data: [tell(CMD_GUILD_UPDATE, guildRecord)],
};

export const allGuilds = (world: World, server: number): Guild[] => Object.values(world.shared(guilds, server).guilds);
export const guildOf = (session: Session): Guild | undefined => session.shared(guilds).guilds[session.of(guilds).guild];
export function needGuild(session: Session): Guild {
  const guild = guildOf(session);
  if (!guild) throw new Refusal('NoGuild');
  return guild;
}
export const membersOf = (world: World, guild: Guild): Session[] =>
  Object.keys(guild.members).map((id) => world.session(Number(id)));
/**
 * Undefined when nobody holds the post; `guildRecord` then sends leader 0 with an empty name.
 */
export const presidentOf = (world: World, guild: Guild): Session | undefined =>
  membersOf(world, guild).find(({ player }) => guild.members[player.id]!.position === GuildPosition.President);

declare module '../family' {
  interface Family<Own, Shared> {
    /** The player has come into a guild, or out of one. */
    guildChanged?(session: Session): void;
    /** What it knows of the guild and of its member, for their page. */
    guildDetails?(session: Session, guild: Guild): Partial<SGuild>;
  }
}
/** The player's guild as the page shows it. Without a guild its number is 0. */
export function guildRecord(session: Session): SGuild {
  const guild = guildOf(session);
  if (!guild) return new SGuild();
  const { world, player } = session;
  const president = presidentOf(world, guild)?.player;
  const members = membersOf(world, guild);
  const own = guild.members[player.id]!;
  // What the families add comes last, so it overrules a field of the same name here, and a later
  // family overrules an earlier one.
  return record(SGuild, {
    guildId: guild.id,
    guildName: guild.name,
    purpose: guild.purpose,
    joinAgreeType: guild.agreeType,
    joinLevel: guild.joinLevel,
    leaderId: president?.id ?? 0,
    leaderName: president?.name ?? '',
    totalCombat: members.reduce((sum, each) => sum + heroes.power(each), 0),
    level: guild.level,
    exp: guild.exp,
    curMemberNum: members.length,
    curViceLeaderNum: Object.values(guild.members).filter(({ position }) => position === GuildPosition.Senator).length,
    createDt: guild.founded,
    guildDt: own.joined,
    position: own.position,
    ...Object.assign({}, ...world.families.map((family) => family.guildDetails?.(session, guild))),
  });
}

export function found(session: Session, name: string, settings: Partial<Guild> = {}): Guild {
  const state = session.shared(guilds);
  if (Object.values(state.guilds).some((guild) => guild.name === name)) throw new Refusal('GuildNameExists', name);
  // `settings` may replace the defaults, but `members` comes after them and stays empty until the
  // founder enters.
  const guild: Guild = {
    id: state.next++,
    name,
    purpose: '',
    agreeType: JoinAgreeType.Nobody,
    joinLevel: 1,
    level: 1,
    exp: 0,
    founded: session.now,
    ...settings,
    members: {},
  };
  // Must be stored before the founder enters: `guildRecord` looks the guild up here and would
  // otherwise send an empty record.
  state.guilds[guild.id] = guild;
  enterGuild(session, guild, GuildPosition.President);
  return guild;
}
export function enterGuild(session: Session, guild: Guild, position = GuildPosition.Member): void {
  if (guildOf(session)) throw new Refusal('InGuild');
  // `guildRecord` below needs both sides: without this number it would send an empty record,
  // without the member's entry reading `joined` would throw.
  session.of(guilds).guild = guild.id;
  guild.members[session.player.id] = { position, joined: session.now };
  // it says how strong all members are
  if (session.isOnline) session.push(CMD_GUILD_UPDATE, guildRecord(session));
  for (const family of session.world.families) family.guildChanged?.(session);
}
/** A guild without members is gone. */
export function leaveGuild(session: Session): void {
  const guild = needGuild(session);
  delete guild.members[session.player.id];
  // From here on `guildOf` finds nothing, so the record pushed below is the empty one with number
  // 0; the steps between rely on the guild fetched above.
  session.of(guilds).guild = 0;
  if (!Object.keys(guild.members).length) delete session.shared(guilds).guilds[guild.id];
  session.push(CMD_GUILD_UPDATE, guildRecord(session));
  for (const family of session.world.families) family.guildChanged?.(session);
}
/**
 * Reaches every member, the sender included; without a guild nothing is sent.
 */
export function tellGuild<R>(session: Session, command: Command<R>, news: R): void {
  const guild = guildOf(session);
  if (guild) for (const member of membersOf(session.world, guild)) member.push(command, news);
}
