/*
 * Keeps the relations between players: friends, open requests, blocked people, fans and the
 * presents that wait. The calls at the end look up the other player and hand over to small
 * functions that check first, then change the state, then push the news to whoever is concerned.
 * Friendship stands in the lists of both sides, while a request is kept with the one asked, a
 * block with the one who blocks and a fan with the one followed. Generated people have no state,
 * so what concerns them is stored with the player. Neighbours answer and give by themselves
 * through the same functions.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { type ServerConstName, serverConstTable } from '#core/tables/t_server_const';
import type { Identity } from '#net/Identity';
import { record } from '#net/records';
import {
  CMD_FRIEND_DECLINE,
  CMD_FRIEND_INTIMACY_GIFTS,
  CMD_FRIEND_LIST,
  CMD_FRIEND_ONLINE,
  CMD_FRIEND_REMOVED,
  CMD_FRIEND_REQUEST_UPDATE,
  CMD_FRIEND_UPDATE,
  SFriend,
  SFriendDecline,
  SFriendIntimacyGifts,
  SFriendList,
  SFriendOnline,
  SFriendRemove,
  SIntimacyGift,
  SSearchPlayers,
} from '#protocol/friend';
import { Deed } from '#rules/missions/Deed';
import { MOST_BLOCKED } from '#rules/player/blackList';
import { FriendOper } from '#rules/player/FriendOper';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal, tell } from '../family';
import { give } from '../goods/bag';
import { facts } from '../people/facts';
import { awaySince, isAround, isNeighbour, KNOWN_LEVEL, neighboursOf, wantsFriends } from '../people/neighbours';
import { cardOf, miniOf, playerOf, searchPlayers } from '../people/people';
import { identityOf } from '../people/player';
import { isStranger, stranger } from '../people/strangers';
import type { Session } from '../Session';
import { dayNumber, dayOf } from '../time/calendar';
import { period } from '../time/periods';

const SUGGESTIONS = 8;
/** Suggestions are drawn from so many people of about the same level. */
const NEAR = 12;

/**
 * Sent to the client as friendType. Counting starts at 1, so Applies is 2, Friend 3 and Black 4.
 */
enum Relation {
  None = 1,
  Applies,
  Friend,
  Black,
}
/**
 * Players are held by number. The optional fields are missing until first used, so readers need a
 * default.
 */
interface State {
  friends: number[];
  /**
   * Those who have asked this player, not those he has asked.
   */
  applies: number[];
  black: number[];
  /** Presents that wait, the oldest first. */
  gifts: { from: number; time: number }[];
  /**
   * Those who follow this player; whom he follows himself stands in their lists.
   */
  fans: number[];
  /** Signs of generated people whom the player follows: they have no records of their own. */
  follows?: string[];
  /** Generated people whom the player has blocked, by server and number. */
  shunned?: [server: number, id: number][];
  /** When a friendship ended: earlier messages aren't shown any more. */
  parted?: Record<number, number>;
}

/**
 * A missing entry counts as 0. For PresentsDaily that would mean that no present can be sent or
 * taken.
 */
const numberOf = (name: ServerConstName): number => serverConstTable.get(name)?.value ?? 0;
const today = period({
  name: 'friend.gifts',
  start: ({ now }) => dayOf(now),
  // sent holds the time of each present under the receiver's number, so it serves as the
  // once-a-day check and as the count.
  first: () => ({ sent: {} as Record<number, number>, taken: 0 }),
});

const mostFriends = (): number => ConstConfig.getValue('FriendNumLimit');
/**
 * friend is declared further down. That works because this runs only when called, after the module
 * has loaded.
 */
const of = (session: Session): State => session.of(friend);
const idOf = ({ player }: Session): number => player.id;
const friendRecord = (other: Session, friendType: Relation): SFriend =>
  record(SFriend, { friendType, offlineDt: awaySince(other), miniPlayer: miniOf(other) });
/**
 * The first player gets the message, the second is the one it describes.
 */
const tellRelation = (to: Session, other: Session, relation: Relation): void =>
  to.push(CMD_FRIEND_UPDATE, friendRecord(other, relation));

/** Friends see a new name at once. */
export function tellFriends(session: Session): void {
  for (const id of of(session).friends) tellRelation(session.world.session(id), session, Relation.Friend);
}

function giftsRecord(session: Session): SFriendIntimacyGifts {
  const { world } = session;
  const { sent, taken } = today(session);
  // State goes by number but the client looks presents up by sign, so the keys are translated
  // here.
  const signs = Object.entries(sent).map(([id, time]) => [identityOf(world.session(Number(id))).sign, time]);
  return record(SFriendIntimacyGifts, {
    sendMap: Object.fromEntries(signs),
    getList: of(session).gifts.map(({ from, time }) => {
      const giver = world.session(from);
      return record(SIntimacyGift, {
        time,
        entityId: identityOf(giver),
        fromPlayer: friendRecord(giver, Relation.Friend),
      });
    }),
    todayGetCount: taken,
    todaySendCount: Object.keys(sent).length,
  });
}
const tellGifts = (session: Session): void => session.push(CMD_FRIEND_INTIMACY_GIFTS, giftsRecord(session));

/**
 * Gives a new array and leaves the old one alone; an absent number does no harm.
 */
const without = (ids: number[], id: number): number[] => ids.filter((each) => each !== id);
/** Whether one player has blocked another. */
export const isBlocked = (by: Session, who: Session): boolean => of(by).black.includes(idOf(who));
/**
 * 0 if this player never ended a friendship with the other.
 */
export const partedAt = (by: Session, id: number): number => of(by).parted?.[id] ?? 0;
/**
 * Looks at one side only, which suffices as long as befriend and part change both.
 */
export const areFriends = (one: Session, other: Session): boolean => of(one).friends.includes(idOf(other));

function befriend(one: Session, other: Session): void {
  // whoever has asked may have blocked the other one since
  if (isBlocked(other, one)) throw new Refusal('InBlackList');
  // Both limits are checked before either list changes, so no friendship can end up one-sided.
  // With a limit of 50, the fiftieth friend still fits and the next is refused.
  if (of(one).friends.length >= mostFriends()) throw new Refusal('FriendFull');
  if (of(other).friends.length >= mostFriends()) throw new Refusal('OtherFriendFull');
  for (const [session, friend] of [
    [one, other],
    [other, one],
  ] as const) {
    // In this loop friend is the other player's session and hides the family of that name; of
    // still reaches the family.
    const state = of(session);
    // Clears requests in both directions, in case the two have asked each other.
    state.applies = without(state.applies, idOf(friend));
    if (!state.friends.includes(idOf(friend))) state.friends.push(idOf(friend));
    tellRelation(session, friend, Relation.Friend);
  }
}
function part(one: Session, other: Session): void {
  for (const [session, friend] of [
    [one, other],
    [other, one],
  ] as const) {
    const state = of(session);
    // Each side is looked at by itself, so parting from somebody who is no friend does nothing and
    // sends nothing.
    if (!state.friends.includes(idOf(friend))) continue;
    state.friends = without(state.friends, idOf(friend));
    session.push(CMD_FRIEND_REMOVED, record(SFriendRemove, { fromId: identityOf(friend), reason: 0 }));
  }
}
function request(session: Session, other: Session): void {
  if (session === other) throw new Refusal('PlayerNotExist');
  if (areFriends(session, other)) throw new Refusal('AlreadyFriend');
  if (isBlocked(other, session) || isBlocked(session, other)) throw new Refusal('InBlackList');
  // Just the asker's own room is checked here; that of the other one matters when he accepts.
  if (of(session).friends.length >= mostFriends()) throw new Refusal('FriendFull');
  // whoever asks back agrees
  if (of(session).applies.includes(idOf(other))) {
    befriend(session, other);
    return;
  }
  const state = of(other);
  // Asking again while a request is open is accepted silently, without a second entry or message.
  if (state.applies.includes(idOf(session))) return;
  state.applies.push(idOf(session));
  other.push(CMD_FRIEND_REQUEST_UPDATE, miniOf(session));
  // A real player answers when he likes. A neighbour decides within this same call, so his answer
  // follows the request at once.
  if (!isNeighbour(other)) return;
  if (wantsFriends(other)) befriend(other, session);
  else decline(other, session);
}
function decline(session: Session, other: Session): void {
  const state = of(session);
  state.applies = without(state.applies, idOf(other));
  // The news goes to the one who asked, in the name of the one who declines.
  other.push(
    CMD_FRIEND_DECLINE,
    record(SFriendDecline, { entityId: identityOf(session), playerName: session.player.name }),
  );
}
/** Nobody answers whom he can't befriend any more. */
function withdraw(session: Session, other: Session): void {
  // The request is stored with the player who was asked, hence his state and not that of the one
  // withdrawing.
  const state = of(other);
  if (!state.applies.includes(idOf(session))) return;
  state.applies = without(state.applies, idOf(session));
  tellRelation(other, session, Relation.None);
}
function checkBlackList(session: Session): void {
  // Blocked players and blocked generated people share one limit.
  const { black, shunned = [] } = of(session);
  if (black.length + shunned.length >= MOST_BLOCKED) throw new Refusal('BlackListFull', String(MOST_BLOCKED));
}
function blacken(session: Session, other: Session): void {
  const state = of(session);
  // Blocking somebody twice, or oneself, is passed over without a refusal.
  if (state.black.includes(idOf(other)) || session === other) return;
  // Comes before any change: with a full list the friendship, requests and presents stay as they
  // are.
  checkBlackList(session);
  part(session, other);
  state.applies = without(state.applies, idOf(other));
  state.gifts = state.gifts.filter(({ from }) => from !== idOf(other));
  state.black.push(idOf(other));
  tellRelation(session, other, Relation.Black);
  // Undoes the blocker's own open request to the other; the opposite one was removed above.
  withdraw(session, other);
  tellGifts(session);
}

const shunnedRecord = ({ world }: Session, server: number, id: number): SFriend =>
  record(SFriend, { friendType: Relation.Black, miniPlayer: cardOf(stranger(world, server, id)) });
function shun(session: Session, { server, id }: Identity, isBlack: boolean): void {
  const state = of(session);
  // The old entry goes first. Forgiving needs no more than that, and blocking twice leaves one
  // entry and passes the limit: with 50 allowed and 50 stored, he is taken out, 49 are counted and
  // he returns as the fiftieth.
  state.shunned = (state.shunned ?? []).filter((each) => each[0] !== server || each[1] !== id);
  if (!isBlack) return;
  checkBlackList(session);
  state.shunned.push([server, id]);
  session.push(CMD_FRIEND_UPDATE, shunnedRecord(session, server, id));
}

/** The giver gets coins, the friend a point. Only one present of each friend can wait. */
function present(session: Session, other: Session): void {
  // Counts of the giver's day; what the receiver has taken is counted in his own.
  const { sent } = today(session);
  if (!areFriends(session, other)) throw new Refusal('NotFriend');
  if (sent[idOf(other)]) throw new Refusal('GiftSent');
  if (Object.keys(sent).length >= numberOf('PresentsDaily')) throw new Refusal('TimesUsedUp');
  // Noted before a neighbour gives back, since this entry is what stops two neighbours from
  // answering each other endlessly.
  sent[idOf(other)] = session.now;
  const { gifts } = of(other);
  // If yesterday's present still waits, no second one is added, yet the giver gets his coins and
  // uses up one of today's.
  if (!gifts.some(({ from }) => from === idOf(session))) gifts.push({ from: idOf(session), time: session.now });
  if (!isNeighbour(session)) give(session, [{ id: MoneyId.coin, count: numberOf('PresentCoins') }], true);
  session.report(Deed.FriendGift);
  tellGifts(session);
  tellGifts(other);
  if (isNeighbour(other)) presentBack(other, session);
}
/** Neighbours give as long as they play and have presents left. */
function presentBack(neighbour: Session, session: Session): void {
  const { sent } = today(neighbour);
  // Checks quietly what present would refuse: the player's own call or his morning mustn't fail
  // because a neighbour has nothing left.
  if (neighbour.player.gone) return;
  if (!sent[idOf(session)] && Object.keys(sent).length < numberOf('PresentsDaily')) present(neighbour, session);
}

function suggested(session: Session): Session[] {
  const { world, player } = session;
  const strangers = world
    .everyone(player.server)
    .filter(
      (other) =>
        other !== session &&
        wantsFriends(other) &&
        !areFriends(session, other) &&
        !isBlocked(session, other) &&
        !isBlocked(other, session),
    );
  // Absence weighs 1000 levels, so people who are around come first. For a player of level 20,
  // somebody around with level 35 is 15 away, somebody absent with level 20 is 1000 away.
  const distance = (other: Session): number =>
    Math.abs(other.player.level - player.level) + (isAround(other) ? 0 : 1000);
  const near = strangers.sort((a, b) => distance(a) - distance(b)).slice(0, NEAR);
  return Array.from(
    { length: Math.min(SUGGESTIONS, near.length) },
    () => near.splice(session.roll(near.length), 1)[0]!,
  );
}

export const friend: Family<State> = {
  name: 'friend',
  start: () => ({ friends: [], applies: [], black: [], gifts: [], fans: [] }),
  data: [
    tell(CMD_FRIEND_LIST, (session) => {
      const state = of(session);
      // One list carries all relations; the type in each row tells them apart.
      const rows = (ids: number[], relation: Relation): SFriend[] =>
        ids.map((id) => friendRecord(session.world.session(id), relation));
      return record(SFriendList, {
        friends: [
          ...rows(state.friends, Relation.Friend),
          ...rows(state.applies, Relation.Applies),
          ...rows(state.black, Relation.Black),
          ...(state.shunned ?? []).map((each) => shunnedRecord(session, ...each)),
        ],
      });
    }),
    tell(CMD_FRIEND_INTIMACY_GIFTS, giftsRecord),
  ],
  /** Each morning a neighbour asks to be a friend, and neighbours who are friends send presents. */
  day(session) {
    // Sent to everybody, as the counts of the day start anew.
    tellGifts(session);
    if (isNeighbour(session) || session.player.level < KNOWN_LEVEL) return;
    // Room, friendship and the player's own block are checked here because request would throw on
    // them, and the presents below would then be skipped. The last condition gives a neighbour his
    // turn every fifth day: number 12 may ask on day 103, as 115 divides by 5, and next on day
    // 108.
    const newcomer = neighboursOf(session.world, session.player.server).find(
      (each) =>
        wantsFriends(each) &&
        !each.player.gone &&
        of(each).friends.length < mostFriends() &&
        !areFriends(each, session) &&
        !isBlocked(session, each) &&
        !of(session).applies.includes(idOf(each)) &&
        (idOf(each) + dayNumber(session.now)) % 5 === 0,
    );
    if (newcomer) request(newcomer, session);
    for (const id of of(session).friends) {
      const other = session.world.session(id);
      // A remainder of 0 means no present, so about two friends in three give. At time 3000,
      // number 7 leaves 1 and gives, number 6 leaves 0 and doesn't.
      if (isNeighbour(other) && (id + session.now) % 3) presentBack(other, session);
    }
  },
  came: (session) => tellOnline(session, 1),
  left: (session) => tellOnline(session, 0),
  calls: {
    'RPC_Friend_Proxy.async_getSuggestedList': (session) => [suggested(session).map(miniOf)],
    'RPC_Friend_Proxy.async_searchPlayerByName': (session, name) => [
      searchPlayers(session, name).map((other) =>
        record(SSearchPlayers, { miniPlayer: miniOf(other), offlineDt: awaySince(other), online: isAround(other) }),
      ),
    ],
    'RPC_Friend_Proxy.async_oper': (session, oper, who) => {
      // generated people read letters later
      if (isStranger(who) && oper === FriendOper.Request) return;
      // Generated people have no session to change, so this has to be settled before playerOf
      // looks one up.
      if (isStranger(who) && (oper === FriendOper.Blacken || oper === FriendOper.Forgive)) {
        shun(session, who, oper === FriendOper.Blacken);
        return;
      }
      const other = playerOf(session.world, who);
      const state = of(session);
      if (oper === FriendOper.Request) request(session, other);
      else if (oper === FriendOper.Accept || oper === FriendOper.Reject) {
        // Accepting and rejecting both need an open request, so nobody can be made a friend
        // without having asked.
        if (!state.applies.includes(idOf(other))) throw new Refusal('PlayerNotExist');
        if (oper === FriendOper.Accept) befriend(session, other);
        else decline(session, other);
      } else if (oper === FriendOper.Delete) {
        part(session, other);
        // Noted for the one who ends it alone; the other one keeps seeing the old messages.
        state.parted = { ...state.parted, [idOf(other)]: session.now };
      } else if (oper === FriendOper.Blacken) blacken(session, other);
      else if (oper === FriendOper.Forgive) state.black = without(state.black, idOf(other));
    },
    'RPC_Friend_Proxy.async_sendIntimacy': (session, who) => present(session, playerOf(session.world, who)),
    'RPC_Friend_Proxy.async_getIntimacy': (session, place) => {
      // place is a position in the list, not a number of a player. Once place 0 is taken, the
      // present from place 1 moves up to it.
      const { gifts } = of(session);
      const day = today(session);
      if (!gifts[place]) throw new Refusal('PlayerNotExist');
      // Checked before the present is removed, so one that is too many for today goes on waiting.
      if (day.taken >= numberOf('PresentsDaily')) throw new Refusal('GiftLimit');
      gifts.splice(place, 1);
      day.taken++;
      give(session, [{ id: MoneyId.friendship, count: numberOf('PresentPoints') }], true);
      tellGifts(session);
    },
    'RPC_Fans_Proxy.async_getFansNum': (session, who) => [fansOf(session, who)],
    'RPC_Fans_Proxy.async_getFansInfo': (session) => [
      of(session).fans.map((id) => identityOf(session.world.session(id))),
    ],
    'RPC_Fans_Proxy.async_getRelation': (session, who) => [
      isStranger(who) ? isFollowed(session, who) : of(playerOf(session.world, who)).fans.includes(idOf(session)),
    ],
    'RPC_Fans_Proxy.async_oper': (session, who, follows) => {
      if (isStranger(who)) {
        // Taking the sign out first makes following twice the same as following once, and
        // unfollowing a stranger never followed harmless.
        const others = of(session).follows?.filter((sign) => sign !== who.sign) ?? [];
        of(session).follows = follows ? [...others, who.sign] : others;
        return;
      }
      const other = of(playerOf(session.world, who));
      // Same order as for generated people, but here the entry is kept with the one followed.
      other.fans = without(other.fans, idOf(session));
      if (follows) other.fans.push(idOf(session));
    },
  },
};
const isFollowed = (session: Session, { sign }: Identity): boolean => !!of(session).follows?.includes(sign);
/** Generated people have a few fans from the beginning. */
function fansOf(session: Session, who: Identity): number {
  // From 0 to 39 and fixed by the number, so it is the same at each look: number 77 has 37.
  const usual = who.id % 40;
  if (isStranger(who)) return usual + Number(isFollowed(session, who));
  const other = playerOf(session.world, who);
  // Real players show real fans only; neighbours add the usual ones to theirs.
  return of(other).fans.length + (isNeighbour(other) ? usual : 0);
}
function tellOnline(session: Session, online: number): void {
  // The same identity goes to all friends; online is 1 on coming and 0 on leaving.
  const fromId: Identity = identityOf(session);
  for (const id of of(session).friends)
    session.world.session(id).push(CMD_FRIEND_ONLINE, record(SFriendOnline, { fromId, online }));
}

// Read from the list whenever asked for, so the number falls again when a friendship ends.
// Presents, in contrast, are reported one by one as they happen.
facts.set(Deed.Friends, (session) => of(session).friends.length);
