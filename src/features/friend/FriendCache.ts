/*
 * Holds the player's friends, applications and blocked players together with the state of the
 * daily gifts, and sends an event for each change so that views can redraw. A full list from the
 * server replaces everything; later messages move one player at a time by removing them from all
 * lists before adding them to one. Players are compared by the sign of their entity id. Requests
 * still waiting for an answer are kept apart from the lists, as they have to be dropped when the
 * answer, a refusal or a new connection comes.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ClockManager } from '#core/time/ClockManager';
import type { Identity } from '#net/Identity';
import { Network } from '#net/Network';
import type { SFriend, SFriendIntimacyGifts, SFriendList } from '#protocol/friend';
import { MOST_BLOCKED } from '#rules/player/blackList';
import { MoneyId } from '#rules/player/MoneyId';
import { HtmlUtil } from '#ui/parts/HtmlUtil';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.MyFriendOnLineUpdate]: [who: SFriend['miniPlayer']];
  }
}

/**
 * The values are those of friendType in the server's records, so they can't be renumbered here.
 */
enum FriendType {
  Applies = 2,
  Friend = 3,
  Black = 4,
}
/** Gifts that can be sent in a day, and the same number can be received. */
const GIFTS = 10;
const USUAL_MOST = 100;

const signOf = ({ miniPlayer }: SFriend): string => miniPlayer.entityId.sign;

/** The player's friends, applications, blocked players, and the gifts between friends. */
export class FriendCache extends CacheBase {
  readonly friendBlackNumMax = MOST_BLOCKED;
  /** Whether the list of friends shows its delete buttons. */
  isOnDelBtn = false;
  isOneKeySendGift = false;
  isOneKeyAccepting = false;
  friendGetGiftLeft = GIFTS;
  friendSendGiftLeft = GIFTS;
  /**
   * A change puts a new array in place of the old one. A view that keeps a reference must fetch
   * the list again when the event comes.
   */
  applyList: SFriend[] = [];
  friendBlackList: SFriend[] = [];
  getGiftFriendList: SFriend[] = [];
  /**
   * Read from outside through myFriendList, which puts it in order first.
   */
  private friends: SFriend[] = [];
  /**
   * Times in milliseconds, by the sign of the friend.
   */
  private sentGifts: Record<string, number> = {};
  /** Players whom the player has asked and who haven't answered yet. */
  private readonly asked = new Set<string>();
  /** Those of them whose request the server hasn't confirmed yet. */
  readonly unconfirmed = new Set<string>();

  get myFriendNumMax(): number {
    // A limit that is missing or 0 falls back to 100.
    return ConstConfig.getValue('FriendNumLimit') || USUAL_MOST;
  }
  get friendShipNum(): number {
    return Cache.role.money.getMoney(MoneyId.friendship);
  }

  // ---- the three lists

  friendListInit({ friends }: SFriendList): void {
    const of = (type: FriendType): SFriend[] => friends.filter(({ friendType }) => friendType === type);
    // concatMyFriendList appends, so without this a second full list, as after a reconnect, would
    // double the friends.
    this.friends = [];
    // requests of the lost connection may never have arrived
    for (const sign of this.unconfirmed) this.asked.delete(sign);
    // Requests that the server did confirm stay in asked and still count as waiting.
    this.unconfirmed.clear();
    this.applyList = of(FriendType.Applies);
    this.friendBlackList = of(FriendType.Black);
    this.concatMyFriendList(of(FriendType.Friend));
    // The event for the friends themselves was already sent by concatMyFriendList.
    Dispatcher.event(LocalEventName.FriendApplyListUpdate);
    Dispatcher.event(LocalEventName.FriendBlackListUpdate);
  }
  /** Each player is in one list at most. */
  friendListUpdate(friend: SFriend): void {
    const { entityId } = friend.miniPlayer;
    // Whatever the new state is, it settles an open request.
    this.asked.delete(entityId.sign);
    // The three removals do nothing, and send no event, where the player isn't listed. They must
    // come before the additions, because the lists of friends and blocked players don't check for
    // doubles.
    this.delInMyFriend(entityId);
    this.delInApply(entityId);
    this.delInBlack(entityId);
    // A player of any other type ends up in none of the lists.
    if (friend.friendType === FriendType.Friend) this.concatMyFriendList([friend]);
    else if (friend.friendType === FriendType.Applies) this.concatApplyList([friend]);
    else if (friend.friendType === FriendType.Black) this.concatFriendBlackList([friend]);
  }

  /** Friends who are online first, then by the time of their last visit. */
  get myFriendList(): SFriend[] {
    // Infinity puts everyone online above any time.
    const away = ({ miniPlayer, offlineDt }: SFriend): number => (miniPlayer.online > 0 ? Infinity : offlineDt);
    // Two friends online are caught by the comparison, since Infinity minus Infinity is NaN and
    // would spoil the order. One friend online and two who left at 500 and 900 come out as online,
    // 900, 500. The sort works in place, so the caller gets the cache's own array.
    return this.friends.sort((a, b) => (away(a) === away(b) ? 0 : away(b) - away(a)));
  }
  /**
   * Expects players who aren't in the list yet.
   */
  concatMyFriendList(added: readonly SFriend[]): void {
    for (const friend of added) {
      this.asked.delete(signOf(friend));
      // Sent before the list changes, so a listener that asks isMyFriend at this moment still gets
      // the old answer.
      if (friend.miniPlayer.online > 0) Dispatcher.raise(LocalEventName.MyFriendOnLineUpdate, friend.miniPlayer);
    }
    this.friends = [...this.friends, ...added];
    Dispatcher.event(LocalEventName.MyFriendListUpdate);
  }
  getMyFriendById(id: Identity): SFriend | undefined {
    return this.friends.find((friend) => signOf(friend) === id.sign);
  }
  /**
   * Returns the friend who was removed, or undefined, without any event, if there was none.
   */
  delInMyFriend(id: Identity): SFriend | undefined {
    const gone = this.getMyFriendById(id);
    if (!gone) return undefined;
    this.friends = this.friends.filter((friend) => friend !== gone);
    this.asked.delete(id.sign);
    // Someone who was online also leaves the group of friends online, so its listeners are told
    // here as well.
    if (gone.miniPlayer.online > 0) Dispatcher.raise(LocalEventName.MyFriendOnLineUpdate, gone.miniPlayer);
    Dispatcher.event(LocalEventName.MyFriendListUpdate);
    return gone;
  }
  isMyFriend(id: Identity): boolean {
    return !!this.getMyFriendById(id);
  }
  onFriendOnline(id: Identity, online: number): void {
    const friend = this.getMyFriendById(id);
    // News about a player who isn't a friend is ignored.
    if (!friend) return;
    friend.miniPlayer.online = online;
    // myFriendList sorts by this time, so someone who has just left moves to the front of those
    // who are away. The time of their last visit must be renewed here, as the message brings only
    // the online state.
    if (!online) friend.offlineDt = ClockManager.inst.nowMillisecond - Network.waited;
    Dispatcher.raise(LocalEventName.MyFriendOnLineUpdate, friend.miniPlayer);
    const told = online === 1 ? '已经上线' : '已经下线';
    notices.roll(`${Lang.get('好友')}${HtmlUtil.toHtml(friend.miniPlayer.name)}${Lang.get(told)}`);
    Dispatcher.event(LocalEventName.MyFriendListUpdate);
  }

  isInApply(id: Identity): boolean {
    return this.applyList.some((friend) => signOf(friend) === id.sign);
  }
  concatApplyList(added: readonly SFriend[]): void {
    const signs = added.map(signOf);
    // Someone who applies again replaces their old entry and moves to the end, so the count behind
    // the red dot doesn't grow.
    this.applyList = [...this.applyList.filter((friend) => !signs.includes(signOf(friend))), ...added];
    Dispatcher.event(LocalEventName.FriendApplyListUpdate);
  }
  delInApply(id: Identity): void {
    const left = this.applyList.filter((friend) => signOf(friend) !== id.sign);
    // An unchanged length means that nobody was removed, and then no event is sent.
    if (left.length === this.applyList.length) return;
    this.applyList = left;
    Dispatcher.event(LocalEventName.FriendApplyListUpdate);
  }
  concatFriendBlackList(added: readonly SFriend[]): void {
    // Doesn't look for doubles: friendListUpdate removes the player first, and friendListInit
    // replaces the whole list before.
    this.friendBlackList = [...this.friendBlackList, ...added];
    Dispatcher.event(LocalEventName.FriendBlackListUpdate);
  }
  delInBlack(id: Identity): void {
    const left = this.friendBlackList.filter((friend) => signOf(friend) !== id.sign);
    if (left.length === this.friendBlackList.length) return;
    this.friendBlackList = left;
    Dispatcher.event(LocalEventName.FriendBlackListUpdate);
  }
  isInBlackList(id: Identity): boolean {
    return this.friendBlackList.some((friend) => signOf(friend) === id.sign);
  }

  /**
   * Also tells the player why it fails, so callers only need to stop on false.
   */
  checkBeforeAddFriend(): boolean {
    if (this.friends.length < this.myFriendNumMax) return true;
    notices.roll(Lang.get('您的好友已满，添加失败'));
    return false;
  }
  setHasApply(id: Identity, clear = false): void {
    // Marking sends no event. Clearing sends one only if there was a mark, so repeated calls cause
    // no needless redraw.
    if (!clear) this.asked.add(id.sign);
    else if (this.asked.delete(id.sign)) Dispatcher.event(LocalEventName.MyFriendListUpdate);
  }
  /** Asked, and no friend yet. */
  isHasApply(id: Identity): boolean {
    // A friendship settles the request, so a mark left over is removed as soon as someone asks.
    if (this.isMyFriend(id)) this.asked.delete(id.sign);
    return this.asked.has(id.sign);
  }

  // ---- gifts

  /** Updates the lists before the counts: the event about the counts lets the next gift be sent. */
  friendGiftInfoUpdate({ getList, sendMap, todayGetCount, todaySendCount }: SFriendIntimacyGifts): void {
    this.setGetGiftFriendList(getList.map(({ fromPlayer }) => fromPlayer));
    this.setHasSendGiftMap(sendMap);
    // The server counts gifts used, the cache those left: 3 received today leaves 7.
    this.setFriendGetGiftLeft(GIFTS - todayGetCount);
    this.setFriendSendGiftLeft(GIFTS - todaySendCount);
  }
  setGetGiftFriendList(senders: SFriend[]): void {
    this.getGiftFriendList = senders;
    Dispatcher.event(LocalEventName.FriendGetGiftListUpdate);
  }
  /** When a gift was last sent to whom. */
  setHasSendGiftMap(times: Record<string, number>): void {
    this.sentGifts = times;
    Dispatcher.event(LocalEventName.FriendSendGiftMapUpdate);
  }
  setFriendGetGiftLeft(count: number): void {
    this.friendGetGiftLeft = count;
    Dispatcher.event(LocalEventName.FriendGetGiftLeftUpdate);
  }
  setFriendSendGiftLeft(count: number): void {
    this.friendSendGiftLeft = count;
    Dispatcher.event(LocalEventName.FriendSendGiftLeftUpdate);
    Dispatcher.event(LocalEventName.MissionStatusUpdate);
  }
  /**
   * Turns the number left back into the number sent: 7 left means 3 sent.
   */
  get giftsSent(): number {
    return GIFTS - this.friendSendGiftLeft;
  }
  /** Whether the friend has received a gift today; midnight itself still belongs to the day before. */
  hasSendGift(id: Identity): boolean {
    const { inst } = ClockManager;
    // A friend without an entry counts as 0 and so as not served. For a gift sent at 23:00,
    // exactly midnight less one millisecond still falls on that day, and the answer is true. One
    // millisecond later the new day's start is used, and the answer is false.
    return (this.sentGifts[id.sign] ?? 0) >= inst.getDayStart(inst.nowMillisecond - 1);
  }
  checkBeforeSendGift(): boolean {
    // Tests for more than 0, so a count below zero also stops the gift.
    if (this.friendSendGiftLeft > 0) return true;
    notices.roll(Lang.get('您的礼物已经送完了哦~'));
    return false;
  }
  checkBeforeGetGift(): boolean {
    if (this.friendGetGiftLeft > 0) return true;
    notices.roll(Lang.get('您今天领很多礼物啦，明天再来吧~'));
    return false;
  }
  friendApplyRed(): number {
    return this.applyList.length;
  }
  friendGetGiftRed(): number {
    // Gives 1 or 0. Gifts that are waiting don't count once the day's number has been received.
    return Number(this.getGiftFriendList.length > 0 && this.friendGetGiftLeft > 0);
  }
}
