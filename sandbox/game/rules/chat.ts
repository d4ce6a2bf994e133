/*
 * Carries the chat between players and lets the neighbours of the sandbox take part in it. A line
 * goes through say, which stores it with keep and then pushes it to the hearers who are online;
 * private lines for absent players wait in their own state until the next login. Lines are shared
 * by server, with those that cross servers and all private ones under server 0. Neighbours speak
 * by chance on the server's beat, answer when they are named or written to, and fill a silent
 * channel with earlier lines.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { heroTable } from '#core/tables/t_hero';
import type { NeighbourLinePlace } from '#core/tables/t_neighbour_line';
import { provinceTable } from '#core/tables/t_province';
import type { Identity } from '#net/Identity';
import { record } from '#net/records';
import type { SMiniPlayer } from '#protocol/cards';
import {
  CMD_CHAT_INFO_UPDATE,
  CMD_CHAT_PROVINCE,
  CMD_LASTEST_CHAT_RECORDS,
  CMD_RECV_CHAT_MSG,
  SChatInfo,
  SChatProvinceInfo,
  SChatRecord,
  SLastestChatRecords,
} from '#protocol/chat';
import { ChatChannel } from '#rules/chat/ChatUtils';
import { isLine, KEPT, NOWHERE, TYPED } from '#rules/chat/line';
import { type Family, Refusal, tell } from '../family';
import { announce } from '../people/announce';
import { guildOf, membersOf } from '../people/guilds';
import { heroes } from '../people/heroes';
import { isAround, isNeighbour, lineOf, neighboursOf } from '../people/neighbours';
import { miniOf, playerOf } from '../people/people';
import type { Session } from '../Session';
import { DAY, dayOf } from '../time/calendar';
import type { World } from '../World';
import { isBlocked, partedAt } from './friend';

/** A private talk is over when nobody has written for so long: pages show ten of them at most. */
const REST = 30 * DAY;
/** How many beats of the server pass between two lines of neighbours: about three minutes. */
const SILENCE = 18;
/** How long a neighbour takes to answer. */
const THINKS = 2500;
/**
 * Up to this many earlier lines are made up for an empty channel, one from each neighbour.
 */
const OVERHEARD = 8;
/**
 * Milliseconds between two such lines.
 */
const PAUSE = 200_000;
/** Channels in which neighbours speak, the world more often than others. */
const OPEN: readonly number[] = [ChatChannel.World, ChatChannel.World, ChatChannel.Province, ChatChannel.CrossServer];

/**
 * A private line has `to` and a guild's line has `guild`; lines of the other channels have
 * neither, and hearers and talkOf tell them apart by this.
 */
interface Line {
  from: number;
  to?: number;
  guild?: number;
  channel: number;
  content: string;
  extend: string;
  time: number;
}
interface Shared {
  lines: Line[];
  /** What neighbours have said today. */
  day: number;
  /**
   * Goes with `day`: the first line of a neighbour on a new day empties it.
   */
  said: string[];
}
interface State {
  province: number;
  city: number;
  /** Private lines that came while the player was away. */
  missed: Line[];
}

const homeOf = (session: Session): State => session.of(chat);
/**
 * The place sent along is where the speaker lives now, not where he lived when he wrote. A caller
 * with many lines can pass a cardOf of its own that remembers cards.
 */
function recordOf(
  world: World,
  { from, to, channel, content, extend, guild = 0, time }: Line,
  cardOf = miniOf,
): SChatRecord {
  const speaker = world.session(from);
  const { province, city } = homeOf(speaker);
  return record(SChatRecord, {
    channel,
    content,
    extend,
    guildId: guild,
    chatDt: time,
    provinceId: province,
    cityId: city,
    fromPlayer: cardOf(speaker),
    ...(to ? { toPlayer: cardOf(world.session(to)) } : {}),
  });
}
/** The players who get a message, besides its sender. */
function hearers(session: Session, { channel, to, guild }: Line): Session[] {
  const { world, player } = session;
  if (to) return [world.session(to)];
  // The sender has to be in a guild: async_chat refuses others, and `now` picks the guild channel
  // after finding one.
  if (guild) return membersOf(world, guildOf(session)!);
  if (channel === ChatChannel.CrossServer) return world.players.everyone.map(({ id }) => world.session(id));
  const all = world.everyone(player.server);
  return channel === ChatChannel.Province
    ? all.filter((each) => homeOf(each).province === homeOf(session).province)
    : all;
}
/** Each channel, guild and pair of players has its own last lines. */
const talkOf = ({ channel, guild, from, to }: Line): string =>
  to ? [from, to].sort((a, b) => a - b).join('-') : `${channel}/${guild ?? ''}`;
/** Lines between the servers belong to none of them. */
const linesOf = ({ world, player }: Session): Line[] => [
  ...world.shared(chat, player.server).lines,
  ...world.shared(chat, 0).lines,
];
/** Adds a line, and drops the oldest beyond the last ones of its talk. */
function add(lines: Line[], line: Line): void {
  // The limit holds for a talk and not for the whole list. Players 5 and 9 share the talk "5-9"
  // whoever writes, while all provinces of a server share one.
  lines.push(line);
  const same = lines.filter((each) => talkOf(each) === talkOf(line));
  // Lines are added at the end, so the first of the talk is its oldest. One is enough to drop, as
  // one has just come in.
  if (same.length > KEPT) lines.splice(lines.indexOf(same[0]!), 1);
}
function keep({ world, player }: Session, line: Line): void {
  // The two players may live on different servers, so private lines are stored where both can find
  // them.
  const isBetween = line.to || line.channel === ChatChannel.CrossServer;
  const shared = world.shared(chat, isBetween ? 0 : player.server);
  // One line within the last 30 days keeps a private talk whole: a line of 40 days ago stays if
  // the same two wrote last week. Without one, the old talk goes before the new line is added.
  // Channels don't age and are bounded by KEPT alone.
  const alive = new Set(shared.lines.filter(({ time }) => time > line.time - REST).map(talkOf));
  shared.lines = shared.lines.filter((each) => !each.to || alive.has(talkOf(each)));
  add(shared.lines, line);
}
function say(session: Session, line: Line): void {
  const { world } = session;
  keep(session, line);
  const told = recordOf(world, line);
  for (const each of hearers(session, line)) {
    // A private line to oneself isn't pushed back. In channels the sender isn't left out.
    if (isBlocked(each, session) || (line.to && each === session)) continue;
    // Those who are away find channel lines in the shared list when they return; private ones are
    // noted for them, too, unless they are neighbours.
    if (each.isOnline) each.push(CMD_RECV_CHAT_MSG, told);
    else if (line.to && !isNeighbour(each)) add(homeOf(each).missed, line);
  }
}

/** A neighbour's next line. No line comes twice in a day. */
function lineFrom(speaker: Session, place: NeighbourLinePlace, name = ''): string | undefined {
  const shared = speaker.shared(chat);
  const day = dayOf(speaker.now);
  // The first line of a new day clears what was said before, for all neighbours of the server
  // together.
  if (shared.day !== day) Object.assign(shared, { day, said: [] });
  const said = new Set(shared.said);
  const content = lineOf(speaker, place, said, name);
  // Written back after the call, so that whatever lineOf has added to the set counts for the next
  // speaker.
  shared.said = [...said];
  return content;
}
function speak(
  speaker: Session,
  place: NeighbourLinePlace,
  channel: ChatChannel,
  more: Partial<Line> = {},
  name = '',
): void {
  const content = lineFrom(speaker, place, name);
  // Nothing is said when no line is left. `more` is spread last and brings the guild or the
  // receiver.
  if (content) say(speaker, { from: speaker.player.id, channel, content, extend: '', time: speaker.now, ...more });
}
/** Gives a channel some earlier lines, so that the first player doesn't find it empty. */
function overhear(speakers: Session[], channel: ChatChannel): void {
  speakers.slice(0, OVERHEARD).forEach((speaker, i) => {
    const content = lineFrom(speaker, 'world');
    // With eight speakers the first line is 8 * 200 = 1600 seconds old and the last one 200, so
    // they stand in order and none lies in the present.
    const time = speaker.now - (OVERHEARD - i) * PAUSE;
    // Stored with keep and not with say, so nobody is pushed a line that is meant to be old.
    if (content) keep(speaker, { from: speaker.player.id, channel, content, extend: '', time });
  });
}
const isFrom = (province: number, { world }: Session, { channel, from }: Line): boolean =>
  channel === ChatChannel.Province && homeOf(world.session(from)).province === province;
function tellRecords(session: Session, lines: Line[]): void {
  // after many talks there are thousands of lines, by few people
  const cards = new Map<Session, SMiniPlayer>();
  // Makes a card at the first line of a speaker and hands out the same one for his others.
  const cardOf = (who: Session): SMiniPlayer => {
    if (!cards.has(who)) cards.set(who, miniOf(who));
    return cards.get(who)!;
  };
  const records = lines.map((line) => recordOf(session.world, line, cardOf));
  session.push(CMD_LASTEST_CHAT_RECORDS, record(SLastestChatRecords, { records }));
}
/** Shows a player who has just chosen a city what people there have said. */
function settleIn(session: Session): void {
  const { world, player } = session;
  const { province } = homeOf(session);
  // A function, because overhear may add lines between the two times it is asked.
  const talk = (): Line[] => session.shared(chat).lines.filter((line) => isFrom(province, session, line));
  const neighbours = neighboursOf(world, player.server).filter((each) => homeOf(each).province === province);
  if (!talk().length) overhear(neighbours, ChatChannel.Province);
  tellRecords(
    session,
    talk().filter(({ from }) => !isBlocked(session, world.session(from))),
  );
}
function answer(session: Session, line: Line): void {
  const { world, player } = session;
  // A private line is answered by its receiver if he is a neighbour. In a channel, all neighbours
  // whose names occur in the text answer.
  const asked = line.to
    ? [world.session(line.to)].filter(isNeighbour)
    : neighboursOf(world, player.server).filter((each) => line.content.includes(each.player.name));
  for (const each of asked) {
    const to = line.to ? { to: player.id } : {};
    const place = line.to ? 'private' : 'answer';
    // The timer fires after the call has ended, so the answer needs a world.act of its own. Where
    // timers have unref, a pending answer doesn't keep the process running.
    setTimeout(() => world.act(() => speak(each, place, line.channel, to, player.name)), THINKS).unref?.();
  }
}

export const chat: Family<State, Shared> = {
  name: 'chat',
  // players name their city by themselves; every third neighbour lives in the one that the lookup finds
  start: (session) => {
    // The rows used are 0, 7 and 14, and three ids in a row share one: ids 9 to 11 get row 0, 12
    // to 14 get row 7.
    const home = isNeighbour(session) ? provinceTable.all()[(Math.floor(session.player.id / 3) % 3) * 7] : undefined;
    return { province: home?.provinceId ?? NOWHERE, city: home?.cityId ?? 0, missed: [] };
  },
  share: () => ({ lines: [], day: 0, said: [] }),
  data: [
    tell(CMD_CHAT_INFO_UPDATE, () => new SChatInfo()),
    tell(CMD_CHAT_PROVINCE, (session) => {
      const { province, city } = homeOf(session);
      return record(SChatProvinceInfo, { provinceId: province, cityId: city });
    }),
    // asked for after each login: the last lines of every channel, then what came in private meanwhile
    tell(CMD_RECV_CHAT_MSG, (session) => {
      const { world, player } = session;
      const own = guildOf(session)?.id;
      const state = homeOf(session);
      // This has to come before linesOf, so that the new lines are among those the player gets.
      if (!session.shared(chat).lines.length)
        overhear(neighboursOf(world, player.server).filter(isAround), ChatChannel.World);
      const heard = linesOf(session).filter((line) => {
        const { to, from, guild, channel, time } = line;
        // Private lines count from partedAt on, in both directions: this one is for lines
        // received, the next for lines sent.
        if (to === player.id) return time > partedAt(session, from);
        if (to) return from === player.id && time > partedAt(session, to);
        if (channel === ChatChannel.Province && !isFrom(state.province, session, line)) return false;
        return (!guild || guild === own) && !isBlocked(session, world.session(from));
      });
      // Missed lines are in the shared list as well. They are left out here, recognised by their
      // time, because they are pushed one by one below.
      tellRecords(
        session,
        heard.filter((line) => !state.missed.some(({ time }) => time === line.time)),
      );
      for (const line of state.missed) session.push(CMD_RECV_CHAT_MSG, recordOf(world, line));
      // Emptied after the pushes, or they would come again at the next login.
      state.missed = [];
      return null;
    }),
  ],
  now(world, server) {
    const around = neighboursOf(world, server).filter(isAround);
    const speaker = around[Math.floor(Math.random() * around.length)];
    // Goes on about once in 18 beats, as a random number below 18 is rarely at most 1. With no
    // neighbour around there is no speaker.
    if (!speaker || Math.random() * SILENCE > 1) return;
    const [best] = speaker.of(heroes).heroes;
    if (best && Math.random() < 0.15) announce(speaker, 1001, heroTable.get(best.heroId)?.name ?? '');
    const guild = guildOf(speaker)?.id;
    // Three times in ten a speaker with a guild talks there. Otherwise OPEN decides, where the
    // world fills two of four entries.
    if (guild && Math.random() < 0.3) speak(speaker, 'guild', ChatChannel.Guild, { guild });
    else speak(speaker, 'world', OPEN[speaker.roll(OPEN.length)]!);
  },
  calls: {
    'RPC_Chat_Proxy.async_chat': (session, channel, content, extend, to: Identity) => {
      const { player, now } = session;
      if (player.level < ConstConfig.getValue('ChatLimit')) throw new Refusal('ChatLevel');
      if (!isLine(content, extend)) throw new Refusal('TextTooLong', String(TYPED));
      const line: Line = { from: player.id, channel, content, extend, time: now };
      if (channel === ChatChannel.Private) {
        const other = playerOf(session.world, to);
        if (isBlocked(other, session)) throw new Refusal('InBlackList');
        // Setting `to` makes the line private for hearers and keep, which don't look at the
        // channel for that.
        line.to = other.player.id;
      } else if (channel === ChatChannel.Guild) {
        const guild = guildOf(session);
        if (!guild) throw new Refusal('NoGuild');
        line.guild = guild.id;
      } else if (!OPEN.includes(channel)) throw new Refusal('BadParameter');
      // The line is stored and pushed first, so that answers come after it.
      say(session, line);
      answer(session, line);
    },
    'RPC_Chat_Proxy.async_setProvince': (session, provinceId, cityId) => {
      // The city has to belong to the province: the two are looked up together.
      if (!provinceTable.where({ provinceId, cityId })[0]) throw new Refusal(1);
      Object.assign(homeOf(session), { province: provinceId, city: cityId });
      session.push(CMD_CHAT_PROVINCE, record(SChatProvinceInfo, { provinceId, cityId }));
      // Comes after the new home is set, since settleIn reads the province from there.
      settleIn(session);
    },
  },
};
