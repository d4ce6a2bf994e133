import { NetProxy } from '#protocol/NetProxy';

export class XueBaProxy {
  /** What a step owes comes at once, free and paid. */
  getTargetReward(rewardId: number): void {
    NetProxy.xueba.async_getTargetReward(this, null, null, rewardId);
  }
}
