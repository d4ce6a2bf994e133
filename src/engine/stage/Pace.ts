/** Milliseconds of a frame, with what browsers round. */
const FRAME = 1000 / 60 + 2;
/** A longer pause tells nothing of the display. */
const LONGEST = 50;
/** Frames after which a display counts as quick, so that a late frame doesn't make the next one fall out. */
const TRIAL = 8;

/**
 * About sixty frames a second are enough: more would only make phones hot. Of a quick display's frames the game takes
 * every second or fourth, at even distances.
 */
export class Pace {
  private last = 0;
  private before = 0;
  private period = FRAME;

  /** Whether the game moves on with this frame of the display. */
  isDue(now: number): boolean {
    const passed = now - this.before;
    this.before = now;
    this.period += (Math.min(passed, LONGEST) - this.period) / TRIAL;
    if (passed > 0 && now - this.last + this.period < FRAME) return false;
    this.last = now;
    return true;
  }
}
