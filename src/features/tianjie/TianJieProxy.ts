/*
 * Passes requests for TianJie on to RPC_TianJie_Proxy. Challenging and sweeping take no callback,
 * so the caller learns nothing from the call itself; the other requests report through the
 * function they are given.
 */
import { RPC_TianJie_Proxy, type SSinglePrayerRecord } from '#protocol/tianjie';

export class TianJieProxy {
  challenge(chapter: number, section: number): void {
    RPC_TianJie_Proxy.async_challengeTianJieCopy(this, null, null, chapter, section);
  }
  sweep(chapter: number, section: number): void {
    RPC_TianJie_Proxy.async_sweepTianJieCopy(this, null, null, chapter, section);
  }
  getStarReward(id: number, claimed: () => void): void {
    RPC_TianJie_Proxy.async_getStarReward(this, claimed, null, id);
  }
  /** One prayer, or ten. */
  prayer(poolId: number, times: number, prayed: () => void): void {
    RPC_TianJie_Proxy.async_prayer(this, prayed, null, poolId, times);
  }
  /** The newest prayers; 0 asks for all of them. */
  getPrayerRecord(num: number, told: (records: SSinglePrayerRecord[]) => void): void {
    // Object.values turns the answer into a plain array, which callers can sort and count.
    RPC_TianJie_Proxy.async_getPrayerRecord(this, (records) => told(Object.values(records)), null, num);
  }
}
