import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';
import { ViewManager } from '#ui/ViewManager';

type Amounts = Record<number, number>;

/** What idling brought, as the reward windows show it. */
export interface HandupRewardParam {
  /** Shows what may drop here, and asks nothing. */
  detail?: boolean;
  /** The player agrees that some of it is lost. */
  force?: boolean;
  /** The reward is here already. */
  nots2c?: boolean;
  handupMinute?: number;
  reward?: Amounts;
}

export class HandupProxy {
  getHangupAward(confirm = false): void {
    const done = (overflow: boolean, minutes: number, reward: Amounts): void =>
      Dispatcher.event(NetEventName.HandupReward, [minutes, reward, overflow]);
    NetProxy.checkpoint.async_getHangupAward(this, done, null, confirm);
  }
  quickFinishHandup(confirm = false): void {
    const done = (overflow: boolean, handupMinute: number, reward: Amounts): void => {
      const shown = { nots2c: true, handupMinute, reward } satisfies HandupRewardParam;
      if (!overflow) ViewManager.showView(ModuleType.Handup, PanelType.FastFightReward, shown);
      Dispatcher.event(NetEventName.HandupQuickFinish, [handupMinute, reward, overflow]);
    };
    NetProxy.checkpoint.async_quickFinishHangup(this, done, null, confirm);
  }
  /** The boss of the checkpoint: the answer is a battle. */
  challengeBoss(copyCode: number): void {
    NetProxy.checkpoint.async_challangeCheckpoint(this, null, null, copyCode, 1, 0);
  }
  getPassReward(id: number): void {
    const done = (): void => {
      Cache.handup.passRewardInfo.push(id);
      Dispatcher.event(NetEventName.HandupPassRewardInfo);
    };
    NetProxy.checkpoint.async_getPassReward(this, done, null, id);
  }
}
