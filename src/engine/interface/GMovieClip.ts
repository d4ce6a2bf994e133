import { timer } from '../stage/Timer';
import { GImage, type Skin } from './GImage';

/** Frames of a sheet; runs only while it is on the stage. */
export class GMovieClip extends GImage {
  frames: Skin[] = [];
  /** Milliseconds that each frame stays. */
  interval = 80;
  playing = true;
  private at = 0;
  private next = 0;
  private first = 0;
  private last = -1;
  private plays = 0;
  private restOn = -1;
  private done?: () => void;

  get frame(): number {
    return this.at;
  }
  set frame(index: number) {
    this.at = index;
    this.skin = this.frames[index];
  }

  /** First and last frame (-1 the last one), plays (0 endless), frame to rest on (-1 the last one played). */
  setPlaySettings(first = 0, last = -1, plays = 0, restOn = -1, done?: () => void): void {
    Object.assign(this, { first, last, plays, restOn, done, playing: true });
    this.frame = first;
    this.next = timer.now + this.interval;
  }

  override stageChanged(entered: boolean): void {
    if (entered) timer.frameLoop(1, this, this.tick);
    else timer.clear(this, this.tick);
    super.stageChanged(entered);
  }
  override dispose(): void {
    timer.clear(this, this.tick);
    super.dispose();
  }

  private tick(): void {
    if (!this.playing || timer.now < this.next || !this.frames.length) return;
    this.next = timer.now + this.interval;
    const last = this.last < 0 ? this.frames.length - 1 : this.last;
    if (this.at < last) this.frame = this.at + 1;
    else if (this.plays === 0 || --this.plays > 0) this.frame = this.first;
    else {
      this.playing = false;
      this.frame = this.restOn < 0 ? last : this.restOn;
      this.done?.();
    }
  }
}
