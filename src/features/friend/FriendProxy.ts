/*
 * Sends the player's friend actions to the server and turns the answers into notices, events and
 * changes of the cache. The two searches leave both results to the caller, while the gift calls
 * report by event. All actions on another player go through oper, which marks a request before
 * sending it and settles the mark with the answer. New friends aren't added here but come in with
 * the server's own update.
 */
import { Cache } from '#core/cache/Cache';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Refused } from '#net/calls';
import type { Identity } from '#net/Identity';
import type { SMiniPlayer } from '#protocol/cards';
import type { SSearchPlayers } from '#protocol/friend';
import { NetProxy } from '#protocol/NetProxy';
import { FriendOper } from '#rules/player/FriendOper';
import { HtmlUtil } from '#ui/parts/HtmlUtil';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.FriendRequestSuccess]: [who: Identity];
  }
}

/** Shows the reason of a refusal, and tells the caller. */
const refused =
  (event?: LocalEventName): Refused =>
  (code) => {
    ErrorCodeConfig.roll(code);
    // Views waiting for an answer get this event in place of the one for success. Without an
    // event, the notice is all that happens.
    if (event) Dispatcher.event(event);
  };

export class FriendProxy {
  getSuggestedList(done: (players: SMiniPlayer[]) => void, failed: Refused): void {
    NetProxy.friend.async_getSuggestedList(this, done, failed);
  }
  searchPlayerByName(name: string, done: (players: SSearchPlayers[]) => void, failed: Refused): void {
    NetProxy.friend.async_searchPlayerByName(this, done, failed, name);
  }
  sendIntimacy({ entityId, name }: SMiniPlayer): void {
    const done = (): void => {
      notices.roll(`${Lang.get('成功赠送')}${HtmlUtil.toHtml(name)}${Lang.get('礼物，获得金币10000')}`);
      Dispatcher.event(LocalEventName.FriendSendGiftSuccess);
    };
    // The entity id goes to the server, while the name is only used for the notice.
    NetProxy.friend.async_sendIntimacy(this, done, refused(LocalEventName.FriendSendGiftFail), entityId);
  }
  /** Claims a gift by its place in the list. */
  getIntimacy(place: number): void {
    const done = (): void => Dispatcher.event(LocalEventName.FriendGetGiftSuccess);
    NetProxy.friend.async_getIntimacy(this, done, refused(LocalEventName.FriendGetGiftFail), place);
  }
  oper(type: FriendOper, who: Identity, done?: () => void): void {
    // Accepting is the one action with an event for failure; the others show just the reason.
    const failed = refused(type === FriendOper.Accept ? LocalEventName.FriendAcceptFail : undefined);
    // who declines at once does so before the answer
    const { friend } = Cache;
    if (type === FriendOper.Request) {
      friend.setHasApply(who);
      // Until the answer, the mark may be wrong. friendListInit uses this set to drop such marks
      // after a new connection, while confirmed ones remain.
      friend.unconfirmed.add(who.sign);
    }
    NetProxy.friend.async_oper(
      this,
      () => {
        friend.unconfirmed.delete(who.sign);
        // The cache is brought up to date before done runs, so the caller already sees the new
        // state.
        this.operSuccess(type, who);
        done?.();
      },
      (code, text) => {
        friend.unconfirmed.delete(who.sign);
        // A refused request was never made, so its mark goes and the player can be asked again. A
        // failure of another action leaves the marks alone.
        if (type === FriendOper.Request) friend.setHasApply(who, true);
        failed(code, text);
      },
      type,
      who,
    );
  }
  private operSuccess(type: FriendOper, who: Identity): void {
    const { friend } = Cache;
    if (type === FriendOper.Request) Dispatcher.raise(LocalEventName.FriendRequestSuccess, who);
    else if (type === FriendOper.Accept || type === FriendOper.Reject) {
      // Both answers use up the application. Accepting adds nobody to the friends here: that
      // happens in friendListUpdate.
      friend.delInApply(who);
      if (type === FriendOper.Accept) Dispatcher.event(LocalEventName.FriendAcceptSuccess);
    } else if (type === FriendOper.Delete) {
      // The chat with a former friend is dropped together with the entry.
      friend.delInMyFriend(who);
      Cache.chat.delFriendChatCache({ entityId: who });
    } else if (type === FriendOper.Forgive) friend.delInBlack(who);
  }
}
