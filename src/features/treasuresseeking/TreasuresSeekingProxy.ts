import { Cache } from '#core/cache/Cache';
import type { SDrawReward } from '#protocol/lottery';
import { NetProxy } from '#protocol/NetProxy';
import type { Seeking } from '#rules/treasures/lottery';

export class TreasuresSeekingProxy {
  /** Asks for both lotteries as they are now. */
  getAwardItems(): void {
    NetProxy.treasuresSeek.async_getAwardItems(this, Cache.treasureSeek.take, null);
  }
  draw(type: Seeking, times: number, drawn: (rewards: SDrawReward[]) => void): void {
    NetProxy.treasuresSeek.async_draw(this, drawn, null, type, times);
  }
  refreshAwards(type: Seeking, refreshed: () => void): void {
    NetProxy.treasuresSeek.async_refreshAwards(this, refreshed, null, type);
  }
  getTaetReward(type: Seeking, place: number): void {
    NetProxy.treasuresSeek.async_getTargetReward(this, null, null, type, place);
  }
}
