/*
 * Sends the trail's requests to the server and turns the answers into cache state and events. A
 * screen or the controller calls a method here and gets nothing back; it learns the outcome from
 * the matching event on Dispatcher. Where an answer changes what Cache.trail knows about lent and
 * hired heroes, the cache is written first and the event raised afterwards, so listeners read the
 * new state.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { EntityUtils } from '#core/values/EntityUtils';
import type { Identity } from '#net/Identity';
import { Network } from '#net/Network';
import { RPC_Endless_Proxy, type SEndlessFriendHero, type SEndlessHero } from '#protocol/endless';

/**
 * Ties each event of this proxy to the data it carries, so that raising or hearing it with other
 * arguments fails to compile.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.TrailSupportSuccess]: [roleId: number];
    [LocalEventName.TrailGetMySupportSuccess]: [hero: SEndlessHero];
    [LocalEventName.TrailGetFriendSupportSuccess]: [heroes: SEndlessFriendHero[]];
    [LocalEventName.TrailEmployFriendSuccess]: [who: Identity];
    [LocalEventName.TrailUnEmployFriendSuccess]: [who: Identity];
    [LocalEventName.TrailGetFirstRewardSuccess]: [floor: number];
  }
}

export class TrailProxy {
  enter(skillId: number, place: number): void {
    // Passing a handler of its own means that this request must show the error itself. The fresh
    // list of friends then also corrects the hired hero in the cache.
    const refused = (code: number, text: string): void => {
      Network.showErrorMsg(code, text);
      // the hired hero may have left: the next line-up offers only who is still there
      this.getFriendSupport();
    };
    RPC_Endless_Proxy.async_enterCopy(this, null, refused, skillId, place);
  }
  getFirstReward(floor: number): void {
    // The answer carries no floor, so the event repeats the one that was asked for.
    const done = (): void => Dispatcher.raise(LocalEventName.TrailGetFirstRewardSuccess, floor);
    RPC_Endless_Proxy.async_getFirstReward(this, done, null, floor);
  }
  /** Claims the rewards of the finished climb. */
  getCompleteReward(isExit = false): void {
    RPC_Endless_Proxy.async_getLayerReward(this, null, null, isExit);
  }
  support(roleId: number): void {
    const done = (): void => {
      Cache.trail.isHadSupport = true;
      Dispatcher.raise(LocalEventName.TrailSupportSuccess, roleId);
    };
    RPC_Endless_Proxy.async_support(this, done, null, roleId);
  }
  getFriendSupport(): void {
    const done = (heroes: SEndlessFriendHero[], hired: Identity): void => {
      // The answer names the hired hero only by identity; his data has to be found among the
      // offered heroes. Without an identity the cached hero is cleared. One who is hired but not
      // in the list leaves the cached hero as he was.
      const known = heroes.find(({ entityId }) => EntityUtils.isSameEntity(entityId, hired));
      if (!hired.id) Cache.trail.employFriendHero = undefined;
      else if (known) Cache.trail.employFriendHero = known;
      Dispatcher.raise(LocalEventName.TrailGetFriendSupportSuccess, heroes);
    };
    RPC_Endless_Proxy.async_getFriendSupport(this, done, null);
  }
  getMySupport(): void {
    const done = (hero: SEndlessHero): void => {
      // A heroId of 0 means that the player lends no hero yet.
      Cache.trail.isHadSupport = hero.heroId > 0;
      Dispatcher.raise(LocalEventName.TrailGetMySupportSuccess, hero);
    };
    RPC_Endless_Proxy.async_getMySupport(this, done, null);
  }
  employ(who: Identity): void {
    const done = (): void => Dispatcher.raise(LocalEventName.TrailEmployFriendSuccess, who);
    RPC_Endless_Proxy.async_employ(this, done, null, who);
  }
  /**
   * The request doesn't say who is dismissed; `who` only travels on to the listeners.
   */
  unEmploy(who: Identity): void {
    const done = (): void => Dispatcher.raise(LocalEventName.TrailUnEmployFriendSuccess, who);
    RPC_Endless_Proxy.async_unEmploy(this, done, null);
  }
}
