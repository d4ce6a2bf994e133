/*
 * Shows another player's profile and lets the player follow or unfollow them. updateAll first
 * blanks the window and then sends separate requests for the profile, the number of followers and
 * whether the player is one of them; the answers may come in any order, and each is dropped if who
 * has changed. A change of following isn't counted locally: changeFans sends it and then has
 * askFans fetch both values anew.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { dressShowTable } from '#core/tables/t_dress_show';
import { heroTable } from '#core/tables/t_hero';
import { GameProxy } from '#net/GameProxy';
import type { Identity } from '#net/Identity';
import type { SPublicPlayer } from '#protocol/cards';
import type { SPlayerShowInfo, SRoleShowInfo } from '#protocol/player';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { DressType, MEDAL_SLOTS } from '#rules/player/DressType';
import { dressUrl } from '#rules/player/PlayerZoneCache';
import type { Main as Fields } from '#ui/fields/PlayerOtherZone';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { heroesOf } from '../heroList';

/** Another player's profile: companion, title, medals and followers. */
export class PlayerOtherZoneWindow extends BaseWindow<Fields> {
  /**
   * Compared in the callbacks with the identity they were started for.
   */
  private who?: Identity;
  /**
   * Empty until the profile has come, which also keeps the career button from opening its window
   * without a name.
   */
  private playerName = '';
  private heroes: Record<number, SRoleShowInfo> = {};
  /** Whether the player follows them; undefined until the server has answered. */
  private follows?: boolean;

  constructor() {
    super(PackNameEnum.PlayerOtherZone, 'Main');
  }
  override initOptUI(): void {
    const { view } = this;
    const list = view.list_heroes;
    this.loadBg('bg.png', 'loader_bg', PackNameEnum.PlayerZone);
    // a tap before the answer does nothing else
    view.btn_fans.on('click', this, () => view.btn_fans.isDeaf && notices.roll(Lang.get('点击太快')));
    view.btn_fans.onClick(this, this.changeFans);
    view.btn_career.onClick(this, () => {
      const data = this.who && this.playerName ? { entityId: this.who, name: this.playerName } : undefined;
      if (data) ViewManager.showView(ModuleType.PlayerZone, PanelType.PlayerZoneCareerWindow, data);
    });
    view.btn_msg.onClick(this, () => {
      if (this.who) ViewManager.showView(ModuleType.PlayerZone, PanelType.PlayerZoneMsgWindow, this.who);
    });
    list.on('clickItem', this, () => {
      const shown = this.heroes[(list.selectedData as TPlayerRole).roleId];
      if (shown) ViewManager.showView(ModuleType.Common, PanelType.PlayerHeroWindow, shown);
    });
  }
  override updateAll(who: Identity): void {
    this.who = who;
    this.showPlayer();
    this.view.txt_fans.text = '';
    // Only a title to begin with; follows itself stays undefined until askFans gets its answer.
    this.showFollows(false);
    GameProxy.player.getPlayerInfo(who, (info) => this.who === who && this.showInfo(info));
    this.askFans();
  }

  private showInfo(info: SPlayerShowInfo): void {
    // Must run before the two lines below, because showPlayer empties both the hero details and
    // their list.
    this.showPlayer(info.publicPlayer as SPublicPlayer);
    this.heroes = info.roleMap;
    this.view.list_heroes.data = heroesOf(info);
  }
  /** Shows nobody until the answer has come. */
  private showPlayer(player?: SPublicPlayer): void {
    const { view } = this;
    const { name = '', dressShows = {}, equipMedals = [] } = player ?? {};
    this.heroes = {};
    this.playerName = name;
    view.txt_playerName.text = name;
    view.txt_level.text = player ? String(player.level) : '';
    view.txt_numericId.text = player ? String(player.entityId.id) : '';
    // Three cases: blank while nobody is known, the guild's name, or a text saying that there is
    // no guild.
    view.txt_guildName.text = player ? player.guildName || Lang.get('暂未加入联盟') : '';
    // Only a sex of 1 selects page 0; other values, and nobody at all, select page 1.
    view.c_sex.selectedIndex = player?.sex === 1 ? 0 : 1;
    view.avatar.look = dressShows;
    const title = dressShowTable.get(dressShows[DressType.Title] ?? 0);
    view.loader_title.url = title ? dressUrl(title) : '';
    view.list_threeMedalSlots.data = Array.from({ length: MEDAL_SLOTS }, (_, slot) => equipMedals[slot] ?? 0);
    view.list_heroes.data = [];
    this.showCompanion(dressShows[DressType.Companion] ?? 0);
  }
  /**
   * Goes from the dress to its hero. If either row is missing, the default picture appears with no
   * name, no career icon and 0 stars.
   */
  private showCompanion(dressId: number): void {
    const { view } = this;
    const hero = heroTable.get(dressShowTable.get(dressId)?.heroId ?? 0);
    view.loader_assistantHero.url = hero ? HeroUtil.getPictureUrl(hero.id) : URLManager.getHeroPictureUrl('default');
    view.txt_assistantHeroName.text = hero?.name ?? '';
    view.loader_assistantHeroCareer.url = hero ? HeroUtil.getCareerIconUrl(hero.career) : '';
    view.assistantHeroStarting.star = hero?.star ?? 0;
  }

  private askFans(): void {
    const { who, view } = this;
    if (!who) return;
    // Forgets the old state before asking, so that changeFans can't act on it while the answer is
    // under way.
    this.follows = undefined;
    GameProxy.player.getPlayerFansNum(who, (count) => {
      if (this.who === who) view.txt_fans.text = String(count);
    });
    GameProxy.player.getIsFans(who, (follows) => {
      if (this.who !== who) return;
      this.follows = follows;
      this.showFollows(follows);
    });
  }
  private showFollows(follows: boolean): void {
    this.view.c_isFans.selectedPage = follows ? 'yes' : 'no';
    this.view.btn_fans.title = Lang.get(follows ? '取消关注' : '关注');
  }
  private changeFans(): void {
    if (!this.who) return;
    // Without a known state there is nothing to reverse. If follows is false, true is sent, and
    // the other way round.
    if (this.follows === undefined) notices.roll(Lang.get('点击太快'));
    else GameProxy.player.fansOper(this.who, !this.follows, () => this.askFans());
    // The request above has already taken its value from follows. Clearing it now makes a second
    // tap show the notice instead of sending another change, until askFans has brought the new
    // state.
    this.follows = undefined;
  }
}
