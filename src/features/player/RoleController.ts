/*
 * Listens for six server messages and writes what they carry into the shared caches, then raises
 * events for some of them so that screens can redraw. Full combat data is kept by hero id in
 * `roleCombatDataDict`; a later change is written into that same stored object. A change for a
 * hero without stored data still reaches `Cache.player`, and its earlier power counts as 0.
 */
import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_PLAYER_CONFIG,
  CMD_PLAYER_LOGIN_DATA,
  CMD_PLAYER_PLAYER,
  CMD_ROLE_COMBAT_CHANGE,
  CMD_ROLE_COMBAT_DATA,
  type SPlayerLoginData,
  type SRoleCombatChange,
  type SRoleCombatData,
} from '#protocol/player';
import type { TPlayer } from '#protocol/playerrows';
import { CMD_WORLD_LEVEL, type SWorldLevel } from '#protocol/session';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import type { TestOption } from '#rules/player/RoleCache';
import { VA_VUD } from '#rules/player/VA_VUD';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { Tip } from '#widgets/Tip';

/** Stores what the server sends about the player's account and the attributes of their heroes. */
export class RoleController extends BaseController {
  protected override readonly takesEmpty = false;

  override initServer(): void {
    this.addMsg(CMD_PLAYER_PLAYER, this.onPlayer);
    this.addMsg(CMD_PLAYER_LOGIN_DATA, this.onLoginData);
    this.addMsg(CMD_PLAYER_CONFIG, (config) => {
      Cache.setting.cfg = config;
    });
    this.addMsg(CMD_ROLE_COMBAT_DATA, this.onCombatData);
    this.addMsg(CMD_ROLE_COMBAT_CHANGE, this.onCombatChange);
    this.addMsg(CMD_WORLD_LEVEL, this.onWorldLevel);
  }

  private onPlayer(player: TPlayer): void {
    Cache.role.playerInfo = player;
    ClockManager.inst.roleCreateDate = new Date(player.gameDt);
    PhpPoint.send(Point.loginGameSuccess);
    VA_VUD.instance.sendLoginEventToQN();
    Dispatcher.event(NetEventName.PlayerDataUpdate);
  }
  private onLoginData({ entityId, testStr }: SPlayerLoginData): void {
    Cache.role.entityId = entityId;
    // Text that can't be parsed is only logged: `testList` keeps its former value and the update
    // event below still goes out.
    try {
      if (testStr) Cache.role.testList = JSON.parse(testStr) as TestOption[];
    } catch {
      Framework.logError('服务器测试接口有问题');
    }
    Dispatcher.event(NetEventName.PlayerLoginDataUpdate);
  }

  private onCombatData(data: SRoleCombatData): void {
    Cache.role.roleCombatDataDict.set(data.roleId, data);
    Cache.player.updateRoleCombatData(data);
  }
  private onCombatChange(change: SRoleCombatChange): void {
    const known = Cache.role.roleCombatDataDict.get(change.roleId);
    // Has to be read before the assignment below, which overwrites the power in the very object
    // that `known` points to.
    const before = known?.combat ?? 0;
    if (known) {
      known.combat = change.combat;
      for (const [code, value] of Object.entries(change.diffAttr)) {
        // Codes without a field in `attrMap` are skipped; for the others the value sent replaces
        // the stored one.
        const field = AttrUtil.attrMap[Number(code)];
        if (field) known.fightAttr[field] = value;
      }
    }
    Cache.player.updateRoleCombatData(change);
    this.showLift(change, before);
    Dispatcher.event(NetEventName.RoleCombatDataUpdate);
  }
  /** Tells how far the stele has raised the hero whom the player has just put into a slot. */
  private showLift({ roleId, combat }: SRoleCombatChange, before: number): void {
    const role = Cache.player.getRole(roleId);
    if (!role || roleId !== Cache.stele?.upLevelRoleId) return;
    ViewManager.showView(ModuleType.Stele, PanelType.SteleHeroUpLevelWindow, role);
    // From 900 to 1000 the tip gets 900 and 100. Without stored data a power of 9 gives 0 and 9; a
    // power that stayed equal or fell gives no tip.
    if (combat > before) Tip.showFightAdd(before, combat - before);
  }
  private onWorldLevel({ worldLevel }: SWorldLevel): void {
    Cache.role.hear('worldLevel', worldLevel, NetEventName.WorldLevelUpdate);
  }
}
