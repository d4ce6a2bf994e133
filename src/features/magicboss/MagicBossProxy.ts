import type { Refused } from '#net/calls';
import type { SMagicFieldTypeRank } from '#protocol/magicfield';
import { NetProxy } from '#protocol/NetProxy';

export class MagicBossProxy {
  challengeCopy(type: number): void {
    NetProxy.magic.async_challengeMagicField(this, null, null, type);
  }
  /** The first places of the ranking of all servers; `num` 0 asks for all of them. */
  getMagicFieldTypeRankInfo(type: number, num: number, told: (ranking: SMagicFieldTypeRank) => void): void {
    NetProxy.magic.async_getMagicFieldTypeRankInfo(this, told, null, type, num);
  }
  setAutoChallenge(type: number, isOn: boolean, failed: Refused): void {
    NetProxy.magic.async_setAutoChallenge(this, null, failed, type, isOn);
  }
}
