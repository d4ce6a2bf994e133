import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Identity12 } from '#net/Identity';
import type { SEmployInfo, SEmployPos, SRivalPlayerInfo } from '#protocol/pvp';
import { RPC_Thunder_Proxy, type SThunderPoint, type SThunderShop } from '#protocol/thunder';
import { FLOORS } from '#rules/copies/thunder';

type Place = Pick<SThunderPoint, 'point' | 'index'>;

/**
 * Requests about the map. After each answer the whole state is asked for, since one action can change many parts of it.
 */
export class ThunderProxy {
  getThunderInfo(told?: () => void): void {
    const done = (info: typeof Cache.thunder.thunderInfo): void => {
      Cache.thunder.hear('thunderInfo', info, LocalEventName.ThunderInfoUpdate);
      told?.();
    };
    RPC_Thunder_Proxy.async_getThunderInfo(this, done, null);
  }
  private readonly goOn = (): void => this.getThunderInfo();

  getRivalInfo({ point, index }: Place, told: (rival: SRivalPlayerInfo, own: number, base: number) => void): void {
    RPC_Thunder_Proxy.async_getRivalInfo(this, told, null, point, index);
  }
  fightRival({ point, index }: Place): void {
    RPC_Thunder_Proxy.async_fightRival(this, null, null, point, index);
  }
  setEmployArrange(employs: SEmployPos[]): void {
    RPC_Thunder_Proxy.async_setEmployArrange(this, null, null, employs);
  }
  getHeroLife(told?: () => void): void {
    const done = (lives: Parameters<typeof Cache.thunder.updateHeroLife>[0]): void => {
      Cache.thunder.updateHeroLife(lives);
      for (const who of Cache.thunder.newcomers)
        this.queryEmploy(who, ({ combat }) => Cache.thunder.hiredCombat.set(who.tag, combat));
      told?.();
    };
    RPC_Thunder_Proxy.async_getHeroLife(this, done, null);
  }

  getEmployInfo({ point, index }: Place, told: (heroes: SEmployInfo[]) => void): void {
    RPC_Thunder_Proxy.async_getEmployInfo(this, told, null, point, index);
  }
  employ({ point, index }: Place, who: Identity12): void {
    const done = (): void => {
      notices.roll(Lang.get('英雄加入我方队伍，可在英雄列表查看'));
      this.getHeroLife();
      this.goOn();
    };
    RPC_Thunder_Proxy.async_employ(this, done, null, point, index, who);
  }
  queryEmploy(who: Identity12, told: (hero: SEmployInfo) => void): void {
    RPC_Thunder_Proxy.async_queryEmploy(this, told, null, who);
  }
  /** The message that heroes were healed is shown after the new state has arrived. */
  spring({ point, index }: Place): void {
    const done = (): void => {
      notices.roll(Lang.get('所有英雄回复血量成功'));
      this.goOn();
    };
    RPC_Thunder_Proxy.async_spring(this, done, null, point, index);
  }
  recover({ point, index }: Place): void {
    const done = (): void => {
      notices.roll(Lang.get('复活成功'));
      this.goOn();
    };
    RPC_Thunder_Proxy.async_recover(this, done, null, point, index);
  }

  getTransferReward({ point, index }: Place): void {
    const done = (): void => {
      const isLast = Cache.thunder.floor === FLOORS;
      this.getThunderInfo(() => isLast && Dispatcher.event(LocalEventName.ThunderComplete));
    };
    RPC_Thunder_Proxy.async_getTransferReward(this, done, null, point, index);
  }
  transfer({ point, index }: Place): void {
    RPC_Thunder_Proxy.async_transfer(this, () => Cache.thunder.isAllComplete || this.goOn(), null, point, index);
  }

  getRandomSkills(told: (skills: number[]) => void): void {
    RPC_Thunder_Proxy.async_getRandomSkills(this, told, null);
  }
  getSkills(told: (skills: number[]) => void): void {
    const done = (skills: number[]): void => {
      Cache.thunder.skills = skills;
      told(skills);
    };
    RPC_Thunder_Proxy.async_getSkills(this, done, null);
  }
  chooseSkill(skill: number): void {
    RPC_Thunder_Proxy.async_chooseSkill(this, this.goOn, null, skill);
  }
  propRecover(healed: () => void): void {
    RPC_Thunder_Proxy.async_propRecover(this, healed, null);
  }

  getShopInfo({ point, index }: Place, told: (goods: SThunderShop[]) => void): void {
    RPC_Thunder_Proxy.async_getShopInfo(this, told, null, point, index);
  }
  goToShop({ point, index }: Place, inside: () => void): void {
    const done = (): void => this.getThunderInfo(inside);
    RPC_Thunder_Proxy.async_goToShop(this, done, null, point, index);
  }
  shopEnd(): void {
    RPC_Thunder_Proxy.async_shopEnd(this, this.goOn, null);
  }
  /** `place` counts from 1. */
  shopBuy(place: number, bought: () => void): void {
    RPC_Thunder_Proxy.async_shopBuy(this, bought, null, place);
  }
}
