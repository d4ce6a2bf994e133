import { AnimatorPlayState } from '#engine/world/animation/AnimatorPlayState';
import type { AnimationClip2 } from './AnimationClip2';

/** How far a layer has come with its state, also in frames. */
export class AnimatorPlayState2 extends AnimatorPlayState {
  /** The frame of the clip that is nearest to the present moment. */
  get _curFrame(): number {
    const { _clip, clipStart, clipEnd } = this._currentState!;
    const clip = _clip as AnimationClip2;
    if (this._finish) return Math.max(0, Math.round(clipEnd * clip.totalFrame) - 1);
    const seconds = clipStart * clip._duration + this._normalizedPlayTime * this._duration;
    return Math.round(seconds * clip._frameRate);
  }
}
