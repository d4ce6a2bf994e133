import { NetProxy } from '#protocol/NetProxy';

export class XueBaProxy {
  /** Claims a step's rewards, the free and the paid one together. */
  getTargetReward(rewardId: number): void {
    NetProxy.xueba.async_getTargetReward(this, null, null, rewardId);
  }
}
