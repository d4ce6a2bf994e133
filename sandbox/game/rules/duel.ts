/*
 * Runs fights between two players that cost neither anything, either at once or after the other
 * has agreed. A request is kept as a time in the asked player's state and pushed to him; his
 * answer is checked against that time, and `meet` then works out the fight a single time, from the
 * requester's side. The film goes into a room shared by all servers, from which each of the two
 * enters later to watch it, the responder with the result turned round. Invitations and rooms both
 * count for less than `INVITATION` after their start.
 */
import { copyTable } from '#core/tables/t_copy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { CMD_COMPLETE_COMPARENOTES, SCompleteCompareNotes } from '#protocol/copyresult';
import {
  CMD_PLAYER_COMPARENOTES_VERIFY_REQUEST,
  CMD_PLAYER_COMPARENOTES_VERIFY_RESPOND,
  SPlayerCompareNotesVerifyRequest,
  SPlayerCompareNotesVerifyRespond,
} from '#protocol/duel';
import { CopyType } from '#rules/copies/CopyType';
import { INVITATION } from '#rules/copies/duel';
import { type Family, Refusal, tell } from '../family';
import { type Battle, type Film, fightPerson, foeOf, play } from '../fights/battle';
import { enter, settle, showBattle } from '../fights/copies';
import { keepVideo } from '../fights/videos';
import { find, miniOf, personOf } from '../people/people';
import { identityOf } from '../people/player';
import { isStranger } from '../people/strangers';
import type { Session } from '../Session';
import type { World } from '../World';

interface State {
  /** Whether duels wait for the player's answer. */
  isAsked: boolean;
  /** Signs of those who wait for an answer, and since when; the latest last. */
  invitations?: Record<string, number>;
}
/** A duel that was agreed on. */
interface Room {
  film: Film;
  videoId: number;
  time: number;
  /** Signs of who has asked and who has agreed. */
  sides: string[];
  /** Those who haven't seen it yet. */
  awaits: string[];
}
const COPY = 1801;
const copyRow = () => copyTable.get(COPY)!;
/** The duels are between players of any two servers. */
const EVERYWHERE = 0;
/**
 * A missing time counts as 0, so a sign without an invitation fails this test just as an expired
 * one does. At an age of exactly `INVITATION` it is already over.
 */
const isRecent = ({ now }: Session, time = 0): boolean => now - time < INVITATION;
const isAwaited = (session: Session, { awaits, time }: Room): boolean =>
  isRecent(session, time) && awaits.includes(identityOf(session).sign);
/**
 * Gives 1 for the requester and 2 for the responder, because `meet` stores the signs in that
 * order, and 0 for a sign that is in neither place.
 */
const sideOf = ({ sides }: Room, sign: string): number => sides.indexOf(sign) + 1;

// The length of the fight is the clock of its last action, rounded to whole thousands: 12600 gives
// 13. A fight without actions gives 0.
settle(CopyType.Duel, CMD_COMPLETE_COMPARENOTES, (_session, { videoId, actions }) =>
  record(SCompleteCompareNotes, { videoId, time: Math.round((actions.at(-1)?.clock ?? 0) / 1000) }),
);

/** The player behind an identity; nobody for neighbours and strangers, who are always ready. */
const playedOf = (world: World, { id }: Identity): Session | undefined => {
  // The id is looked up among the players first, so a session is asked for only when there is a
  // player behind it.
  const player = world.players.get(id);
  return player && world.session(id);
};
/**
 * The record is created in the state on first use, so callers can set and delete entries directly
 * on what they get.
 */
const invitationsOf = (session: Session): Record<string, number> => (session.of(duel).invitations ??= {});
const invitationOf = (session: Session): SPlayerCompareNotesVerifyRequest | null => {
  // Looks at the last entry alone. With no invitations the empty array leaves `sign` undefined,
  // and null is the answer.
  const [sign, startTime] = Object.entries(invitationsOf(session)).at(-1) ?? [];
  const requester = sign && isRecent(session, startTime) && playedOf(session.world, Identity.parse(sign));
  if (!requester) return null;
  return record(SPlayerCompareNotesVerifyRequest, { requesterPlayerInfo: miniOf(requester), startTime });
};
const roomsOf = ({ world }: Session): Record<string, Room> => world.shared(duel, EVERYWHERE).rooms;
/** Whoever has closed the page before a duel began is called to it if he comes back soon. */
const meetingOf = (session: Session): SPlayerCompareNotesVerifyRespond | null => {
  const { sign } = identityOf(session);
  // The newest room that still awaits this player wins. The name found here is what the client
  // sends back to enter the fight.
  const [name, room] = Object.entries(roomsOf(session)).findLast(([, each]) => isAwaited(session, each)) ?? [];
  const other = room && playedOf(session.world, Identity.parse(room.sides.find((each) => each !== sign)!));
  if (!other) return null;
  const values = { is_accept: true, oppositePlayer: miniOf(other), room: name, challengerType: sideOf(room, sign) };
  return record(SPlayerCompareNotesVerifyRespond, values);
};
/** The same fight from the other side. */
const turned = (battle: Battle): Battle => ({
  ...battle,
  won: !battle.won,
  statistics: { 1: battle.statistics[2]!, 2: battle.statistics[1]! },
});

/**
 * Side 1 of the stored battle is the requester, whoever watches it later. Everything must be in
 * the room before the loop at the end, since `meetingOf` reads the message for each player from
 * there.
 */
function meet(requester: Session, responder: Session): void {
  const { world, now } = requester;
  const battle = fightPerson(requester, CopyType.Duel, personOf(responder), {
    seconds: copyRow().timeLimit,
    byLife: true,
  });
  const rooms = roomsOf(requester);
  // Rooms that nobody came to watch leave here, whoever they belong to; otherwise a room goes only
  // when both sides have seen it. `Object.entries` has made a copy of the list, so deleting inside
  // the loop skips nothing.
  for (const [name, { time }] of Object.entries(rooms)) if (!isRecent(requester, time)) delete rooms[name];
  const sides = [requester, responder].map((each) => identityOf(each).sign);
  rooms[`${sides[0]}_${now}`] = {
    film: battle.film,
    videoId: keepVideo(world, battle),
    time: now,
    sides,
    awaits: sides,
  };
  for (const each of [requester, responder]) {
    // Clears invitations in both directions, so the same pair can't turn one agreement into two
    // fights. Deleting a player's own sign does nothing.
    for (const sign of sides) delete invitationsOf(each)[sign];
    each.push(CMD_PLAYER_COMPARENOTES_VERIFY_RESPOND, meetingOf(each));
  }
}

/** Fights between players that change nothing: at once, or when the other one has agreed. */
export const duel: Family<State, { rooms: Record<string, Room> }> = {
  name: 'duel',
  start: () => ({ isAsked: false }),
  share: () => ({ rooms: {} }),
  data: [
    tell(CMD_PLAYER_COMPARENOTES_VERIFY_REQUEST, invitationOf),
    tell(CMD_PLAYER_COMPARENOTES_VERIFY_RESPOND, meetingOf),
  ],
  calls: {
    'RPC_CompareNotes_Proxy.async_getVerifyValue': (session) => [session.of(duel).isAsked],
    'RPC_CompareNotes_Proxy.async_setVerifyValue': (session, _who, isAsked) => {
      session.of(duel).isAsked = isAsked;
    },
    'RPC_CompareNotes_Proxy.async_requestCompareNotes': (session, who) => {
      if (session.player.level < copyRow().openLevel) throw new Refusal('LevelTooLow');
      if (who.id === session.player.id) throw new Refusal('CannotSelf');
      const other = isStranger(who) ? undefined : playedOf(session.world, who);
      // True tells the caller that the fight needs no answer; the last line of this method gives
      // the same for a player who doesn't want to be asked.
      if (!other) return [true];
      const { isAsked } = other.of(duel);
      // Being offline matters only when an answer is needed. Whoever isn't asked can be fought at
      // any time.
      if (isAsked && !other.isOnline) throw new Refusal('PlayerOffline');
      const { sign } = identityOf(session);
      // Deleting before setting moves a repeated request to the end, where `invitationOf` looks
      // for the latest. Setting alone would keep the old place.
      delete invitationsOf(other)[sign];
      if (isAsked) invitationsOf(other)[sign] = session.now;
      const values = { requesterPlayerInfo: miniOf(session), startTime: session.now };
      other.push(CMD_PLAYER_COMPARENOTES_VERIFY_REQUEST, record(SPlayerCompareNotesVerifyRequest, values));
      return [!isAsked];
    },
    'RPC_CompareNotes_Proxy.async_singleEnterFighting': (session, who) => {
      const other = isStranger(who) ? undefined : playedOf(session.world, who);
      // Tested again here because the other player may have switched the question on since the
      // request was answered.
      if (other?.of(duel).isAsked) throw new Refusal('RefusedDuel');
      enter(session, COPY, { foe: foeOf(find(session.world, who), CopyType.Duel), byLife: true, isFree: true });
    },
    'RPC_CompareNotes_Proxy.async_respondCompareNotes': (session, who) => {
      const requester = playedOf(session.world, who);
      if (!requester || !isRecent(session, invitationsOf(session)[who.sign])) {
        // the two may have accepted each other at the same moment
        if (meetingOf(session)?.oppositePlayer.entityId.sign === who.sign) return;
        throw new Refusal('RefusedDuel');
      }
      if (!requester.isOnline) throw new Refusal('PlayerOffline');
      meet(requester, session);
    },
    'RPC_CompareNotes_Proxy.async_doubleEnterFighting': (session, name) => {
      const { sign } = identityOf(session);
      const rooms = roomsOf(session);
      const room = rooms[name];
      // Watching takes the sign out of `awaits`, so a second entry into the same room is refused,
      // as is one that comes too late.
      if (!room || !isAwaited(session, room)) throw new Refusal('FightInvalid');
      const battle = play(room.film);
      // The battle is played again from the film for each viewer, and only the responder gets it
      // turned.
      showBattle(session, COPY, sideOf(room, sign) === 1 ? battle : turned(battle), undefined, room.videoId);
      // A new array is needed: `awaits` starts as the very same array as `sides`, and removing a
      // sign in place would make `sideOf` wrong for the other player.
      room.awaits = room.awaits.filter((each) => each !== sign);
      if (!room.awaits.length) delete rooms[name];
    },
  },
};
