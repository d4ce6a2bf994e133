import { type NeighbourLinePlace, neighbourLineTable } from '#core/tables/t_neighbour_line';
import { GuildPosition, JoinAgreeType } from '#rules/guild/GuildPosition';
import { allGuilds, enterGuild, found, type Guild, guildOf, guilds, presidentOf } from '../../people/guilds';
import { heroes } from '../../people/heroes';
import { isNeighbour, neighboursOf } from '../../people/neighbours';
import type { Session } from '../../Session';
import { DAY, dayNumber, dayOf, HOUR } from '../../time/calendar';
import type { World } from '../../World';
import { addActivity, gainGuildExp, gainPoints, life, lifeOf, roomOf } from './life';
import { isFull, join, seekMembers } from './members';
import { sign } from './work';

interface Plan {
  members: number;
  agreeType: JoinAgreeType;
  joinLevel: number;
  /** Whether the president never came back. */
  isLost?: boolean;
}
/**
 * Three guilds: one lets everybody in, one decides by application, one has lost its president. The other neighbours
 * wait for a guild that a player founds.
 */
const PLANS: Plan[] = [
  { members: 12, agreeType: JoinAgreeType.Nobody, joinLevel: 10 },
  { members: 10, agreeType: JoinAgreeType.Senators, joinLevel: 15 },
  { members: 8, agreeType: JoinAgreeType.Nobody, joinLevel: 10, isLost: true },
];
/** What a member's sign-in brings a day, on average. */
const DAILY_EXP = 90;
const DAILY_POINTS = 40;
const DAILY_CONTRIBUTION = 250;
const STAYED = 5 * HOUR;

const linesOf = (place: NeighbourLinePlace): string[] => neighbourLineTable.where({ place }).map(({ text }) => text);

/** Founds the guilds of neighbours. They are as old as the server, and there before a player looks for one. */
export function peopleGuilds(session: Session): void {
  const { world, player, now } = session;
  const shared = session.shared(life);
  const all = neighboursOf(world, player.server);
  if (shared.isPeopled || !all.length) return;
  shared.isPeopled = true;
  const { opened } = world.server(player.server);
  const names = linesOf('guildName');
  const notices = linesOf('guildNotice');
  const at = (list: string[], n: number): string => list[(player.server * 7 + n) % list.length] ?? '';
  const days = (now - opened) / DAY;
  let next = 0;
  for (const [i, { members, isLost, ...terms }] of PLANS.entries()) {
    const [founder, ...others] = all.slice(next, (next += members)) as [Session, ...Session[]];
    const guild = found(founder, at(names, i), { ...terms, purpose: at(notices, i), founded: opened });
    for (const [place, other] of others.entries())
      enterGuild(other, guild, place ? GuildPosition.Member : GuildPosition.Senator);
    for (const member of Object.values(guild.members)) member.joined = opened;
    if (isLost) founder.touch().gone = Math.min(opened + STAYED, now);
    gainGuildExp(founder, guild, Math.floor(days * members * DAILY_EXP));
    for (const each of [founder, ...others]) remember(each, days * (0.5 + (each.player.id % 5) / 10));
    lifeOf(founder, guild).log = [];
    catchUp(founder, guild);
    for (const family of world.families) family.guildBegan?.(founder, guild);
  }
  beFull(all.at(-1)!, at(names, PLANS.length), at(notices, PLANS.length), opened);
}
/** Gives a member the contribution and points of so many days. */
function remember(session: Session, days: number): void {
  const own = session.of(life);
  gainPoints(own, Math.floor(days * DAILY_POINTS));
  own.contribution = Math.floor(days * DAILY_CONTRIBUTION);
}
/** Does today what members would have done in the hours that have passed. */
function catchUp(session: Session, guild: Guild): void {
  const { world, player, now } = session;
  const { log } = lifeOf(session, guild);
  for (let time = Math.max(dayOf(now), guild.founded); time < now; time += HOUR) {
    const known = log.length;
    liveAnHour(world, player.server, time, guild);
    for (const entry of log.slice(known)) entry.updateTime = time + ((entry.content.length * 97_000) % HOUR);
  }
}
/** A full guild of generated people, better than all others. */
function beFull(session: Session, name: string, purpose: string, founded: number): void {
  const shared = session.shared(guilds);
  const best = Math.max(...allGuilds(session.world, session.player.server).map(({ level }) => level));
  const guild: Guild = {
    id: shared.next++,
    name,
    purpose,
    founded,
    exp: 0,
    members: {},
    agreeType: JoinAgreeType.President,
    joinLevel: 20,
    level: best + 1,
  };
  guild.crowd = { combat: Math.round(heroes.power(session) * 1.3) * roomOf(guild) };
  shared.guilds[guild.id] = guild;
}

/** Puts a player who begins at a higher level into a guild, with the contribution of those days. */
export function settleInGuild(session: Session, days: number): void {
  peopleGuilds(session);
  const { world, player } = session;
  const open = allGuilds(world, player.server).find(
    (guild) => guild.agreeType === JoinAgreeType.Nobody && !isFull(guild),
  );
  if (!open || guildOf(session)) return;
  join(session, open);
  remember(session, days);
  session.of(life).gift = Math.max(0, session.of(life).level - 1);
}

declare module '../../family' {
  interface Family<Own, Shared> {
    /** What a guild of neighbours has already when the first player comes. */
    guildBegan?(founder: Session, guild: Guild): void;
    /** What a neighbour does in the guild once a day. */
    guildChore?(session: Session, guild: Guild): void;
  }
}
export function signAndWork(session: Session, guild: Guild): void {
  const day = dayNumber(session.now);
  const { id } = session.player;
  if (session.of(life).signed < dayOf(session.now)) sign(session, guild, (id + day) % 4 ? 1 : 2);
  addActivity(session, 35 + Math.floor((id * 11 + day) % 46));
}
/** Each neighbour does the day's work in an hour of his own. */
export function liveAnHour(world: World, server: number, time: number, only?: Guild): void {
  const hour = Math.floor(time / HOUR);
  for (const each of neighboursOf(world, server)) {
    const guild = guildOf(each);
    if (guild && (!only || guild === only) && !each.player.gone && (each.player.id * 5 + hour) % 24 === 0)
      for (const family of world.families) family.guildChore?.(each, guild);
  }
}
/** Neighbours without a guild apply to those that players lead. */
export function joinAnHour(world: World, server: number): void {
  for (const guild of allGuilds(world, server)) {
    const president = presidentOf(world, guild);
    if (president && !isNeighbour(president)) seekMembers(president, guild, 1);
  }
}
