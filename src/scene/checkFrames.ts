/*
 * Once started by an event, this takes the frame rate every second and, with sixty values
 * collected, acts on their average a single time. Below 20 it calls `spare` and switches bloom
 * off; below 10 it also sets `SceneUtil.isLowStat`. A flag in local storage keeps the report from
 * being sent again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { FrameLoop } from '#core/time/FrameLoop';
import { timer } from '#engine/stage/Timer';
import { Setting } from '#rules/player/SettingCache';
import { SceneUtil } from './SceneUtil';

/** Seconds that are measured. */
const SAMPLES = 60;
/** Frames a second. */
const SLOW = 20;
const VERY_SLOW = 10;

/** Measures in the first fight whether the device is fast enough for all effects. If it isn't, `spare` takes some away. */
export function checkFrames(spare: () => void): void {
  // Also the caller under which the listener and the timer are registered, so `off` and `clear`
  // must get this same array.
  const samples: number[] = [];
  const measure = (): void => {
    if (samples.length < SAMPLES) {
      // A missing rate counts as 0 and pulls the average down.
      samples.push(FrameLoop.FPS ?? 0);
      return;
    }
    timer.clear(samples, measure);
    const average = samples.reduce((sum, fps) => sum + fps, 0) / samples.length;
    LogUtil.debug(`平均帧数 ${average}`);
    if (average >= SLOW) return;
    spare();
    Paramas.bloom = false;
    LogUtil.debug(Lang.get('帧数太低，关闭相机后期处理'));
    if (average < VERY_SLOW) SceneUtil.isLowStat = true;
    if (LocalStorageUtil.isExists('_fpsSend')) return;
    LocalStorageUtil.setItem('_fpsSend', '1');
    PhpPoint.send(Point.lfd, `fps:${average},device:${Paramas.text('iphoneType')}`);
  };
  const start = (): void => {
    // Returning before `off` keeps the listener, so a later event can still start the measurement.
    if (!Cache.setting.getIsDone(Setting.HighQuality)) return;
    Dispatcher.off(LocalEventName.StartCheckFps, samples, start);
    timer.loop(1000, samples, measure);
  };
  Dispatcher.on(LocalEventName.StartCheckFps, samples, start);
}
