/*
 * Sends the summon requests. Only `lottery` takes a callback, which receives the gain of the draw;
 * the other two pass null for it, so their callers get no answer from the call itself.
 */
import { NetProxy } from '#protocol/NetProxy';
import type { SSummonGain } from '#protocol/summon';
import type { Draw } from '#rules/summon/draws';

export class EvocationProxy {
  lottery(poolId: number, draw: Draw, done: (gain: SSummonGain) => void): void {
    NetProxy.evocation.async_lottery(this, done, null, poolId, draw);
  }
  getEliteSummonReward(poolId: number, stage: number): void {
    NetProxy.evocation.async_getSummonReward(this, null, null, poolId, stage);
  }
  /** A draw of an activity with heroes of its own. */
  getActiveThemeSummon(activeId: number, draw: Draw): void {
    NetProxy.evocation.async_activeThemeSummon(this, null, null, activeId, draw);
  }
}
