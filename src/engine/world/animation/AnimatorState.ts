import type { AnimationClip } from './AnimationClip';
import type { AnimatorStateScript } from './AnimatorStateScript';
import type { KeyframeValue } from './KeyframeNode';
import type { KeyframeNodeOwner } from './KeyframeNodeOwner';

/** A named movement of an animator. */
export class AnimatorState {
  name = '';
  speed = 1;
  /** The share of the clip that is played. */
  clipStart = 0;
  clipEnd = 1;
  _clip: AnimationClip | null = null;
  readonly _scripts: AnimatorStateScript[] = [];
  /** The moved objects, by index of the clip's nodes; empty where the model has no such part. */
  _nodeOwners: (KeyframeNodeOwner | null)[] = [];
  _realtimeDatas: KeyframeValue[] = [];
  _currentFrameIndices = new Int16Array();

  get clip(): AnimationClip | null {
    return this._clip;
  }
  set clip(clip: AnimationClip | null) {
    clip?._addReference();
    this._clip?._removeReference();
    this._clip = clip;
    this._realtimeDatas = [];
    this._currentFrameIndices = new Int16Array(clip?._nodes.length ?? 0);
  }

  addScript<T extends AnimatorStateScript>(type: new () => T): T {
    const script = new type();
    this._scripts.push(script);
    return script;
  }

  /** The copy starts without owners. */
  clone(): AnimatorState {
    const copy = new (this.constructor as new () => AnimatorState)();
    const { name, speed, clipStart, clipEnd, clip } = this;
    return Object.assign(copy, { name, speed, clipStart, clipEnd, clip });
  }
}
