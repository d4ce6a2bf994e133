import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { whenAnswered } from '#net/calls';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { NetProxy } from '#protocol/NetProxy';
import { revealLater } from '#ui/controllers/whenBack';
import { ViewManager } from '#ui/ViewManager';

declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.HandupReward]: [minutes: number, reward: Amounts, overflow: boolean];
    [NetEventName.HandupQuickFinish]: [minutes: number, reward: Amounts, overflow: boolean];
  }
}

type Amounts = Record<number, number>;

/** Rewards of idle time, as the windows show them. */
export interface HandupRewardParam {
  /** Only lists what can drop at this checkpoint, and claims nothing. */
  detail?: boolean;
  /** Claims although the bag has no room for everything. */
  force?: boolean;
  /** The reward has already arrived, so nothing is requested. */
  nots2c?: boolean;
  handupMinute?: number;
  reward?: Amounts;
  /** Nothing was given, since the energy would overflow: the player is asked first. */
  overflow?: boolean;
}

/** How the party fights a boss: alone, or with a hero lent by the story on this cell. */
export interface Challenge {
  type: 1 | 2;
  pos: number;
}

/** How much the player has of everything. */
function belongings(): Amounts {
  const all: Amounts = { ...Cache.role.money.sMoney };
  for (const { id, itemAmount } of Cache.pack.itemPack.itemDatas) all[id] = (all[id] ?? 0) + itemAmount;
  return all;
}
const showQuick = (handupMinute: number, reward: Amounts): void => {
  const shown = { nots2c: true, handupMinute, reward } satisfies HandupRewardParam;
  ViewManager.showView(ModuleType.Handup, PanelType.FastFightReward, shown);
};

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
      if (!overflow) showQuick(handupMinute, reward);
      Dispatcher.raise(NetEventName.HandupQuickFinish, handupMinute, reward, overflow);
    };
    const had = belongings();
    const { quickChallegeCout: fought } = Cache.handup;
    const run = (): void => NetProxy.checkpoint.async_quickFinishHangup(this, done, null, confirm);
    whenAnswered(run, () => {
      if (Network.connecting) return;
      revealLater('quickBattle', () => {
        if (Cache.handup.quickChallegeCout <= fought) return;
        const gains = Object.entries(belongings()).map(([id, count]) => [id, count - (had[Number(id)] ?? 0)] as const);
        showQuick(
          ConstConfig.getValue('QuickFinishHangup'),
          Object.fromEntries(gains.filter(([, count]) => count > 0)),
        );
      });
    });
  }
  /** Starts the fight against the boss of the checkpoint; the server answers with the battle. */
  challengeBoss(copyCode: number, { type, pos }: Challenge): void {
    NetProxy.checkpoint.async_challangeCheckpoint(this, null, null, copyCode, type, pos);
  }
  getPassReward(id: number): void {
    const done = (): void => {
      Cache.handup.addPassRewardInfo(id);
      Dispatcher.event(NetEventName.HandupPassRewardInfo);
    };
    NetProxy.checkpoint.async_getPassReward(this, done, null, id);
  }
  /** Asks for the combat power of a group of monsters. */
  getCopyMonsterCombat(lineUp: number, told: (combat: number) => void): void {
    NetProxy.checkpoint.async_getCopyMonsterInfo(this, told, null, lineUp);
  }
  /** Asks what percentage of the server's players is behind this player. */
  getRank(told: (percent: number) => void): void {
    NetProxy.checkpoint.async_getRank(this, told, null);
  }
}
