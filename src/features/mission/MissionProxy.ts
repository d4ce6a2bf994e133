/*
 * Sends the player's mission steps to the server: each method wraps one request, passes the proxy
 * as caller, and puts its callback in the slot for success or, in requestMission, the slot for
 * refusal.
 */
import { LogUtil } from '#core/device/LogUtil';
import { NetProxy } from '#protocol/NetProxy';

export class MissionProxy {
  requestMission(id: number, refused: () => void): void {
    NetProxy.mission.async_request(this, null, refused, id);
  }
  commitMission(id: number, done?: () => void): void {
    NetProxy.mission.async_commit(this, done ?? null, null, id);
  }
  /** Tells the server that a plot has been played. */
  storyMission(plot: number): void {
    LogUtil.debug(`剧情完成 ${plot}`);
    NetProxy.mission.async_drama(this, null, null, plot);
  }
  completeGuide(guide: number, done?: () => void): void {
    LogUtil.debug(`引导完成 ${guide}`);
    NetProxy.mission.async_compelteGuide(this, done ?? null, null, guide);
  }
}
