import { Vector3 } from 'three/src/math/Vector3.js';
import { timer as pageTimer, type Timer } from '#engine/stage/Timer';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { Pool3D } from '#scene/models/Pool3D';

/** So large an effect becomes at most: around the greatest bosses it would hide the field. */
const LARGEST = 2.5;

/** An effect in a 3D scene. `play` restarts it; if it has a duration, it ends by itself. */
export class Effect3DBase extends Sprite3D {
  isDispose = false;
  /** Milliseconds from the start; 0 for no end. */
  time = 0;
  completeHandler?: () => void;
  /** Called once, when its model is there. */
  loadedCB?: () => void;
  private model?: Sprite3D;
  private awaited = false;

  /** battles have a clock of their own */
  constructor(protected readonly timer: Timer = pageTimer) {
    super('Effect3DBase');
    this.active = false;
  }

  load(url: string): void {
    this.url = url;
    Pool3D.get(
      url,
      () => !this.isDispose && this.url === url,
      (model) => {
        this.model = model;
        model.transform.localPosition = new Vector3();
        this.addChild(model);
        if (this.awaited) this.play();
        this.timer.callLater(this, this.onLoaded);
      },
      // what follows it doesn't wait for a missing file
      () => this.time && this.onComplete(),
    );
  }
  private onLoaded(): void {
    this.loadedCB?.();
    this.loadedCB = undefined;
  }
  /** Surrounds a figure: effects are made for one that nobody has enlarged. */
  fit({ transform }: Sprite3D): void {
    const scale = Math.min(LARGEST, transform.localScale.y);
    this.transform.localScale = new Vector3(scale, scale, scale);
  }
  /** Plays after so many milliseconds. */
  set delay(delay: number) {
    this.timer.once(delay, this, this.play);
  }

  play(): void {
    if (this.active) return;
    this.awaited = !this.model;
    if (!this.model) return;
    this.active = true;
    // switched off first, so that particles and movements start again
    this.model.active = false;
    this.model.active = true;
    if (this.time) this.timer.once(this.time, this, this.onComplete);
  }
  stop(): void {
    this.active = false;
    this.awaited = false;
  }
  private onComplete(): void {
    const { completeHandler } = this;
    this.dispose();
    completeHandler?.();
  }
  dispose(): void {
    if (this.isDispose) return;
    this.isDispose = true;
    this.stop();
    this.timer.clearAll(this);
    Pool3D.remove(this.model);
    this.model = undefined;
    this.removeSelf();
    this.destroy();
  }
}
