import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Refused } from '#net/calls';
import { NetEventName } from '#net/NetEventName';
import { RPC_Mech_Proxy } from '#protocol/mech';
import { NetProxy } from '#protocol/NetProxy';
import type { THeroComment, TPlayerHeroComment } from '#protocol/playerrows';
import type { THeroUpvoteData } from '#protocol/serverrows';
import type { Kind } from '#rules/heroes/mechPieces';

const told = (text: string) => (): void => notices.roll(Lang.get(text));
const raised = (event: LocalEventName) => (): void => Dispatcher.event(event);

/** Requests about a hero's weapon, talents, god equipment and comments. Levels, stars and equipment are in the player's proxy. */
export class HeroProxy {
  lockHero(roleId: number, done: () => void): void {
    NetProxy.player.async_lockHero(this, done, null, roleId);
  }
  heroRebirth(roleId: number): void {
    NetProxy.player.async_rebirthHero(this, null, null, roleId);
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

  // ---- weapons that grow

  upgradeMoNengEquip(roleId: number, uid: number, refused: Refused | null = null): void {
    NetProxy.equip.async_upgradeMoNengEquip(this, told('魔能装备升级成功'), refused, roleId, uid);
  }
  starMoNengEquip(roleId: number, uid: number, refused: Refused | null = null): void {
    NetProxy.equip.async_starMoNengEquip(this, told('魔能装备升星成功'), refused, roleId, uid);
  }
  resetMoNengEquip(uid: number): void {
    NetProxy.equip.async_resetMoNengEquip(this, null, null, uid);
  }
  refreshMoNengShop(): void {
    NetProxy.equip.async_refreshMoNengShop(this, () => Dispatcher.event(NetEventName.MagicEquipShopRefreshSucc), null);
  }
  buyMoNengItem(id: number): void {
    NetProxy.equip.async_buyMoNengItem(this, null, null, id);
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
    RPC_Mech_Proxy.async_refineMech(this, told('洗练成功'), null, roleId, uid);
  }
  godEquipRefineSave(roleId: number, uid: number): void {
    RPC_Mech_Proxy.async_saveRefineMech(this, null, null, roleId, uid);
  }
  godEquipSlotExtend(): void {
    RPC_Mech_Proxy.async_expandMechRecordSlot(this, told('成功开启'), null);
  }
  /** Stores a plan; each piece is sent with the number of its bag. */
  godEquipSaveSlot(roleId: number, plan: number, pieces: Record<number, number>): void {
    const done = (): void => {
      notices.roll(Lang.get('修改方案成功'));
      Dispatcher.event(LocalEventName.HeroGodEquipSaveSuccess);
    };
    RPC_Mech_Proxy.async_saveMechRecordSlot(this, done, null, roleId, plan, pieces);
  }
  godEquipDecompose(uids: number[]): void {
    RPC_Mech_Proxy.async_decomposeMech(this, null, null, uids);
    AudioManager.playUISound('pack_compose');
  }
  godEquipRename(plan: number, name: string): void {
    RPC_Mech_Proxy.async_namedPlan(this, null, null, plan, name);
  }
  godEquipAssemble(roleId: number, plan: number): void {
    RPC_Mech_Proxy.async_assemble(this, told('机甲装配成功!'), null, roleId, plan);
  }

  // ---- what players say

  getHeroComment(
    heroId: number,
    done: (own: TPlayerHeroComment, hero: THeroUpvoteData, comments: THeroComment[]) => void,
  ): void {
    NetProxy.player.async_getHeroCommentInfo(this, done, null, heroId);
  }
  commentHero(heroId: number, content: string, done: () => void): void {
    NetProxy.player.async_heroComment(this, done, null, heroId, content);
  }
  upvoteHero(heroId: number, done: (own: TPlayerHeroComment, hero: THeroUpvoteData) => void): void {
    NetProxy.player.async_upvoteHero(this, done, null, heroId);
  }
  /** Judges a comment: 1 for a like, 0 for a dislike. */
  upvoteComment(heroId: number, id: number, flag: number, done: (own: unknown, comment: THeroComment) => void): void {
    NetProxy.player.async_upvoteComment(this, done, null, heroId, id, flag);
  }
  getHeroRank(heroId: number, done: (rank: number) => void): void {
    NetProxy.player.async_getHeroRank(this, done, null, heroId);
  }
}
