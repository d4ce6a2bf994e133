/*
 * Sends the requests of the Thunder module and spreads their replies. Plain queries hand the
 * answer to the caller's callback, while requests that change the run update `Cache.thunder` on
 * success and may raise an event so that the map follows. A place is addressed by its point and
 * index. Each call passes the success handler before the refusal handler, and `fightRival` and
 * `employ` are the ones that supply their own refusal handler.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Refused } from '#net/calls';
import type { Identity12 } from '#net/Identity';
import { Network } from '#net/Network';
import type { SEmployInfo, SEmployPos, SRivalPlayerInfo } from '#protocol/pvp';
import { RPC_Thunder_Proxy, type SThunderShop } from '#protocol/thunder';
import { FLOORS, type ThunderPlace } from '#rules/copies/thunder';

/** Requests about the map. */
export class ThunderProxy {
  /** The other places of the row have closed with the press: they open again. */
  private readonly refused: Refused = (code, text) => {
    Network.showErrorMsg(code, text);
    Dispatcher.event(LocalEventName.ThunderPointStatusUpdate);
  };

  getThunderInfo(): void {
    const done = (info: typeof Cache.thunder.thunderInfo): void =>
      Cache.thunder.hear('thunderInfo', info, LocalEventName.ThunderInfoUpdate);
    RPC_Thunder_Proxy.async_getThunderInfo(this, done, null);
  }

  getRivalInfo(
    { point, index }: ThunderPlace,
    told: (rival: SRivalPlayerInfo, own: number, base: number) => void,
  ): void {
    RPC_Thunder_Proxy.async_getRivalInfo(this, told, null, point, index);
  }
  fightRival({ point, index }: ThunderPlace): void {
    // Success needs no handler here, since the end of the battle arrives as a message of its own,
    // which the controller turns into the result.
    RPC_Thunder_Proxy.async_fightRival(this, null, this.refused, point, index);
  }
  setEmployArrange(employs: SEmployPos[]): void {
    RPC_Thunder_Proxy.async_setEmployArrange(this, null, null, employs);
  }
  getHeroLife(told?: () => void): void {
    // The lives have to be stored before `newcomers` is read, because that list depends on the
    // heroes just reported. `told` runs without waiting for the combat queries, so a caller can
    // find the power of a new hero still absent.
    const done = (lives: Parameters<typeof Cache.thunder.updateHeroLife>[0]): void => {
      Cache.thunder.updateHeroLife(lives);
      // One query goes out for each newcomer, and its answer is kept under the hero's tag.
      for (const who of Cache.thunder.newcomers)
        this.queryEmploy(who, ({ combat }) => Cache.thunder.hiredCombat.set(who.tag, combat));
      told?.();
    };
    RPC_Thunder_Proxy.async_getHeroLife(this, done, null);
  }

  getEmployInfo({ point, index }: ThunderPlace, told: (heroes: SEmployInfo[]) => void): void {
    RPC_Thunder_Proxy.async_getEmployInfo(this, told, null, point, index);
  }
  employ(place: ThunderPlace, who: Identity12): void {
    // The refresh of the lives is merely sent in here. The place is marked and the rest of its row
    // closed at once, without waiting for that reply.
    const done = (): void => {
      notices.roll(Lang.get('英雄加入我方队伍，可在英雄列表查看'));
      // the next line-up can choose him by his power at once
      this.getHeroLife();
      Cache.thunder.updateCurrentPointStatus(place);
      Dispatcher.raise(LocalEventName.ThunderOnlyShowRowPoint, { point: place.point, index: place.index });
    };
    RPC_Thunder_Proxy.async_employ(this, done, this.refused, place.point, place.index, who);
  }
  queryEmploy(who: Identity12, told: (hero: SEmployInfo) => void): void {
    RPC_Thunder_Proxy.async_queryEmploy(this, told, null, who);
  }
  /** The other places of the row stay open if the server refuses. */
  private healed(place: ThunderPlace, tip: string): () => void {
    // The caller gets a handler that is run on success, so the row is not closed at the moment of
    // the request. `spring` and `recover` share it and differ in the tip and the call.
    return () => {
      Dispatcher.raise(LocalEventName.ThunderZhaItem, place);
      notices.roll(Lang.get(tip));
      Cache.thunder.updateCurrentPointStatus(place);
    };
  }
  spring(place: ThunderPlace): void {
    const done = this.healed(place, '所有英雄回复血量成功');
    RPC_Thunder_Proxy.async_spring(this, done, null, place.point, place.index);
  }
  recover(place: ThunderPlace): void {
    const done = this.healed(place, '复活成功');
    RPC_Thunder_Proxy.async_recover(this, done, null, place.point, place.index);
  }

  getTransferReward(place: ThunderPlace): void {
    const done = (): void => {
      // The explicit 1 matters: without a second argument the place would get status 2, as it does
      // after a hire.
      Cache.thunder.updateCurrentPointStatus(place, 1);
      // On lower floors the reward just changes the status; on the last one, where the floor
      // equals `FLOORS`, it also ends the run.
      if (Cache.thunder.floor === FLOORS) Dispatcher.event(LocalEventName.ThunderComplete);
    };
    RPC_Thunder_Proxy.async_getTransferReward(this, done, null, place.point, place.index);
  }
  transfer({ point, index }: ThunderPlace): void {
    // When everything is complete there is no further floor to load, so the reload is skipped. The
    // outer `void` discards the value of the expression.
    const done = (): void => void (Cache.thunder.isAllComplete || this.getThunderInfo());
    RPC_Thunder_Proxy.async_transfer(this, done, null, point, index);
  }

  getRandomSkills(told: (skills: number[]) => void): void {
    RPC_Thunder_Proxy.async_getRandomSkills(this, told, null);
  }
  getSkills(told: (skills: number[]) => void): void {
    const done = (skills: number[]): void => {
      // The list is cached before the callback runs, so `told` may already read it from
      // `Cache.thunder.skills`.
      Cache.thunder.skills = skills;
      told(skills);
    };
    RPC_Thunder_Proxy.async_getSkills(this, done, null);
  }
  chooseSkill(skill: number, place: ThunderPlace): void {
    // The server gets the skill alone; the place serves to mark the point locally after success.
    RPC_Thunder_Proxy.async_chooseSkill(this, () => Cache.thunder.updateCurrentPointStatus(place), null, skill);
  }
  propRecover(healed: () => void): void {
    RPC_Thunder_Proxy.async_propRecover(this, healed, null);
  }

  getShopInfo({ point, index }: ThunderPlace, told: (goods: SThunderShop[]) => void): void {
    RPC_Thunder_Proxy.async_getShopInfo(this, told, null, point, index);
  }
  goToShop({ point, index }: ThunderPlace, inside: () => void): void {
    RPC_Thunder_Proxy.async_goToShop(this, inside, null, point, index);
  }
  shopEnd(): void {
    // No place is known here, so the whole map is reloaded instead of one point being marked.
    RPC_Thunder_Proxy.async_shopEnd(this, () => this.getThunderInfo(), null);
  }
  /** `place` counts from 1. */
  shopBuy(place: number, bought: () => void): void {
    RPC_Thunder_Proxy.async_shopBuy(this, bought, null, place);
  }
}
