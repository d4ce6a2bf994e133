/*
 * Takes the server's messages about level, combat, heroes and VIP, writes them to the shared
 * caches and then sends an event. That order matters throughout, because listeners read the caches
 * and mostly get no data with the event. Levels and combat need more than storing: the old value
 * is compared with the new one to decide what the player is shown. Messages about the player are
 * ignored or stored in part until playerInfo exists.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import {
  CMD_ADD_EXP,
  CMD_HERO_BAG_SIZE,
  CMD_HERO_GET,
  CMD_LEVEL_UP,
  CMD_PLAYER_COMBAT_CHANGE,
  CMD_PLAYER_COMBAT_DATA,
  CMD_PLAYER_ROLE_ADD,
  CMD_PLAYER_ROLE_DEL,
  CMD_PLAYER_ROLE_LIST,
  CMD_PLAYER_ROLE_UPDATE,
  type SHeroGets,
  type SLevelUp,
  type SPlayerCombatChange,
} from '#protocol/player';
import { TPlayerRole } from '#protocol/playerrows';
import { CMD_PLAYER_VIP_INFO } from '#protocol/vip';
import { VA_VUD } from '#rules/player/VA_VUD';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ViewDelayManager } from '#ui/views/ViewDelayManager';
import { showGains } from '#widgets/gains';
import { Tip } from '#widgets/Tip';
import { afterMoment } from '#widgets/whenFree';
import { PlayerModule } from './views/PlayerModule';

declare module '#core/events/Dispatcher' {
  interface Events {
    /**
     * Unlike the other events here, this one carries its data, as the old level is gone from the
     * cache by the time it is sent.
     */
    [NetEventName.PlayerLevelUpdate]: [before: number, level: number];
  }
}

/** Milliseconds that a level-up window waits, so that the battle on the screen has ended. */
const LEVEL_UP_DELAY = 2000;

/** Stores what the server sends about the player's level and heroes. */
export class PlayerController extends BaseController {
  protected override readonly takesEmpty = false;
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.PlayerHero]: [
      { caller: Cache.hero, judge: Cache.hero.checkPlayerHeroTip },
      [
        NetEventName.MoneyUpdate,
        NetEventName.PackItemsUpdate,
        NetEventName.PackRoleEquipUpdate,
        NetEventName.FormationUpdate,
        LocalEventName.PlayerHerosUpdated,
      ],
    ],
    [PanelType.PlayerIllustration]: [
      { caller: Cache.player, judge: Cache.player.isRedIllustration },
      [LocalEventName.HeroStoryInfoUpdate, LocalEventName.PlayerHerosUpdated],
    ],
  };

  override initView(): PlayerModule {
    return new PlayerModule();
  }
  override initServer(): void {
    const { player, role } = Cache;
    // Shared by the four messages that change the hero list; it also refreshes both red dots
    // above.
    const herosChanged = (): void => void Dispatcher.event(LocalEventName.PlayerHerosUpdated);
    this.addMsg(CMD_ADD_EXP, ({ exp }) => {
      // This message carries a gain to be added, whereas the level-up message brings the new
      // total.
      if (role.playerInfo) role.playerInfo.exp += exp;
      Dispatcher.event(NetEventName.PlayerExpUpdate);
    });
    this.addMsg(CMD_LEVEL_UP, this.onLevelUp);
    this.addQueryMsg(CMD_PLAYER_COMBAT_DATA, ({ combat }) => this.setCombat(combat));
    this.addQueryMsg(CMD_PLAYER_COMBAT_CHANGE, this.onCombatChange);
    this.addQueryMsg(CMD_PLAYER_ROLE_LIST, (list) => {
      // The full list replaces what was there, while the next three messages change single heroes.
      player.roles = list.roleList as TPlayerRole[];
      player.activeHeros = list.activeHeros;
      herosChanged();
    });
    this.addQueryMsg(CMD_PLAYER_ROLE_ADD, (added) => {
      player.addRole(added);
      // This cache may be absent, hence the optional call; the hero is in the player's list before
      // it is told.
      Cache.fiveStarHero?.heroCame(added);
      herosChanged();
    });
    this.addQueryMsg(CMD_PLAYER_ROLE_UPDATE, ({ updateRoles }) => {
      player.updateRoles(updateRoles as TPlayerRole[]);
      herosChanged();
    });
    this.addQueryMsg(CMD_PLAYER_ROLE_DEL, ({ delRoleIds }) => {
      player.deleteRoles(delRoleIds);
      herosChanged();
    });
    this.addQueryMsg(CMD_PLAYER_VIP_INFO, (info) => {
      role.vipInfo = info;
      Dispatcher.event(NetEventName.PlayerVipUpdate);
    });
    this.addQueryMsg(CMD_HERO_GET, this.onHeroGet);
    this.addQueryMsg(CMD_HERO_BAG_SIZE, (bag) => {
      player.heroBag = bag;
      Dispatcher.event(NetEventName.PlayerHeroBagUpdate);
    });
  }

  private onLevelUp({ level, exp }: SLevelUp): void {
    const info = Cache.role.playerInfo;
    if (!info) return;
    // Must be read before the assignment below, which overwrites it.
    const preLevel = info.level;
    const expChanged = info.exp !== exp;
    Object.assign(info, { level, exp });
    // The experience is compared before it is overwritten, so the event is left out when only the
    // level changed.
    if (expChanged) Dispatcher.event(NetEventName.PlayerExpUpdate);
    VA_VUD.instance.sendLevelUpEventToQN();
    // Counts the level-ups that are still waiting to be shown; the timer takes each one off again.
    Cache.role.levelUps++;
    // a caller of its own each time: the next level may come before this one is told
    timer.once(LEVEL_UP_DELAY, {}, () => {
      // The levels come from this call's own variables. If 10 to 11 and 11 to 12 arrive within the
      // delay, each window shows its own pair, though the cache already says 12.
      Cache.role.levelUps--;
      const show = (): void =>
        ViewDelayManager.instance.showView(ModuleType.Player, PanelType.PlayerLevelUpWindow, { preLevel, level });
      // a level that comes with the sign-in would be closed by the first screen
      if (ViewManager.ground === undefined) afterMoment({}, show);
      else show();
      Dispatcher.raise(NetEventName.PlayerLevelUpdate, preLevel, level);
    });
  }

  private onCombatChange(change: SPlayerCombatChange): void {
    const { playerInfo, isPartyBack } = Cache.role;
    if (!playerInfo) return;
    // Kept because setCombat overwrites it. A rise from 1000 to 1250 shows a gain of 250; a fall
    // is stored without a tip, and so is a rise while isPartyBack is set.
    const before = playerInfo.combat;
    if (change.combat > before && !isPartyBack) Tip.showFightAdd(before, change.combat - before);
    this.setCombat(change.combat);
  }
  private setCombat(combat: number): void {
    // The event goes out even without playerInfo, so listeners can't take its presence for
    // granted.
    if (Cache.role.playerInfo) Cache.role.playerInfo.combat = combat;
    Dispatcher.event(NetEventName.PlayerCombatUpdate);
  }

  private onHeroGet({ gets }: SHeroGets): void {
    // The message names just hero and star, so rows are made up at level 1 for display. They
    // aren't added to the player's heroes here; the role messages do that.
    const heroes = gets.map(({ heroId, star }) => record(TPlayerRole, { heroId, star, level: 1 }));
    showGains(new Map(), heroes);
  }
}
