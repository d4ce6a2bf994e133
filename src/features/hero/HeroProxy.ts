/*
 * Sends hero requests to the server's player and equipment services. Each call passes this proxy
 * as its context, then a callback for success, one for refusal, and the request's own arguments
 * last. Nothing here writes to a cache: an outcome goes to the caller's callback, into a rolling
 * notice or out as an event. A null in a callback's place means that this proxy adds nothing for
 * that outcome.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import type { Refused } from '#net/calls';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';
import type { THeroComment, TPlayerHeroComment } from '#protocol/playerrows';
import type { THeroUpvoteData } from '#protocol/serverrows';

/** Requests about a hero's weapon and comments. Those that let heroes grow are in the player's proxy. */
export class HeroProxy {
  /**
   * Just the hero's id is sent and not the wanted state, so a caller can't ask for locked or
   * unlocked.
   */
  lockHero(roleId: number, done: (() => void) | null = null): void {
    NetProxy.player.async_lockHero(this, done, null, roleId);
  }
  /**
   * Neither success nor refusal is handed back, so a caller can't wait for the outcome here.
   */
  heroRebirth(roleId: number): void {
    NetProxy.player.async_rebirthHero(this, null, null, roleId);
  }

  // ---- weapons that grow

  upgradeMoNengEquip(roleId: number, uid: number, refused: Refused | null = null): void {
    // The notice belongs to success alone; a caller that has to undo something after a refusal
    // passes its own callback.
    NetProxy.equip.async_upgradeMoNengEquip(
      this,
      () => notices.roll(Lang.get('魔能装备升级成功')),
      refused,
      roleId,
      uid,
    );
  }
  starMoNengEquip(roleId: number, uid: number, refused: Refused | null = null): void {
    NetProxy.equip.async_starMoNengEquip(this, () => notices.roll(Lang.get('魔能装备升星成功')), refused, roleId, uid);
  }
  resetMoNengEquip(uid: number): void {
    NetProxy.equip.async_resetMoNengEquip(this, null, null, uid);
  }
  refreshMoNengShop(): void {
    // Success is announced and not returned, so whoever shows the shop has to listen for the
    // event.
    NetProxy.equip.async_refreshMoNengShop(this, () => Dispatcher.event(NetEventName.MagicEquipShopRefreshSucc), null);
  }
  buyMoNengItem(id: number): void {
    NetProxy.equip.async_buyMoNengItem(this, null, null, id);
  }

  // ---- what players say

  getHeroComment(
    heroId: number,
    done: (own: TPlayerHeroComment, hero: THeroUpvoteData, comments: THeroComment[]) => void,
  ): void {
    NetProxy.player.async_getHeroCommentInfo(this, done, null, heroId);
  }
  commentHero(
    heroId: number,
    content: string,
    done: (hero: THeroUpvoteData) => void,
    refused: Refused | null = null,
  ): void {
    // The wrapper passes on the first result alone, so done can't come to depend on others.
    NetProxy.player.async_heroComment(this, (hero) => done(hero), refused, heroId, content);
  }
  upvoteHero(heroId: number, done: (own: TPlayerHeroComment, hero: THeroUpvoteData) => void): void {
    NetProxy.player.async_upvoteHero(this, done, null, heroId);
  }
  /** Judges a comment: 1 for a like, 0 for a dislike. */
  upvoteComment(heroId: number, id: number, flag: number, done: (own: unknown, comment: THeroComment) => void): void {
    // The flag goes out as given, so callers have to keep to the two values.
    NetProxy.player.async_upvoteComment(this, done, null, heroId, id, flag);
  }
  getHeroRank(heroId: number, done: (rank: number) => void): void {
    NetProxy.player.async_getHeroRank(this, done, null, heroId);
  }
}
