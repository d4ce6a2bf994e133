import { LogUtil } from '#core/device/LogUtil';
import { timer } from '#engine/stage/Timer';

/** How long a player without a checked real name has played today, and may still play. */
export class IssmCache {
  /** Seconds of visitor play a day. */
  static visitorTime = 3600;
  /** The publisher checks the real name on a page of its own. */
  static authorByPlatformSdk = false;
  private static told = 0;
  private static toldAt = 0;

  /** In milliseconds; the server tells seconds. */
  static get onlineTime(): number {
    return IssmCache.told + timer.now - IssmCache.toldAt;
  }
  static set onlineTime(seconds: number) {
    IssmCache.told = seconds * 1000;
    IssmCache.toldAt = timer.now;
    LogUtil.debug(`玩家在线时间${seconds}`);
  }
  static get visitorSecondsLeft(): number {
    return IssmCache.visitorTime - Math.floor(IssmCache.onlineTime / 1000);
  }
  static get visitorMinutesLeft(): number {
    return Math.ceil(IssmCache.visitorSecondsLeft / 60);
  }
}
