/*
 * Setting `seconds` restarts the timer, which takes one off every 1000 ms and clears itself once 0
 * is reached.
 */
import { timer } from '#engine/stage/Timer';

/** Counts seconds down to 0. */
export class Countdown {
  private left = 0;

  get seconds(): number {
    return this.left;
  }
  set seconds(seconds: number) {
    this.left = seconds;
    timer.clear(this, this.count);
    if (seconds > 0) timer.loop(1000, this, this.count);
  }
  private count(): void {
    if (--this.left <= 0) timer.clear(this, this.count);
  }
}
