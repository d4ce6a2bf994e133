/*
 * Lists blocked players and lets each be forgiven. The button only sends the request; the row goes
 * when the cache reports a changed black list and `showList` draws it again.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { GameProxy } from '#net/GameProxy';
import type { SFriend } from '#protocol/friend';
import { FriendOper } from '#rules/player/FriendOper';
import type { FriendBlackCell as CellFields, FriendBlackPanel as Fields } from '#ui/fields/Friend';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { FriendPanel } from './FriendPanel';

export class FriendBlackCell extends ListRenderer<SFriend, CellFields> {
  override initOptUI(): void {
    this.view.removeBtn.onClick(this, () => {
      GameProxy.friend.oper(FriendOper.Forgive, this.getData()!.miniPlayer.entityId);
    });
  }
  override setData(friend: SFriend): void {
    super.setData(friend);
    // A cell can be given no friend, and then its base part is left as it was.
    if (friend) this.view.base.setData(friend);
  }
}

/** Blocked players, whose messages aren't shown. */
export class FriendBlackPanel extends FriendPanel<Fields> {
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.FriendBlackListUpdate, this, this.showList);
  }
  override updateAll(): void {
    this.showList();
    // Fades in with the full update only; an unblocked player leaves without the list fading in
    // anew.
    this.animate();
  }
  private showList(): void {
    const { friendBlackList, friendBlackNumMax } = Cache.friend;
    this.list(friendBlackList);
    // Count and limit go in as one text, such as '3/50'.
    this.view.blackNumTxt.setVar('blackNum', `${friendBlackList.length}/${friendBlackNumMax}`);
  }
}
