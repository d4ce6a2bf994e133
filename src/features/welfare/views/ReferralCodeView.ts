/*
 * Shows the player's referral code with its rewards on one tab and the invited friends on the
 * other. Opening, a tab press and a reward push all end in updateBaseInfo, which draws the rewards
 * from the cache and asks the server for the friends. Their answer comes later and is drawn
 * separately, so it has to check which tab is open by then. The code itself is requested once, at
 * setup.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { type ReferralRewardRow, referralRewardTable } from '#core/tables/t_referral_reward';
import { Color } from '#core/values/Color';
import type { ButtonState } from '#engine/interface/GButton';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SMiniPlayer } from '#protocol/cards';
import { POWER } from '#rules/welfare/referral';
import type {
  ReferralCodeView as Fields,
  ReferralFriendItem as FriendFields,
  ReferralCodeItem as ItemFields,
  ReferralCodeTabItem as TabFields,
} from '#ui/fields/Welfare';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { showReward } from '#widgets/cells/rewardCells';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/**
 * The button sends the row's id, and the cell changes only when the pushed reward info makes the
 * view set its list again.
 */
export class ReferralCodeItem extends ListRenderer<ReferralRewardRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_claim.onClick(this, () => GameProxy.welfare.getReferralReward(this.getData()!.id));
  }
  override setData(row: ReferralRewardRow): void {
    super.setData(row);
    if (!row) return;
    const { txt_condition, txt_progress, btn_claim } = this.view;
    const { id, kind, threshold, count } = row;
    const waits = !!Cache.welfare.isCanGetReferralCode(id);
    const isDone = !!Cache.welfare.isHasGetReferralCode(row);
    txt_condition.text = Lang.get(kind === POWER ? '招募用户战力达{0}' : '招募用户VIP达{0}级', threshold);
    // Progress is the number of friends who count for this reward against the number needed, for
    // example (3/5).
    txt_progress.text = `(${Cache.welfare.getReferralCount(id)}/${count})`;
    // A reward that waits is tested first, so it shows as claimable whatever the claimed flag
    // says; with neither, it is locked.
    showReward(this, row.rewards, waits ? 'claimable' : isDone ? 'claimed' : 'locked');
    RedTipUtil.setCompRedTip(btn_claim, waits);
  }
}
/**
 * Shows a friend from the data in the friend list answer; chat and the player's details both
 * receive that same object.
 */
export class ReferralFriendItem extends ListRenderer<SMiniPlayer, FriendFields> {
  override initOptUI(): void {
    this.view.btn_privateChat.onClick(this, this.onChat);
    this.view.avatar.on('click', this, this.onHero);
  }
  override setData(friend: SMiniPlayer): void {
    super.setData(friend);
    if (!friend) return;
    const { view } = this;
    const server = HtmlUtil.color(`[${friend.entityId.server}${Lang.get('服')}]`, Color.Color_17);
    view.txt_vipLevel.text = String(friend.vipLevel);
    // The server tag is already markup, so the name, which a player chose, goes through toHtml
    // before it is joined to it.
    view.txt_serverName.text = server + HtmlUtil.toHtml(friend.name);
    view.txt_combat.text = String(friend.combat);
    view.avatar.look = friend.dressShows;
  }
  /**
   * The friend is added to the chat list before the private channel opens with them as partner,
   * and the friend module is closed first.
   */
  private onChat(): void {
    const partner = this.getData()!;
    Cache.chat.pushChatFriendList(partner);
    ViewManager.hideView(ModuleType.Friend);
    ViewManager.showView(ModuleType.Chat, PanelType.ChatPrivateChannel, { partner });
  }
  private onHero(event: PointerEvent2D): void {
    // Keeps the press on the picture from reaching the cell around it as well.
    event.stopped = true;
    Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, this.getData()!);
  }
}
export class ReferralCodeTabItem extends ListRenderer<{ text: string }, TabFields> {
  /**
   * An empty cell gets an empty caption, so this one needs no early return.
   */
  override setData(tab: { text: string }): void {
    super.setData(tab);
    this.view.txt_caption.text = tab?.text ?? '';
  }
  /**
   * Only the state 'up' has the darker caption colour; every other state, such as a selected tab,
   * is white.
   */
  override setState(state: ButtonState): void {
    super.setState(state);
    this.view.txt_caption.color = state === 'up' ? Color.Color_11 : Color.White;
  }
}

/** Friends who have entered the player's code, and the rewards when they reach certain levels. */
export class ReferralCodeView extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('referralCodeBg.jpg');
    view.list_referralRewards.animateType = ListAnimation.FlyUp;
    view.list_referredFriends.animateType = ListAnimation.FlyUp;
    view.list_tab.data = ['我的推荐码', '已推荐好友'].map((text) => ({ text: Lang.get(text) }));
    view.list_tab.on('clickItem', this, this.updateBaseInfo);
    // Cleared first, so the field stays blank until the code arrives.
    view.txt_myReferralCode.text = '';
    GameProxy.welfare.getMyReferralCode((code) => {
      view.txt_myReferralCode.text = code;
    });
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ReferralCodeRewardInfoUpdate, this, this.updateBaseInfo);
  }
  override updateAll(): void {
    this.view.list_tab.setSelectedIndex(0);
    this.updateBaseInfo();
  }
  /**
   * The friends are requested on both tabs, because their answer also fills in the number of
   * invited friends.
   */
  private updateBaseInfo(): void {
    const { view } = this;
    const isCode = view.list_tab.selectedIndex === 0;
    view.c_state.selectedPage = isCode ? 'code' : 'friends';
    // Hidden until the answer shows that there really are no friends; otherwise it would appear
    // while the list is still loading.
    view.emptySign.visible = false;
    if (isCode) {
      // Without referral info the list stays empty, so no reward is shown as locked before its
      // state is known.
      view.list_referralRewards.data = Cache.welfare.referralCodeInfo ? this.rewards : null;
      view.list_referralRewards.doAnimateShow();
    } else view.list_referredFriends.data = null;
    RedTipUtil.setCompRedTip(view.list_tab.itemAt(0) as ReferralCodeTabItem, Cache.welfare.isRedReferralCode());
    GameProxy.welfare.getReferralFriend((friends) => this.onGetFriendList(friends));
  }
  /** Rewards that can be claimed first, claimed ones last. */
  private get rewards(): ReferralRewardRow[] {
    // Smaller places come first: 0 for claimable, 1 for not yet reached, and 2 for claimed, as the
    // claimed flag of 1 is added to 1.
    const place = (row: ReferralRewardRow): number =>
      Cache.welfare.isCanGetReferralCode(row.id) ? 0 : 1 + Cache.welfare.isHasGetReferralCode(row);
    // The copy is needed because sort works in place and would otherwise reorder the array it was
    // given. Rows with the same place keep the table's order.
    return [...referralRewardTable.all()].sort((a, b) => place(a) - place(b));
  }
  private onGetFriendList(friends?: SMiniPlayer[]): void {
    if (!friends) return;
    const { view } = this;
    const count = HtmlUtil.color(friends.length, Color.Color_12);
    view.txt_invitedFriends.text = `${Lang.get('已邀请好友：')}${count}${Lang.get('人')}`;
    // The player may have changed tabs while the request was under way. The count above is valid
    // on either tab, but the list and the empty sign belong to the friends page alone.
    if (view.c_state.selectedPage !== 'friends') return;
    view.list_referredFriends.data = friends;
    view.emptySign.visible = !friends.length;
    view.list_referredFriends.doAnimateShow();
  }
}
