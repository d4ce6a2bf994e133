/*
 * Sends the two claims of the seven-day activity, one for a gift and one for a chest, and logs a
 * refusal by its code. A bought gift is announced as SevenTargetReward; the chest's request passes
 * no such callback.
 */
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';

/** The page shows the server's state, so a refusal changes nothing on it. */
const failed = (code: number): void => LogUtil.info(`SevenDayTargetProxy error ${code}`);

export class SevenDayTargetProxy {
  getSevenTarget(activeId: number, giftId: number): void {
    const bought = (): void => Dispatcher.event(NetEventName.SevenTargetReward);
    NetProxy.active.async_getSevenDayTarget(this, bought, failed, activeId, giftId);
  }
  getSevenTargetActive(activeId: number, boxId: number): void {
    NetProxy.active.async_getSevenDayTargetActive(this, null, failed, activeId, boxId);
  }
}
