/*
 * Shows the card of another player and offers what can be done with them. updateAll takes either a
 * bare identity or a small card: what is known appears at once through showCard, and the server's
 * answer goes through showInfo, which calls showCard again and adds guild and heroes. The buttons
 * read who and card at the moment of the tap, and those that need a name wait until card is there.
 */
import { Cache } from '#core/cache/Cache';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import type { Identity } from '#net/Identity';
import { SMiniPlayer, type SPublicPlayer } from '#protocol/cards';
import type { SPlayerShowInfo, SRoleShowInfo } from '#protocol/player';
import type { TPlayerRole } from '#protocol/playerrows';
import { MEDAL_SLOTS } from '#rules/player/DressType';
import { FriendOper } from '#rules/player/FriendOper';
import type { Main as Fields } from '#ui/fields/PlayerOther';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { heroesOf } from '../heroList';

/** Another player's card: name, line-up, and buttons to chat, befriend or challenge them. */
export class PlayerOtherWindow extends BaseWindow<Fields> {
  /**
   * Also tells whether an answer is still wanted: callbacks compare it with the identity they were
   * started for.
   */
  private who?: Identity;
  /**
   * Undefined while only the identity is known.
   */
  private card?: SMiniPlayer;
  /**
   * Keyed by roleId; a tap on a row of list_role finds the details here.
   */
  private heroes: Record<number, SRoleShowInfo> = {};
  /** A request to become friends was sent since the window opened. */
  private hasAsked = false;

  constructor() {
    super(PackNameEnum.PlayerOther, 'Main');
  }
  override initOptUI(): void {
    const { view } = this;
    view.btn_zone.onClick(this, () => this.who && Dispatcher.raise(LocalEventName.CommonViewPlayerOtherZone, this.who));
    view.btn_black.onClick(this, this.askToBlacken);
    view.btn_add_friend.onClick(this, this.befriend);
    view.list_role.on('clickItem', this, () => {
      const shown = this.heroes[(view.list_role.selectedData as TPlayerRole).roleId];
      if (shown) ViewManager.showView(ModuleType.Common, PanelType.PlayerHeroWindow, shown);
    });
    view.btn_fight.onClick(this, () => {
      // The request needs the name, so a tap before the card is known does nothing.
      if (this.who && this.card) GameProxy.playerPk.requestPk(this.who, this.card.name);
    });
    // players can't be reported yet
    view.btn_inform.visible = false;
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.MyFriendListUpdate, this, this.showTie);
  }
  override updateAll(data: Identity | SMiniPlayer): void {
    const who = data instanceof SMiniPlayer ? data.entityId : data;
    this.who = who;
    this.hasAsked = false;
    const { btn_black, btn_fight, btn_add_friend } = this.view;
    // in rankings the player also finds himself
    const isOther = !EntityUtils.isMySelf(who);
    for (const button of [btn_black, btn_fight, btn_add_friend]) button.visible = isOther;
    this.showCard(data instanceof SMiniPlayer ? data : undefined);
    GameProxy.player.getPlayerInfo(who, (info) => this.who === who && this.showInfo(info));
  }
  /** Shows what the caller already knows; the rest comes with the answer. */
  private showCard(card?: SMiniPlayer): void {
    const { view } = this;
    this.card = card;
    view.txt_playerName.text = card?.name ?? '';
    view.txt_vip.text = card ? `VIP${card.vipLevel}` : '';
    view.txt_combat.text = card ? String(card.combat) : '';
    view.txt_guildName.text = '';
    if (card) view.avatar.miniPlayer = card;
    // Gives MEDAL_SLOTS entries in any case, with 0 for a slot without a medal.
    view.list_wornMedals.data = Array.from({ length: MEDAL_SLOTS }, (_, slot) => card?.equipMedals[slot] ?? 0);
    view.list_role.data = [];
    this.showTie();
  }
  /**
   * Runs with each new card and whenever the friend list changes, so the button's title follows a
   * friendship that begins or ends while the window is open.
   */
  private showTie(): void {
    const isFriend = !!this.who && Cache.friend.isMyFriend(this.who);
    this.view.btn_add_friend.title = Lang.get(isFriend ? '私聊' : '加为好友');
  }
  private showInfo(info: SPlayerShowInfo): void {
    const player = info.publicPlayer as SPublicPlayer;
    // Has to come first: showCard blanks the guild name and the hero list, which are filled below.
    this.showCard(player);
    this.heroes = info.roleMap;
    this.view.txt_guildName.text = player.guildName || Lang.get('暂未加入联盟');
    this.view.list_role.data = heroesOf(info);
  }

  private askToBlacken(): void {
    const { who, card } = this;
    // the question names him
    if (!who || !card) return;
    if (Cache.friend.isInBlackList(who)) {
      notices.roll(Lang.get('对方已在黑名单中'));
      return;
    }
    // A full list refuses the next player: with a maximum of 50, 49 entries still let the question
    // through and 50 don't.
    if (Cache.friend.friendBlackList.length >= Cache.friend.friendBlackNumMax) {
      ErrorCodeConfig.roll(ErrorCodeConfig.getErrorId('BlackListFull')!);
      return;
    }
    const question = Lang.get(
      '被列入黑名单后将无法收到该玩家发出的消息是否确认将{0}列入黑名单\n(若为好友则会把该玩家从好友列表里删除)',
      HtmlUtil.color(HtmlUtil.toHtml(card.name), '#2e6523'),
    );
    const done = (): void => notices.roll(Lang.get('拉黑成功'));
    // who was taken when the button was tapped, so a yes concerns the player named in the question
    // even if the window shows somebody else by then.
    ask(question, () => GameProxy.friend.oper(FriendOper.Blacken, who, done));
  }
  /**
   * One button with two meanings. For a friend it leaves for the private chat, which needs the
   * card as partner; for others it sends a request. It asks the cache again instead of trusting
   * the title.
   */
  private befriend(): void {
    const { who, card } = this;
    const { friend } = Cache;
    if (!who) return;
    if (friend.isMyFriend(who)) {
      if (!card) return;
      this.close();
      ViewManager.hideView(ModuleType.Friend);
      ViewManager.showView(ModuleType.Chat, PanelType.ChatPrivateChannel, { partner: card });
      return;
    }
    const sent = (): void => notices.roll(Lang.get('请求已发送'));
    const asked = (): void => {
      // The window may show another player by now, whose own request must not count as sent.
      if (this.who === who) this.hasAsked = true;
      // some answer at once
      if (friend.isHasApply(who)) sent();
    };
    if (friend.isInBlackList(who)) notices.roll(Lang.get('您已拉黑对方'));
    else if (this.hasAsked) sent();
    else GameProxy.friend.oper(FriendOper.Request, who, asked);
  }
}
