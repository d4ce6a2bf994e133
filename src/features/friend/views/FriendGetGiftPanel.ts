/*
 * Lists received gifts, which are claimed by one button, and lets the player send one back from a
 * cell. Claiming runs through a `Series`, since each request names a gift by its index and the
 * list changes in between. Cache events redraw the gifts and the points separately.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { GameProxy } from '#net/GameProxy';
import type { SFriend } from '#protocol/friend';
import type { FriendGetGiftCell as CellFields, FriendGetGiftPanel as Fields } from '#ui/fields/Friend';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { Series } from '../Series';
import { FriendPanel } from './FriendPanel';

export class FriendGetGiftCell extends ListRenderer<SFriend, CellFields> {
  override initOptUI(): void {
    this.view.giftBackBtn.onClick(this, () => {
      const { miniPlayer } = this.getData()!;
      // The giver may no longer be a friend although his gift is still listed.
      if (Cache.friend.isMyFriend(miniPlayer.entityId)) GameProxy.friend.sendIntimacy(miniPlayer);
      else notices.roll(Lang.get('你们不是好友，无法赠送'));
    });
  }
  override setData(friend: SFriend): void {
    super.setData(friend);
    if (!friend) return;
    this.view.base.setData(friend);
    // One gift a day for each friend: the button is off while the cache counts one as sent.
    this.view.giftBackBtn.enabled = !Cache.friend.hasSendGift(friend.miniPlayer.entityId);
  }
}

/** Gifts to claim; one button claims all of them. */
export class FriendGetGiftPanel extends FriendPanel<Fields> {
  /** How many gifts at the front of the list were refused by the server, and are skipped. */
  private at = 0;
  private readonly taking = new Series({
    awaited: [LocalEventName.FriendGetGiftSuccess, LocalEventName.FriendGetGiftLeftUpdate],
    refused: LocalEventName.FriendGetGiftFail,
    // A claimed gift must have left the list by the next step, so `at` grows on refusals alone. If
    // the first of three is refused, `at` is 1 and the second is tried. Past the end there is no
    // gift, and the series stops.
    step: (wasRefused) => {
      if (wasRefused) this.at++;
      if (!Cache.friend.checkBeforeGetGift() || !Cache.friend.getGiftFriendList[this.at]) return false;
      GameProxy.friend.getIntimacy(this.at);
      return true;
    },
  });

  override initOptUI(): void {
    this.view.oneKeyGetBtn.onClick(this, () => {
      // Comes before `at` is reset: a second press during a run would otherwise lead back to gifts
      // already refused.
      if (this.taking.isRunning) return;
      this.at = 0;
      if (!Cache.friend.getGiftFriendList.length) notices.roll(Lang.get('没有可领取的礼物'));
      else this.taking.start();
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.FriendGetGiftListUpdate, this, this.showGifts);
    this.addAutoLocalEvent(LocalEventName.FriendSendGiftMapUpdate, this, this.showGifts);
    this.addAutoLocalEvent(LocalEventName.FriendShipNumUpdata, this, this.showPoints);
  }
  override updateAll(): void {
    this.showGifts();
    this.showPoints();
    this.animate();
  }
  private showGifts(): void {
    const { getGiftFriendList: friends } = Cache.friend;
    this.list(friends);
    this.view.giftNumTxt.setVar('giftNum', friends.length);
  }
  private showPoints(): void {
    this.view.friendShipNumTxt.text = String(Cache.friend.friendShipNum);
  }
  override onHide(): void {
    // Ends the claiming and takes its listeners away; no further gift is asked for once the panel
    // is hidden.
    this.taking.stop();
    super.onHide();
  }
}
