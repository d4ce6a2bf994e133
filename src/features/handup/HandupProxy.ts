import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { NetProxy } from '#protocol/NetProxy';
import { ViewManager } from '#ui/ViewManager';

declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.HandupReward]: [minutes: number, reward: Amounts, overflow: boolean];
    [NetEventName.HandupQuickFinish]: [minutes: number, reward: Amounts, overflow: boolean];
  }
}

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

/** How the party goes against a boss: alone, or with somebody whom the story lends, on a cell. */
export interface Challenge {
  type: 1 | 2;
  pos: number;
}

export class HandupProxy {
  getHangupAward(confirm = false, refused?: () => void): void {
    const done = (overflow: boolean, minutes: number, reward: Amounts): void =>
      Dispatcher.raise(NetEventName.HandupReward, minutes, reward, overflow);
    const failed = (code: number, text: string): void => {
      refused?.();
      Network.showErrorMsg(code, text);
    };
    NetProxy.checkpoint.async_getHangupAward(this, done, failed, confirm);
  }
  quickFinishHandup(confirm = false): void {
    const done = (overflow: boolean, handupMinute: number, reward: Amounts): void => {
      const shown = { nots2c: true, handupMinute, reward } satisfies HandupRewardParam;
      if (!overflow) ViewManager.showView(ModuleType.Handup, PanelType.FastFightReward, shown);
      Dispatcher.raise(NetEventName.HandupQuickFinish, handupMinute, reward, overflow);
    };
    NetProxy.checkpoint.async_quickFinishHangup(this, done, null, confirm);
  }
  /** The boss of the checkpoint: the answer is a battle. */
  challengeBoss(copyCode: number, { type, pos }: Challenge): void {
    NetProxy.checkpoint.async_challangeCheckpoint(this, null, null, copyCode, type, pos);
  }
  getPassReward(id: number): void {
    const done = (): void => {
      const { passRewardInfo } = Cache.handup;
      if (!passRewardInfo.includes(id)) passRewardInfo.push(id);
      Dispatcher.event(NetEventName.HandupPassRewardInfo);
    };
    NetProxy.checkpoint.async_getPassReward(this, done, null, id);
  }
  /** How strong a line-up of foes is. */
  getCopyMonsterCombat(lineUp: number, told: (combat: number) => void): void {
    NetProxy.checkpoint.async_getCopyMonsterInfo(this, told, null, lineUp);
  }
  /** How many of the server's players are behind, in percent. */
  getRank(told: (percent: number) => void): void {
    NetProxy.checkpoint.async_getRank(this, told, null);
  }
}
