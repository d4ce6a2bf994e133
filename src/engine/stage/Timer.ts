import { tellLater } from './contain';
import type { Listener } from './EventDispatcher';

interface Task {
  caller: unknown;
  run: Listener;
  args: unknown[];
  every: number;
  due: number;
  byFrames: boolean;
  repeats: boolean;
  gone: boolean;
}

/** An error in one task must not stop the others, nor the drawing. */
function run(task: Pick<Task, 'caller' | 'run' | 'args'>): void {
  try {
    task.run.apply(task.caller, task.args);
  } catch (error) {
    tellLater(error);
  }
}

/**
 * Delayed and repeated calls by (caller, function): asking for the same pair again replaces the first.
 * It moves only when `advance` is called, so battles scale it and tests own the clock.
 */
export class Timer {
  /** Engine time in milliseconds, and frames so far. */
  now = 0;
  frame = 0;
  /** Speed of this timer; 0 holds it still. */
  scale = 1;
  /** Milliseconds of the last step, scaled. */
  delta = 0;
  private tasks: Task[] = [];
  private later: { caller: unknown; run: Listener; args: unknown[] }[] = [];

  once(delay: number, caller: unknown, run: Listener, args?: unknown[]): void {
    this.add(delay, caller, run, args, false, false);
  }

  loop(delay: number, caller: unknown, run: Listener, args?: unknown[]): void {
    this.add(delay, caller, run, args, false, true);
  }

  frameOnce(frames: number, caller: unknown, run: Listener, args?: unknown[]): void {
    this.add(frames, caller, run, args, true, false);
  }

  frameLoop(frames: number, caller: unknown, run: Listener, args?: unknown[]): void {
    this.add(frames, caller, run, args, true, true);
  }

  /** Runs once at the end of this frame, however often it is asked for. */
  callLater(caller: unknown, run: Listener, args: unknown[] = []): void {
    if (!this.later.some((task) => task.caller === caller && task.run === run)) this.later.push({ caller, run, args });
  }

  /** A single call that still waits: what is left of its time, in frames if it counts those, and what it is called with. */
  waiting(caller: unknown, run: Listener): { left: number; args: unknown[] } | undefined {
    const task = this.tasks.find((each) => each.caller === caller && each.run === run);
    return task && { left: task.due - (task.byFrames ? this.frame : this.now), args: task.args };
  }

  clear(caller: unknown, run: Listener): void {
    this.drop((task) => task.caller === caller && task.run === run);
    this.later = this.later.filter((task) => task.caller !== caller || task.run !== run);
  }

  clearAll(caller: unknown): void {
    this.drop((task) => task.caller === caller);
    this.later = this.later.filter((task) => task.caller !== caller);
  }

  advance(milliseconds: number): void {
    this.delta = milliseconds * this.scale;
    this.now += this.delta;
    if (this.scale > 0) this.frame++;
    for (const task of this.tasks) {
      const time = task.byFrames ? this.frame : this.now;
      if (task.gone || time < task.due) continue;
      // a repeated call that is late is called once, not several times
      if (task.repeats) task.due = Math.max(task.due + task.every, time - task.every, task.byFrames ? time + 1 : 0);
      else this.clear(task.caller, task.run);
      run(task);
    }
    this.flush();
  }

  /** Runs postponed calls, and those that they postpone, up to a limit. */
  flush(): void {
    for (let round = 0; this.later.length && round < 20; round++) {
      this.later.splice(0).forEach(run);
    }
  }

  private add(
    every: number,
    caller: unknown,
    run: Listener,
    args: unknown[] = [],
    byFrames: boolean,
    repeats: boolean,
  ): void {
    this.clear(caller, run);
    const due = (byFrames ? this.frame : this.now) + every;
    this.tasks = [...this.tasks, { caller, run, args, every, due, byFrames, repeats, gone: false }];
  }

  private drop(which: (task: Task) => boolean): void {
    if (!this.tasks.some(which)) return;
    for (const task of this.tasks) if (which(task)) task.gone = true;
    this.tasks = this.tasks.filter((task) => !task.gone);
  }
}

/** The engine's own clock: views, loading, the game's services. */
export const timer = new Timer();
