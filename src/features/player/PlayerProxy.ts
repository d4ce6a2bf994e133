import { Cache } from '#core/cache/Cache';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { Identity } from '#net/Identity';
import { record } from '#net/records';
import { RPC_Fans_Proxy } from '#protocol/friend';
import { RPC_Mech_Proxy } from '#protocol/mech';
import { NetProxy } from '#protocol/NetProxy';
import type { SPlayerShowInfo, SRoleShowInfo } from '#protocol/player';
import { TPlayerRole } from '#protocol/playerrows';
import type { Kind } from '#rules/heroes/mechPieces';
import { ViewManager } from '#ui/ViewManager';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.HeroEquipSuccess]: [roleId: number];
    [LocalEventName.HeroExtendBagSuccess]: [extendCount: number];
  }
}

const raised = (event: LocalEventName) => (): void => Dispatcher.event(event);

/** Requests about the player and the development of their heroes. */
export class PlayerProxy {
  /** Renames the player. `done` gets whether it worked; the reason of a refusal is shown. */
  rename(name: string, sex: number, done: (isDone: boolean) => void): void {
    const renamed = (): void => {
      if (Cache.role.playerInfo) Object.assign(Cache.role.playerInfo, { name, sex });
      Dispatcher.event(LocalEventName.PlayerRenameSuccess);
      done(true);
    };
    const refused = (code: number): void => {
      ErrorCodeConfig.roll(code);
      done(false);
    };
    NetProxy.game.async_rename(this, renamed, refused, 0, name, sex);
  }
  getPlayerFansNum(who: Identity, done: (count: number) => void): void {
    RPC_Fans_Proxy.async_getFansNum(this, done, null, who);
  }
  /** Nobody has asked to see them, so a refusal isn't shown: then there are none. */
  getMyFansList(done: (fans: Identity[]) => void): void {
    RPC_Fans_Proxy.async_getFansInfo(this, done, () => done([]));
  }
  /** Whether the player follows somebody. */
  getIsFans(who: Identity, done: (follows: boolean) => void): void {
    RPC_Fans_Proxy.async_getRelation(this, done, null, who);
  }
  /** `after` is called whether it worked or not. */
  fansOper(who: Identity, follows: boolean, after: () => void): void {
    const done = (): void => {
      notices.roll(Lang.get(follows ? '关注成功' : '取消关注成功'));
      after();
    };
    RPC_Fans_Proxy.async_oper(this, done, after, who, follows);
  }

  getPlayerInfo(who: Identity, done: (info: SPlayerShowInfo) => void): void {
    NetProxy.game.async_showPlayerInfo(this, done, null, who);
  }
  getPlayerRoleInfo(
    who: Identity,
    roleId: number,
    done: (info: SRoleShowInfo) => void,
    failed: (code: number) => void,
  ): void {
    NetProxy.game.async_showPlayerRoleInfo(this, done, failed, who, roleId);
  }

  upgradeRole(roleId: number, count = 1): void {
    const done = (): void => Dispatcher.raise(LocalEventName.HeroUpgradeSuccess, roleId);
    NetProxy.player.async_upgradeRole(this, done, null, roleId, count);
  }
  stageRole(roleId: number): void {
    const done = (): void => Dispatcher.raise(LocalEventName.HeroStageSuccess, roleId);
    NetProxy.player.async_stageRole(this, done, null, roleId);
  }
  /** The attributes that the next stage adds, by their codes. */
  getNextStageAttr(roleId: number, done: (gains: Record<number, number>) => void): void {
    NetProxy.player.async_getNextStageAttr(this, done, null, roleId);
  }
  /** Puts equipment on, by slot; 0 takes off the piece of the slot. */
  equip(roleId: number, pieces: Record<number, number>): void {
    const done = (): void => {
      Dispatcher.raise(LocalEventName.HeroEquipSuccess, roleId);
      if (!Object.values(pieces).includes(0)) AudioManager.playUISound('equip_success');
    };
    NetProxy.equip.async_equip(this, done, null, roleId, pieces);
  }
  /** Raises a hero's star. The given heroes are consumed: copies of the same hero, heroes of its race, or any. */
  starRole(
    roleId: number,
    same: number[],
    ofRace: number[],
    any: number[],
    raceProps: Record<number, number>,
    anyProps: Record<number, number>,
  ): void {
    const role = Cache.player.getRole(roleId)!;
    const before = record(TPlayerRole, role);
    const attributes = Cache.hero.attributesOf(role);
    const done = (): void => {
      Cache.player.deleteRoles([...same, ...ofRace, ...any].filter((id) => id !== roleId));
      Cache.hero.forgetStarChoice();
      notices.roll(Lang.get('升星成功'));
      Dispatcher.event(LocalEventName.HeroStarSuccess);
      ViewManager.showView(ModuleType.Hero, PanelType.HeroStarSucceedWindow, { before, attributes });
    };
    NetProxy.player.async_starRole(this, done, null, roleId, same, ofRace, raceProps, any, anyProps);
  }
  /** Takes heroes apart; `done` gets the items that they became. */
  sacrificeHero(roleIds: number[]): void {
    const done = (gains: Record<number, number>): void => {
      notices.roll(Lang.get('分解成功'));
      Dispatcher.raise(LocalEventName.HeroSacrificeSuccess, gains);
    };
    NetProxy.player.async_sacrificeHero(this, done, null, roleIds);
  }
  setAutoDecomposeHero(isAuto: boolean, refused: () => void): void {
    const done = (): void => {
      Cache.player.isAutoDecomposeHero = isAuto;
    };
    const failed = (code: number, text: string): void => {
      ErrorCodeConfig.showMsg(code, text);
      refused();
    };
    NetProxy.player.async_setAutoSacrifice(this, done, failed, Number(isAuto));
  }
  /** Turns a hero into another one of the same race, consuming copies of that one. */
  replaceHero(roleId: number, consumed: number[], done: () => void): void {
    NetProxy.player.async_replaceHero(this, done, null, roleId, consumed);
  }
  heroDegeneration(roleId: number, toStar: number): void {
    const done = (): void => {
      notices.roll(Lang.get('英雄回退成功'));
      Dispatcher.event(LocalEventName.HeroReturnSuccess);
    };
    NetProxy.player.async_heroDegeneration(this, done, null, roleId, toStar);
  }
  /** A hero at the highest level of a star: attributes by their codes, combat power, skills. */
  getTujianAttr(
    heroId: number,
    star: number,
    done: (attributes: Record<number, number>, combat: number, skills: number[]) => void,
  ): void {
    this.getHeroAttr(heroId, star, done);
  }
  /** The same for whoever deals with a refusal himself. */
  getHeroAttr(
    heroId: number,
    star: number,
    succeed: (attributes: Record<number, number>, combat: number, skills: number[]) => void,
    failed: ((code: number, text: string) => void) | null = null,
  ): void {
    NetProxy.player.async_getStarNumTujianAttr(this, succeed, failed, heroId, star);
  }
  /** What a monster can do: attributes by their codes, and skills. */
  getMonsterInfo(
    monsterId: number,
    star: number,
    level: number,
    done: (attributes: Record<number, number>, skills: number[]) => void,
  ): void {
    NetProxy.player.async_getMonsterInfo(this, done, null, monsterId, star, level);
  }
  extendHeroBag(): void {
    const done = (): void =>
      Dispatcher.raise(LocalEventName.HeroExtendBagSuccess, Cache.player.heroBag?.extendCount ?? 0);
    NetProxy.player.async_extendHeroBag(this, done, null);
  }

  // ---- talents

  /** Learns a talent in an empty slot, or raises the one that is there. */
  upgradeTalent(roleId: number, series: number, slot: number, done?: () => void): void {
    const learned = (): void => {
      Dispatcher.event(LocalEventName.HeroUpgradeTalentSuccess);
      done?.();
    };
    NetProxy.player.async_upgradeTalent(this, learned, null, roleId, series, slot);
  }
  forgetTalent(roleId: number, slot: number): void {
    NetProxy.player.async_forgetTalent(this, raised(LocalEventName.HeroForgetTalentSuccess), null, roleId, slot);
  }

  // ---- god equipment; hero 0 stands for a piece in the bag

  /** Puts pieces on, by slot; 0 takes off the piece of the slot. */
  godEquipDress(roleId: number, pieces: Record<number, number>): void {
    RPC_Mech_Proxy.async_dress(this, raised(LocalEventName.HeroGodEquipSuccess), null, roleId, pieces);
  }
  godEquipLocked(roleId: number, uid: number, line: number, kind: Kind): void {
    RPC_Mech_Proxy.async_lockedRefineType(this, null, null, roleId, uid, line, kind);
  }
  godEquipRefine(roleId: number, uid: number): void {
    RPC_Mech_Proxy.async_refineMech(this, () => notices.roll(Lang.get('洗练成功')), null, roleId, uid);
  }
  godEquipRefineSave(roleId: number, uid: number): void {
    RPC_Mech_Proxy.async_saveRefineMech(this, null, null, roleId, uid);
  }
  godEquipSlotExtend(): void {
    RPC_Mech_Proxy.async_expandMechRecordSlot(this, () => notices.roll(Lang.get('成功开启')), null);
  }
  /** Stores a plan; each piece is sent with the number of its bag. */
  godEquipSaveSlot(roleId: number, plan: number, pieces: Record<number, number>): void {
    const done = (): void => {
      notices.roll(Lang.get('修改方案成功'));
      Dispatcher.event(LocalEventName.HeroGodEquipSaveSuccess);
    };
    RPC_Mech_Proxy.async_saveMechRecordSlot(this, done, null, roleId, plan, pieces);
  }
  /** Breaks pieces up for what can be made of them. */
  godEquipCompose(uids: number[]): void {
    RPC_Mech_Proxy.async_decomposeMech(this, raised(LocalEventName.HeroGodEquipSuccess), null, uids);
    AudioManager.playUISound('pack_compose');
  }
  godEquipRename(plan: number, name: string): void {
    RPC_Mech_Proxy.async_namedPlan(this, null, null, plan, name);
  }
  godEquipAssemble(roleId: number, plan: number): void {
    RPC_Mech_Proxy.async_assemble(this, () => notices.roll(Lang.get('机甲装配成功!')), null, roleId, plan);
  }
}
