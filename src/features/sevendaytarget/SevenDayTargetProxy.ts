import { Dispatcher } from '#core/events/Dispatcher';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';

export class SevenDayTargetProxy {
  getSevenTarget(activeId: number, giftId: number): void {
    const bought = (): void => Dispatcher.event(NetEventName.SevenTargetReward);
    NetProxy.active.async_getSevenDayTarget(this, bought, null, activeId, giftId);
  }
  getSevenTargetActive(activeId: number, boxId: number): void {
    NetProxy.active.async_getSevenDayTargetActive(this, null, null, activeId, boxId);
  }
}
