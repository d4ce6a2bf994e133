/*
 * Fills a friend tab's list and shows the empty-list text and picture when nobody is in it.
 */
import type { GObject } from '#engine/interface/GObject';
import type { SFriend } from '#protocol/friend';
import { type GList, ListAnimation } from '#ui/parts/GList';
import { BaseTabView } from '#ui/views/BaseTabView';

interface Shared {
  friendList: GList;
  png_null: GObject;
  txt_tip: GObject;
}

/** A tab with a list of players, or a text when there are none. */
export abstract class FriendPanel<Fields extends Shared> extends BaseTabView<Fields> {
  protected list(friends: readonly SFriend[]): void {
    const view = this.view as Shared;
    // The list gets a copy, so later changes to the cache's array reach it only through another
    // call.
    view.friendList.setVirtualData([...friends]);
    view.png_null.visible = view.txt_tip.visible = !friends.length;
  }
  protected animate(): void {
    const { friendList } = this.view as Shared;
    // The type is chosen before the animation starts.
    friendList.animateType = ListAnimation.FadeIn;
    friendList.doAnimateShow();
  }
}
