/*
 * Runs a message board for each player, held in the state of the board's owner together with who
 * may write there. Messages of players pass the checks in the leave call, those of neighbours come
 * from a daily visit, a first filling or a reply, and all of them are stored by `write`. Reading a
 * neighbour's untouched board also fills it, so even a read can change state.
 */
import { Filter } from '#core/values/Filter';
import { record } from '#net/records';
import { CMD_MESSAGE_DATA_PACK, SPlayerMessageData, SSingleMessageData } from '#protocol/game';
import { SIntIntPair } from '#protocol/value';
import { DressType } from '#rules/player/DressType';
import { LONGEST } from '#rules/player/messages';
import { type Family, Refusal, tell } from '../../family';
import { isNeighbour, KNOWN_LEVEL, lineOf, neighboursOf } from '../../people/neighbours';
import { lookOf, playerOf } from '../../people/people';
import { isStranger } from '../../people/strangers';
import type { Session } from '../../Session';
import { DAY, HOUR } from '../../time/calendar';
import { areFriends, isBlocked } from '../friend';

type Message = Pick<
  SSingleMessageData,
  'num' | 'time' | 'messageFrom' | 'messageTo' | 'content' | 'level' | 'sex' | 'head'
>;
interface State {
  messages: Message[];
  /**
   * The number given last. It is raised before use, so numbers start at 1 and 0 can mean "answers
   * nothing". It never falls, and a 0 also marks a board nobody has written on yet.
   */
  next: number;
  /** Who may write: everybody, friends, nobody. */
  permission: number;
  /** When the player last left a message somewhere. */
  wrote: number;
}
const [FRIENDS, NOBODY] = [1, 2];
const KEPT = 60;
const PAUSE = 20_000;
const FIRST_GUESTS = 3;

/**
 * The time is kept in milliseconds but sent in whole seconds.
 */
const packOf = (session: Session): SIntIntPair => {
  const { wrote, permission } = session.of(playermsg);
  return record(SIntIntPair, { first: Math.floor(wrote / 1000), second: permission });
};
/**
 * Stores without asking for permission, which is up to the caller. Name, level, sex and head are
 * those of the moment of writing, so an old message keeps them when its author changes.
 */
function write(author: Session, board: Session, content: string, messageTo = '', time = author.now): void {
  const state = board.of(playermsg);
  const { name, level, sex } = author.player;
  const head = lookOf(author).worn[DressType.Avatar] ?? 0;
  state.messages.push({ num: ++state.next, time, messageFrom: name, messageTo, content, level, sex, head });
  // This puts a new array in place, so a reference to `messages` taken earlier does not see later
  // messages. The oldest go first once there are more than 60.
  state.messages = state.messages.slice(-KEPT);
}
const linesOn = (board: Session): Set<string> => new Set(board.of(playermsg).messages.map(({ content }) => content));
function visit(guest: Session, board: Session, time = guest.now): void {
  const line = lineOf(guest, 'board', linesOn(board), board.player.name);
  if (line) write(guest, board, line, '', time);
}
/** Gives a neighbour's board some messages before a player sees it for the first time. */
function fillBoard(board: Session): void {
  const { id, server } = board.player;
  const others = neighboursOf(board.world, server).filter((each) => each !== board);
  for (let i = FIRST_GUESTS; i > 0; i--) {
    // The oldest comes first, so numbers and times rise together. For id 7 the shift is 35 % 20 =
    // 15 hours, which gives 57, 33 and 9 hours ago. The shift stays under a day, so no time lies
    // in the future.
    const time = board.now - i * DAY + ((id * 5) % 20) * HOUR;
    // Guests follow from the id rather than from a roll. Times before the server opened are
    // skipped; if that leaves no message, `next` stays 0 and the next look tries again.
    if (time > board.world.server(server).opened) visit(others[(id * 7 + i * 11) % others.length]!, board, time);
  }
}
function checkMayWrite(session: Session, board: Session): void {
  // Owners may write on their own board even when it is closed to everybody else.
  if (session === board) return;
  const { permission } = board.of(playermsg);
  if (isBlocked(board, session)) throw new Refusal('InBlackList');
  if (permission === NOBODY || (permission === FRIENDS && !areFriends(session, board)))
    throw new Refusal('BoardClosed');
}

/** Boards on which players leave each other a word. */
export const playermsg: Family<State> = {
  name: 'playermsg',
  start: () => ({ messages: [], next: 0, permission: 0, wrote: 0 }),
  data: [tell(CMD_MESSAGE_DATA_PACK, packOf)],
  /** Each day a neighbour leaves a message. */
  day(session) {
    const { player, world } = session;
    // Any permission but 0 keeps the daily guest away, so a board for friends only gets none
    // either.
    if (isNeighbour(session) || player.level < KNOWN_LEVEL || session.of(playermsg).permission) return;
    const neighbours = neighboursOf(world, player.server);
    // Without neighbours the roll still gets a bound of 1, and the missing guest is caught on the
    // next line.
    const guest = neighbours[session.roll(neighbours.length || 1)];
    if (guest && !isBlocked(session, guest)) visit(guest, session);
  },
  calls: {
    'RPC_Game_Proxy.async_setMessagePermission': (session, permission) => {
      if (permission < 0 || permission > NOBODY) throw new Refusal('BadParameter');
      session.of(playermsg).permission = permission;
      session.push(CMD_MESSAGE_DATA_PACK, packOf(session));
    },
    'RPC_Game_Proxy.async_getMessageInfo': (session, who) => {
      if (isStranger(who)) return [new SPlayerMessageData()];
      const board = playerOf(session.world, who);
      // Must run before the messages are read, or the first visitor would see an empty board.
      if (isNeighbour(board) && !board.of(playermsg).next) fillBoard(board);
      const messages = board.of(playermsg).messages.map((each) => [each.num, record(SSingleMessageData, each)]);
      return [record(SPlayerMessageData, { messages: Object.fromEntries(messages) })];
    },
    'RPC_Game_Proxy.async_leaveMessages': (session, who, num, text) => {
      if (isStranger(who)) throw new Refusal('BoardClosed');
      const board = playerOf(session.world, who);
      const own = session.of(playermsg);
      checkMayWrite(session, board);
      // Having written at 100000, a player at 105500 still has 14500 ms to wait, told as 15
      // seconds because it rounds up.
      const wait = own.wrote + PAUSE - session.now;
      if (wait > 0) throw new Refusal('TooFast', String(Math.ceil(wait / 1000)));
      const answered = board.of(playermsg).messages.find((each) => each.num === num);
      const content = Filter.ins.filter(text.trim().slice(0, LONGEST), '*', false);
      // A `num` of 0 is a plain message; any other number must still be on the board, as it may
      // have been deleted or pushed out.
      if (!content || (num && !answered)) throw new Refusal('BadParameter');
      // Must come before the player's own message: that one raises `next`, and the board would
      // then never get its first guests.
      if (isNeighbour(board) && !board.of(playermsg).next) fillBoard(board);
      write(session, board, content, answered?.messageFrom);
      // Set only after all checks have passed, so a refused message does not start a new pause.
      own.wrote = session.now;
      session.push(CMD_MESSAGE_DATA_PACK, packOf(session));
      if (!isNeighbour(board) || board === session) return;
      const { name } = session.player;
      // If no line is found with those on the board taken into account, a second try ignores them,
      // so a repeated answer is preferred to silence.
      const line = lineOf(board, 'reply', linesOn(board), name) ?? lineOf(board, 'reply', new Set(), name);
      // a moment later, so that it stands above what it answers
      if (line) write(board, board, line, name, session.now + 1000);
    },
    'RPC_Game_Proxy.async_deleteMessages': (session, num) => {
      const state = session.of(playermsg);
      if (!state.messages.some((each) => each.num === num)) throw new Refusal('BadParameter');
      state.messages = state.messages.filter((each) => each.num !== num);
    },
  },
};
