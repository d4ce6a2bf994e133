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
  /** Sign of who waits for an answer, and since when. */
  invitation?: { from: string; time: number };
  /** A duel that was agreed on and not fought yet, and when. */
  meeting?: { room: string; side: number; other: string; time: number };
}
interface Room {
  film: Film;
  videoId: number;
  /** How many are still expected. */
  awaits: number;
}
const COPY = 1801;
const copyRow = () => copyTable.get(COPY)!;
/** The duels are between players of any two servers. */
const EVERYWHERE = 0;

settle(CopyType.Duel, CMD_COMPLETE_COMPARENOTES, (_session, { videoId, actions }) =>
  record(SCompleteCompareNotes, { videoId, time: Math.round((actions.at(-1)?.clock ?? 0) / 1000) }),
);

/** The player behind an identity; nobody for neighbours and strangers, who are always ready. */
const playedOf = (world: World, { id }: Identity): Session | undefined => {
  const player = world.players.get(id);
  return player && world.session(id);
};
const invitationOf = (session: Session): SPlayerCompareNotesVerifyRequest | null => {
  const { invitation } = session.of(duel);
  if (!invitation || session.now - invitation.time >= INVITATION) return null;
  const requester = playedOf(session.world, Identity.parse(invitation.from));
  if (!requester) return null;
  const values = { requesterPlayerInfo: miniOf(requester), startTime: invitation.time };
  return record(SPlayerCompareNotesVerifyRequest, values);
};
const meetingOf = (session: Session): SPlayerCompareNotesVerifyRespond | null => {
  const { meeting } = session.of(duel);
  // whoever has closed the page before it began isn't called to it the next day
  if (!meeting || session.now - meeting.time >= INVITATION) return null;
  const other = playedOf(session.world, Identity.parse(meeting.other));
  if (!other) return null;
  const { room, side } = meeting;
  const values = { is_accept: true, oppositePlayer: miniOf(other), room, challengerType: side };
  return record(SPlayerCompareNotesVerifyRespond, values);
};
/** The same fight from the other side. */
const turned = (battle: Battle): Battle => ({
  ...battle,
  won: !battle.won,
  statistics: { 1: battle.statistics[2]!, 2: battle.statistics[1]! },
});

function meet(requester: Session, responder: Session): void {
  const { world, now } = requester;
  const battle = fightPerson(requester, CopyType.Duel, personOf(responder), {
    seconds: copyRow().timeLimit,
    byLife: true,
  });
  const room = `${identityOf(requester).sign}_${now}`;
  world.shared(duel, EVERYWHERE).rooms[room] = { film: battle.film, videoId: keepVideo(world, battle), awaits: 2 };
  for (const [side, each, other] of [[1, requester, responder] as const, [2, responder, requester] as const]) {
    each.of(duel).meeting = { room, side, other: identityOf(other).sign, time: now };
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
      if (!other) return [true];
      const { isAsked } = other.of(duel);
      if (isAsked && !other.isOnline) throw new Refusal('PlayerOffline');
      const invitation = { from: identityOf(session).sign, time: session.now };
      if (isAsked) other.of(duel).invitation = invitation;
      const values = { requesterPlayerInfo: miniOf(session), startTime: session.now };
      other.push(CMD_PLAYER_COMPARENOTES_VERIFY_REQUEST, record(SPlayerCompareNotesVerifyRequest, values));
      return [!isAsked];
    },
    'RPC_CompareNotes_Proxy.async_singleEnterFighting': (session, who) => {
      const other = isStranger(who) ? undefined : playedOf(session.world, who);
      if (other?.of(duel).isAsked) throw new Refusal('RefusedDuel');
      enter(session, COPY, { foe: foeOf(find(session.world, who), CopyType.Duel), byLife: true, isFree: true });
    },
    'RPC_CompareNotes_Proxy.async_respondCompareNotes': (session, who) => {
      const state = session.of(duel);
      const isOpen = invitationOf(session) && state.invitation!.from === who.sign;
      const requester = playedOf(session.world, who);
      state.invitation = undefined;
      if (!isOpen || !requester) throw new Refusal('RefusedDuel');
      if (!requester.isOnline) throw new Refusal('PlayerOffline');
      meet(requester, session);
    },
    'RPC_CompareNotes_Proxy.async_doubleEnterFighting': (session, name) => {
      const state = session.of(duel);
      const { rooms } = session.world.shared(duel, EVERYWHERE);
      const room = rooms[name];
      if (!room || state.meeting?.room !== name) throw new Refusal('FightInvalid');
      const battle = play(room.film);
      showBattle(session, COPY, state.meeting.side === 1 ? battle : turned(battle), undefined, room.videoId);
      state.meeting = undefined;
      if (!--room.awaits) delete rooms[name];
    },
  },
};
