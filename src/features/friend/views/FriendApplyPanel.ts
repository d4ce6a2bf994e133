/*
 * Lists those who want to be friends and answers them one by one or all together. A cell sends a
 * single answer; the panel's button accepts everybody through a `Series`, which sends the next
 * request when the last one is settled. The flag `isOneKeyAccepting` in the cache is shared by
 * both: while it is set, cells and the reject button do nothing. Cache events redraw the list.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { GameProxy } from '#net/GameProxy';
import type { SFriend } from '#protocol/friend';
import { FriendOper } from '#rules/player/FriendOper';
import type { FriendApplyCell as CellFields, FriendApplyPanel as Fields } from '#ui/fields/Friend';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { viewChanges } from '#ui/parts/secondTap';
import { Series } from '../Series';
import { FriendPanel } from './FriendPanel';

const placesLeft = (): number => Cache.friend.myFriendNumMax - Cache.friend.myFriendList.length;
/**
 * Tells the player when the list is full, so call it only in reply to a press.
 */
function hasPlace(): boolean {
  if (placesLeft() > 0) return true;
  notices.roll(Lang.get('好友列表已满'));
  return false;
}

export class FriendApplyCell extends ListRenderer<SFriend, CellFields> {
  override initOptUI(): void {
    this.view.agreeBtn.onClick(this, () => {
      if (hasPlace()) this.answer(FriendOper.Accept);
    });
    this.view.rejectBtn.onClick(this, () => this.answer(FriendOper.Reject));
  }
  /**
   * Ignored while everybody is being accepted: `Series` knows answers by their event alone and
   * would take this one for its own.
   */
  private answer(oper: FriendOper): void {
    if (!Cache.friend.isOneKeyAccepting) GameProxy.friend.oper(oper, this.getData()!.miniPlayer.entityId);
  }
  override setData(friend: SFriend): void {
    super.setData(friend);
    if (friend) this.view.base.setData(friend);
  }
}

/** Players who want to be friends. */
export class FriendApplyPanel extends FriendPanel<Fields> {
  /** How many applications at the front of the list were refused by the server, and are skipped. */
  private at = 0;
  private readonly accepting = new Series({
    awaited: [LocalEventName.FriendAcceptSuccess, LocalEventName.MyFriendListUpdate],
    refused: LocalEventName.FriendAcceptFail,
    // An accepted player must have left `applyList` by the next step, since the same index is read
    // again. With A, B and C: A is refused, `at` becomes 1 and B is asked for; once B is gone,
    // index 1 is C.
    step: (wasRefused) => {
      if (wasRefused) this.at++;
      const next = Cache.friend.applyList[this.at];
      if (!next || !Cache.friend.checkBeforeAddFriend()) return false;
      GameProxy.friend.oper(FriendOper.Accept, next.miniPlayer.entityId);
      return true;
    },
    // Runs however the series ends, by the last step or by hiding the panel, so the cells react
    // again.
    ended: () => {
      Cache.friend.isOneKeyAccepting = false;
    },
  });

  override initOptUI(): void {
    this.view.oneKeyAgreeBtn.onClick(this, () => {
      if (!this.hasApplications || !hasPlace() || Cache.friend.isOneKeyAccepting) return;
      this.at = 0;
      // Set before the start, because `start` takes the first step at once. If that step already
      // ends the series, `ended` clears the flag; set afterwards, it would stay.
      Cache.friend.isOneKeyAccepting = true;
      this.accepting.start();
    });
    this.view.onekeyRejectBtn.onClick(this, () => {
      if (!this.hasApplications || Cache.friend.isOneKeyAccepting) return;
      // Rejecting takes no place in the friend list, so there is no check for room.
      for (const { miniPlayer } of Cache.friend.applyList)
        GameProxy.friend.oper(FriendOper.Reject, miniPlayer.entityId);
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.FriendApplyListUpdate, this, this.showApplications);
    this.addAutoLocalEvent(LocalEventName.MyFriendListUpdate, this, this.showApplications);
  }
  /**
   * The animation belongs here and not in `showApplications`, or each change of the list would
   * fade it in again.
   */
  override updateAll(): void {
    this.showApplications();
    this.animate();
  }
  private get hasApplications(): boolean {
    if (Cache.friend.applyList.length) return true;
    notices.roll(Lang.get('当前没有人申请'));
    return false;
  }
  private showApplications(): void {
    const { applyList } = Cache.friend;
    this.list(applyList);
    // somebody may have withdrawn: a tap that is on its way means whoever stood there before
    viewChanges(this.view.friendList);
    const free = placesLeft();
    // With 5 applications and 3 free places, `canAcceptNum` is 3.
    this.view.applyNumTxt.setVar('applyNum', free).setVar('canAcceptNum', Math.min(applyList.length, free));
  }
  override onHide(): void {
    // The series listens on its own, apart from the panel's automatic events, so it has to be
    // stopped here.
    this.accepting.stop();
    super.onHide();
  }
}
