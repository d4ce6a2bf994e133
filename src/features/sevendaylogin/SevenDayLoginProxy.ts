import { NetProxy } from '#protocol/NetProxy';

export class SevenDayLoginProxy {
  getSevenLoginReward(day: number, success: () => void, failure: () => void): void {
    NetProxy.sevenDayLogin.async_getSevenDayLoginReward(this, success, failure, day);
  }
}
