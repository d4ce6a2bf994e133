/*
 * Sends the requests of the lottery screen. The answers to getAwardItems and draw are passed on as
 * events, so the views that show them need not be the ones that asked. Refreshing and claiming
 * take no callback, and their answers raise nothing here.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { NetEventName } from '#net/NetEventName';
import type { SDrawReward, SLotteryInfo } from '#protocol/lottery';
import { NetProxy } from '#protocol/NetProxy';
import type { Seeking } from '#rules/treasures/lottery';

/**
 * Gives the two events their payload types, so that raising them with other data fails to compile.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.DrawSuc]: [rewards: readonly SDrawReward[]];
    [NetEventName.GetAwardItemsSuc]: [lotteries: Record<number, SLotteryInfo>];
  }
}

export class TreasuresSeekingProxy {
  /** Asks for both lotteries as they are now. */
  getAwardItems(): void {
    const told = (infos: Record<number, SLotteryInfo>): void => Dispatcher.raise(NetEventName.GetAwardItemsSuc, infos);
    NetProxy.treasuresSeek.async_getAwardItems(this, told, null);
  }
  draw(type: Seeking, times: number): void {
    const drawn = (rewards: SDrawReward[]): void => Dispatcher.raise(NetEventName.DrawSuc, rewards);
    NetProxy.treasuresSeek.async_draw(this, drawn, null, type, times);
  }
  refreshAwards(type: Seeking): void {
    NetProxy.treasuresSeek.async_refreshAwards(this, null, null, type);
  }
  getTaetReward(type: Seeking, place: number): void {
    NetProxy.treasuresSeek.async_getTargetReward(this, null, null, type, place);
  }
}
