/*
 * Passes the claim of a day's reward on to the server; absent callbacks become null.
 */
import { NetProxy } from '#protocol/NetProxy';

export class SevenDayLoginProxy {
  getSevenLoginReward(day: number, caller: unknown = null, suc?: () => void, fail?: () => void): void {
    NetProxy.sevenDayLogin.async_getSevenDayLoginReward(caller, suc ?? null, fail ?? null, day);
  }
}
