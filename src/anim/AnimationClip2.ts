import { AnimationClip } from '#engine/world/animation/AnimationClip';
import type { BoneFrame } from './BoneFrame';
import type { SharedSkeleton } from './SharedSkeleton';

/** A clip that keeps the poses that were shown, so that each is worked out once for all figures. */
export class AnimationClip2 extends AnimationClip {
  /** By model, since each numbers its own bones, and then by frame. */
  readonly cacheFrames = new Map<SharedSkeleton, BoneFrame[]>();
  private materialNodes?: number[];

  static override _parse(data: ArrayBuffer): AnimationClip2 {
    return AnimationClip.read(new AnimationClip2(), data);
  }

  get totalFrame(): number {
    return Math.round(this._duration * this._frameRate);
  }
  /** The time of a frame. The last frame of a movement that stops shows its very end. */
  timeOf(frame: number): number {
    const isEnd = !this.islooping && frame >= this.totalFrame - 1;
    return isEnd ? this._duration : Math.min(frame / this._frameRate, this._duration);
  }

  /** Nodes that change materials. Unlike bones, every figure has materials of its own. */
  get _materialNodes(): readonly number[] {
    this.materialNodes ??= [...this._nodes.keys()].filter((i) => this._nodes[i]!._propertys[0] === 'material');
    return this.materialNodes;
  }

  framesOf(skeleton: SharedSkeleton): BoneFrame[] {
    let frames = this.cacheFrames.get(skeleton);
    if (!frames) this.cacheFrames.set(skeleton, (frames = []));
    return frames;
  }
  clearCacheFrames(): void {
    this.cacheFrames.clear();
  }

  /** Cached frames are numbered by this rate; a higher one makes them useless. False if it was as high already. */
  raiseFrameRate(rate: number): boolean {
    if (this._frameRate >= rate) return false;
    this._frameRate = rate;
    this.clearCacheFrames();
    return true;
  }

  protected override disposeResource(): void {
    this.clearCacheFrames();
  }
}
