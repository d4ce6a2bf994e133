import type { Listener } from '#engine/stage/EventDispatcher';
import { timer } from '#engine/stage/Timer';

interface WallCall {
  /** Milliseconds to run: as asked for, or what was left at a pause. */
  delay: number;
  started: number;
  run: () => void;
  handle?: ReturnType<typeof setTimeout>;
}
interface PausedCall {
  caller: unknown;
  method: Listener;
  time: number;
  args: unknown[];
}

const LAST_ID = 999_999_999;

/** Delayed calls that can be paused, resumed and sped up: by the engine's clock, or in real time, whatever the frame rate. */
export class TimerUtil {
  private static nextId = 1;
  private static readonly calls = new Map<number, WallCall>();
  private static paused: PausedCall[] = [];

  // ---- by the engine's clock, known by caller and function

  /** Asking again while the call waits changes nothing. */
  static onceInterval(delay: number, caller: unknown, method: Listener, args: unknown[] = []): void {
    console.log('onceInterval', caller, method, args);
    if (timer.waiting(caller, method)) return;
    console.log('onceInterval', delay);
    timer.once(delay, caller, method, args);
  }
  static pauseOnce(caller: unknown, method: Listener, speed = 1): void {
    const call = timer.waiting(caller, method);
    if (!call) return;
    timer.clear(caller, method);
    TimerUtil.addPause(caller, method, call.left * speed, call.args);
  }
  static resumeOnce(caller: unknown, method: Listener, speed = 1): void {
    const call = TimerUtil.getPause(caller, method);
    if (call) timer.once(call.time / speed, caller, method, call.args);
  }
  static addPause(caller: unknown, method: Listener, time: number, args: unknown[] = []): void {
    TimerUtil.getPause(caller, method);
    TimerUtil.paused.push({ caller, method, time, args });
  }
  /** Takes it out. */
  static getPause(caller: unknown, method: Listener): PausedCall | undefined {
    const call = TimerUtil.paused.find((each) => each.caller === caller && each.method === method);
    if (call) TimerUtil.paused = TimerUtil.paused.filter((each) => each !== call);
    return call;
  }

  // ---- in real time, known by a number

  static getUID(): number {
    const id = TimerUtil.nextId;
    TimerUtil.nextId = id === LAST_ID ? 1 : id + 1;
    return id;
  }
  /** Without a caller or a function nothing will be called. */
  static nxOnce(
    delay: number,
    caller: unknown,
    method?: ((...args: never[]) => void) | null,
    args: unknown[] = [],
  ): number | undefined {
    if (!caller || !method) return undefined;
    return TimerUtil.start(delay, () => method.apply(caller, args as never[]));
  }
  static nxClear(id: number): void {
    clearTimeout(TimerUtil.calls.get(id)?.handle);
    TimerUtil.calls.delete(id);
  }
  /** Changes the speed: the call comes after the rest of its time at the new speed. Returns its new id. */
  static resetNxOnce(id: number, speed = 1, oldSpeed = 1): number {
    const call = TimerUtil.calls.get(id);
    if (!call) return 0;
    TimerUtil.nxClear(id);
    return TimerUtil.start((TimerUtil.left(call) * oldSpeed) / speed, call.run);
  }
  static puaseNxOnce(id: number, speed = 1): void {
    const call = TimerUtil.calls.get(id);
    if (!call?.handle) return;
    clearTimeout(call.handle);
    call.delay = TimerUtil.left(call) * speed;
    call.handle = undefined;
  }
  static resumeNxOnce(id: number): number {
    const call = TimerUtil.calls.get(id);
    if (!call) {
      console.error(`恢复nxOnce出差！找不到id：${id}`);
      return -1;
    }
    TimerUtil.nxClear(id);
    return TimerUtil.start(call.delay, call.run);
  }

  private static left(call: WallCall): number {
    return call.handle ? Math.max(0, call.delay - (performance.now() - call.started)) : call.delay;
  }
  private static start(delay: number, run: () => void): number {
    const id = TimerUtil.getUID();
    const handle = setTimeout(() => {
      TimerUtil.calls.delete(id);
      run();
    }, delay);
    TimerUtil.calls.set(id, { delay, started: performance.now(), run, handle });
    return id;
  }
}
