import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { NetProxy } from '#protocol/NetProxy';

/** What the player asks for their heroes. */
export class PlayerProxy {
  upgradeRole(roleId: number, count = 1): void {
    const done = (): void => Dispatcher.event(LocalEventName.HeroUpgradeSuccess, roleId);
    NetProxy.player.async_upgradeRole(this, done, null, roleId, count);
  }
  stageRole(roleId: number): void {
    const done = (): void => Dispatcher.event(LocalEventName.HeroStageSuccess);
    NetProxy.player.async_stageRole(this, done, null, roleId);
  }
  /** What the next stage adds, by the codes of attributes. */
  getNextStageAttr(roleId: number, done: (gains: Record<number, number>) => void): void {
    NetProxy.player.async_getNextStageAttr(this, done, null, roleId);
  }
  lockHero(roleId: number, done: () => void): void {
    NetProxy.player.async_lockHero(this, done, null, roleId);
  }
  extendHeroBag(): void {
    const done = (): void => Dispatcher.event(LocalEventName.HeroExtendBagSuccess);
    NetProxy.player.async_extendHeroBag(this, done, null);
  }
}
