import { AnimationClip } from '#engine/world/animation/AnimationClip';
import type { BoneFrame } from './BoneFrame';
import type { SharedSkeleton } from './SharedSkeleton';

/** A clip that keeps the poses it was seen in, so that each is worked out once for all figures. */
export class AnimationClip2 extends AnimationClip {
  /** By model, since each numbers its bones itself, and by frame. */
  readonly cacheFrames = new Map<SharedSkeleton, BoneFrame[]>();
  private materialNodes?: number[];

  static override _parse(data: ArrayBuffer): AnimationClip2 {
    return AnimationClip.read(new AnimationClip2(), data);
  }

  get totalFrame(): number {
    return Math.round(this._duration * this._frameRate);
  }
  /** The last frame of a movement that stops shows where it stops, not where it was one frame earlier. */
  timeOf(frame: number): number {
    const isEnd = !this.islooping && frame >= this.totalFrame - 1;
    return isEnd ? this._duration : Math.min(frame / this._frameRate, this._duration);
  }

  /** Nodes that change materials, of which every figure has its own. */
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

  /** Frames count by the rate: those of a lower one are of no more use. */
  raiseFrameRate(rate: number): void {
    if (this._frameRate >= rate) return;
    this._frameRate = rate;
    this.clearCacheFrames();
  }

  protected override disposeResource(): void {
    this.clearCacheFrames();
  }
}
