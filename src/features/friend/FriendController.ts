/*
 * Connects the server's friend messages to the friend cache and registers the red dots. Two
 * queries fetch the full lists and the gift state, and the other messages report single changes.
 * The handlers mostly pass their data straight on; the cache updates itself and sends the local
 * events, which in turn make the red dots be judged again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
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
} from '#protocol/friend';
import { BaseController } from '#ui/controllers/BaseController';
import { HtmlUtil } from '#ui/parts/HtmlUtil';

export class FriendController extends BaseController {
  /**
   * The judges are handed over unbound, so the caller beside them supplies their this. Each one
   * lists the events that can change its result; the gift dot needs two, as it depends both on the
   * gifts waiting and on the number left. Cache.friend must exist before the controller is
   * created.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.FriendApply]: [
      { caller: Cache.friend, judge: Cache.friend.friendApplyRed },
      [LocalEventName.FriendApplyListUpdate],
    ],
    [PanelType.FriendGetGift]: [
      { caller: Cache.friend, judge: Cache.friend.friendGetGiftRed },
      [LocalEventName.FriendGetGiftListUpdate, LocalEventName.FriendGetGiftLeftUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    const { friend } = Cache;
    this.addQueryMsg(CMD_FRIEND_LIST, (list) => friend.friendListInit(list));
    this.addQueryMsg(CMD_FRIEND_INTIMACY_GIFTS, (gifts) => friend.friendGiftInfoUpdate(gifts));
    // A message without a record is skipped.
    this.addMsg(CMD_FRIEND_UPDATE, (changed) => changed && friend.friendListUpdate(changed));
    this.addMsg(CMD_FRIEND_REMOVED, ({ fromId }) => friend.delInMyFriend(fromId));
    // This message brings only the player, so it is wrapped in a record of the kind the list
    // holds. It goes straight to the applications without passing friendListUpdate.
    this.addMsg(CMD_FRIEND_REQUEST_UPDATE, (miniPlayer) => friend.concatApplyList([record(SFriend, { miniPlayer })]));
    this.addMsg(CMD_FRIEND_ONLINE, ({ fromId, online }) => friend.onFriendOnline(fromId, online));
    this.addMsg(CMD_FRIEND_DECLINE, ({ entityId, playerName }) => {
      notices.roll(`${HtmlUtil.toHtml(playerName)}${Lang.get('拒绝了您的好友申请')}`);
      // Clears the mark of the request, so the player no longer counts as asked.
      friend.setHasApply(entityId, true);
    });
  }
  override addListenerOnInit(): void {
    // Passed on for any change of money, whether or not friendship points are among it.
    Dispatcher.on(NetEventName.MoneyUpdate, this, () => Dispatcher.event(LocalEventName.FriendShipNumUpdata));
  }
}
