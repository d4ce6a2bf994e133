/*
 * Lists the player's friends, with buttons to give, chat and delete, and can send a gift to
 * everybody in turn. For that, `giveAll` starts a `Series`, each step of which picks a friend by
 * `nextFriend` and sends one request. The choice rests on the cache, on the fans fetched after
 * each list update and on those refused in this run. Two flags in the cache tell the cells about
 * the panel's state: `isOneKeySendGift` blocks single gifts, `isOnDelBtn` shows the delete
 * buttons.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import type { SMiniPlayer } from '#protocol/cards';
import type { SFriend } from '#protocol/friend';
import { FriendOper } from '#rules/player/FriendOper';
import type { MyFriendCell as CellFields, MyFriendPanel as Fields } from '#ui/fields/Friend';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { viewChanges } from '#ui/parts/secondTap';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { Series } from '../Series';
import { FriendPanel } from './FriendPanel';

export class MyFriendCell extends ListRenderer<SFriend, CellFields> {
  override initOptUI(): void {
    const { giftBtn, chatBtn, delBtn } = this.view;
    giftBtn.onClick(this, this.give);
    chatBtn.onClick(this, this.talk);
    delBtn.onClick(this, this.askToDelete);
  }
  override setData(friend: SFriend): void {
    super.setData(friend);
    if (!friend) return;
    const { base, giftBtn, isShowDelCtrl } = this.view;
    base.setData(friend);
    giftBtn.enabled = !Cache.friend.hasSendGift(friend.miniPlayer.entityId);
    isShowDelCtrl.selectedPage = Cache.friend.isOnDelBtn ? 'showDel' : 'noShowDel';
  }
  private give(): void {
    const { friend } = Cache;
    // `Series` knows answers by their event, not by friend, so a single gift sent meanwhile would
    // count as its step.
    if (friend.isOneKeySendGift || !friend.checkBeforeSendGift()) return;
    GameProxy.friend.sendIntimacy(this.getData()!.miniPlayer);
  }
  private talk(): void {
    const { miniPlayer } = this.getData()!;
    Cache.chat.pushChatFriendList(miniPlayer);
    ViewManager.hideView(ModuleType.Friend);
    ViewManager.showView(ModuleType.Chat, PanelType.ChatPrivateChannel, { partner: miniPlayer });
  }
  private askToDelete(): void {
    // Taken before the question is asked: by the time of the answer, the cell may show another
    // friend.
    const { entityId } = this.getData()!.miniPlayer;
    ask(
      Lang.get('好友删除后，将清空聊天记录，是否删除好友？'),
      () => GameProxy.friend.oper(FriendOper.Delete, entityId),
      { yesLabel: Lang.get('删除') },
    );
  }
}

/** All friends; one button sends a gift to each of them. */
export class MyFriendPanel extends FriendPanel<Fields> {
  /**
   * Signs of the followers from the last answer. Until one arrives the set is empty and gifts
   * follow the order of the list.
   */
  private fans = new Set<string>();
  private readonly gifts = new Series({
    awaited: [LocalEventName.FriendSendGiftSuccess, LocalEventName.FriendSendGiftLeftUpdate],
    refused: LocalEventName.FriendSendGiftFail,
    step: (wasRefused) => this.giveNext(wasRefused),
    ended: () => {
      Cache.friend.isOneKeySendGift = false;
    },
  });
  /**
   * Signs of friends whose gift was refused in this run. They still count as without a gift, so
   * without this set they would be chosen again and again.
   */
  private refusedBy = new Set<string>();

  override initOptUI(): void {
    const { addFriendBtn, delFriendBtn, oneKeyGiftBtn } = this.view;
    addFriendBtn.onClick(this, () => {
      if (!Cache.friend.isOneKeySendGift) ViewManager.showView(ModuleType.Friend, PanelType.AddFriend);
    });
    delFriendBtn.onClick(this, this.switchDelete);
    oneKeyGiftBtn.onClick(this, this.giveAll);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.MyFriendListUpdate, this, this.friendListUpdate);
    this.addAutoLocalEvent(LocalEventName.MyFriendOnLineUpdate, this, this.friendListUpdate);
    this.addAutoLocalEvent(LocalEventName.FriendSendGiftMapUpdate, this, this.showFriends);
    this.addAutoLocalEvent(LocalEventName.FriendShipNumUpdata, this, this.showPoints);
  }
  override updateAll(): void {
    this.friendListUpdate();
    this.showPoints();
    this.animate();
  }
  /**
   * For changes that can move the rows. A changed gift map goes straight to `showFriends`, so it
   * holds up no taps and fetches no fans.
   */
  private friendListUpdate(): void {
    this.showFriends();
    // whoever comes or goes has another place: a tap that is on its way means whoever stood there before
    viewChanges(this.view.friendList);
    // one change is often told by several events
    timer.callLater(this, this.askForFans);
  }
  /** Followers of the player get their gifts first. */
  private askForFans(): void {
    GameProxy.player.getMyFansList((fans) => {
      this.fans = new Set(fans.map(({ sign }) => sign));
    });
  }
  private showFriends(): void {
    const { friend } = Cache;
    // the last one has just been deleted
    if (!friend.myFriendList.length) friend.isOnDelBtn = false;
    // Follows the reset above, since each cell reads `isOnDelBtn` when it gets its data.
    this.list(friend.myFriendList);
    this.view.friendNumTxt.setVar('onLineNum', friend.myFriendList.length).setVar('friendNum', friend.myFriendNumMax);
    this.view.delFriendBtn.title = Lang.get(friend.isOnDelBtn ? '取消删除' : '删除好友');
  }
  private showPoints(): void {
    this.view.friendShipNumTxt.text = String(Cache.friend.friendShipNum);
  }
  private switchDelete(): void {
    const { friend } = Cache;
    if (!friend.myFriendList.length) {
      notices.roll(Lang.get('没有可删除的好友'));
      return;
    }
    if (friend.isOneKeySendGift) return;
    friend.isOnDelBtn = !friend.isOnDelBtn;
    // Draws the cells again, which is how they learn of the changed flag.
    this.friendListUpdate();
  }

  /**
   * Worked out anew at each reading. With friends A, B and C, of whom only C is a fan, C comes
   * first, then A, then B; if A is refused, B still follows.
   */
  private get nextFriend(): SMiniPlayer | undefined {
    const { friend } = Cache;
    const waiting = friend.myFriendList
      .map(({ miniPlayer }) => miniPlayer)
      .filter(({ entityId }) => !friend.hasSendGift(entityId) && !this.refusedBy.has(entityId.sign));
    return waiting.find(({ entityId }) => this.fans.has(entityId.sign)) ?? waiting[0];
  }
  private giveAll(): void {
    if (this.gifts.isRunning) return;
    this.refusedBy.clear();
    const { friend } = Cache;
    // Without friends this check is skipped, so the notice below speaks of missing friends even
    // when no gifts are left.
    if (friend.myFriendList.length && !friend.checkBeforeSendGift()) return;
    if (!this.nextFriend) {
      notices.roll(Lang.get('没有可赠送的好友'));
      return;
    }
    // Must precede `start`, which takes the first step at once and may already end the run and
    // clear the flag.
    friend.isOneKeySendGift = true;
    this.gifts.start();
  }
  /**
   * Whom the latest request was for. As one request is under way at a time, a refusal means him.
   */
  private last?: SMiniPlayer;
  private giveNext(wasRefused: boolean): boolean {
    // The first step of a run gets false, so somebody left over from an earlier run isn't taken
    // for refused. This has to come before `nextFriend`, which leaves out the refused.
    if (wasRefused && this.last) this.refusedBy.add(this.last.entityId.sign);
    this.last = this.nextFriend;
    // Checked before each gift, as the last one may have used up what was left; false ends the
    // series.
    if (!Cache.friend.checkBeforeSendGift() || !this.last) return false;
    GameProxy.friend.sendIntimacy(this.last);
    return true;
  }
  override onHide(): void {
    // Also clears `isOneKeySendGift` through `ended`; otherwise the cells would go on refusing
    // single gifts.
    this.gifts.stop();
    // Delete buttons don't outlast the panel: it opens again in its ordinary state.
    Cache.friend.isOnDelBtn = false;
    super.onHide();
  }
}
