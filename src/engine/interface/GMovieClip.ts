import { timer } from '../stage/Timer';
import { GComponent } from './GComponent';
import { GImage } from './GImage';
import { PackageShelf } from './PackageShelf';
import type { ClipDescription } from './packageFormat';

interface Layer {
  picture: GImage;
  moves: ClipDescription['layers'][number]['moves'];
}

/** Runs through values as time goes from 0 to 1. */
function valueAt(stops: number[], time: number): number {
  const place = time * (stops.length - 1);
  const before = Math.floor(place);
  const from = stops[before]!;
  return from + ((stops[before + 1] ?? from) - from) * (place - before);
}

/** Pictures above each other that turn, grow and fade from frame to frame; runs only while it is on the stage. */
export class GMovieClip extends GComponent {
  override touchable = false;
  /** Milliseconds that each frame stays. */
  private interval = 80;
  private count = 0;
  private layers: Layer[] = [];
  playing = true;
  private at = 0;
  private next = 0;
  private first = 0;
  private last = -1;
  private plays = 0;
  private restOn = -1;
  private done?: () => void;

  build({ w, h, ms, frames, layers }: ClipDescription): void {
    this.setSize(w, h);
    this.interval = ms;
    this.count = frames;
    this.layers = layers.map(({ u, b: [x, y, width, height], moves }) => {
      const picture = this.addChild(new GImage());
      // soft edges would not grow with a picture that keeps its corners
      const texture = PackageShelf.skin(u)?.texture;
      picture.skin = texture && { texture };
      picture.setPivot(0.5, 0.5);
      picture.setSize(width, height);
      picture.setXY(x, y);
      return { picture, moves };
    });
    this.frame = 0;
  }

  get frame(): number {
    return this.at;
  }
  set frame(index: number) {
    this.at = index;
    for (const { picture, moves } of this.layers) {
      for (const [name, stops] of moves) picture[name] = valueAt(stops, index / this.count);
    }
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
    if (!this.playing || timer.now < this.next || !this.count) return;
    // frames of the screen don't fall together with its own; after a pause it doesn't catch up
    this.next = Math.max(this.next, timer.now - this.interval) + this.interval;
    const last = this.last < 0 ? this.count - 1 : this.last;
    if (this.at < last) this.frame = this.at + 1;
    else if (this.plays === 0 || --this.plays > 0) this.frame = this.first;
    else {
      this.playing = false;
      this.frame = this.restOn < 0 ? last : this.restOn;
      this.done?.();
    }
  }
}
