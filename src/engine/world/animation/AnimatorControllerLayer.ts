/*
 * Keeps the states of one layer both as an ordered list and by name, next to the progress of
 * playing and fading, which no method here advances. `addState` and `removeState` change both
 * collections together, so states should enter and leave through them alone.
 */
import type { Animator } from './Animator';
import { AnimatorPlayState } from './AnimatorPlayState';
import type { AnimatorState } from './AnimatorState';
import type { KeyframeValue } from './KeyframeNode';

/** States of which one is played at a time. */
export class AnimatorControllerLayer {
  static readonly BLENDINGMODE_OVERRIDE = 0;
  static readonly BLENDINGMODE_ADDTIVE = 1;

  defaultWeight = 1;
  blendingMode: number = AnimatorControllerLayer.BLENDINGMODE_OVERRIDE;
  playOnWake = true;
  defaultState: AnimatorState | null = null;
  readonly _states: AnimatorState[] = [];
  readonly _statesMap: Record<string, AnimatorState> = {};
  /**
   * Runs as a field initializer, so an override of `_createPlayState` can't rely on fields of its
   * subclass yet.
   */
  _playStateInfo = this._createPlayState();
  /** -1 until a state was played. */
  _playType = -1;
  /** Seconds of the fade under way. */
  _crossDuration = -1;
  /** The values at the beginning of the fade. */
  _fadeFrom: (KeyframeValue | undefined)[] = [];
  _animator: Animator | null = null;

  constructor(public name: string) {}

  getAnimatorState(name: string): AnimatorState | null {
    return this._statesMap[name] ?? null;
  }

  addState(state: AnimatorState): void {
    // Checked before anything changes, so a refused duplicate leaves the layer as it was.
    if (this._statesMap[state.name]) throw new Error(`AnimatorControllerLayer: ${state.name} is there already.`);
    this._statesMap[state.name] = state;
    this._states.push(state);
    if (!state._nodeOwners.length) this._animator?._getOwnersByClip(state);
  }

  removeState(state: AnimatorState): void {
    const index = this._states.indexOf(state);
    if (index < 0) return;
    this._states.splice(index, 1);
    // Uses the present name: a state renamed since `addState` would stay in the map.
    delete this._statesMap[state.name];
    // The setter gives back the state's reference to its clip.
    state.clip = null;
  }

  /** The same settings without states. */
  clone(): AnimatorControllerLayer {
    // Subclasses get a copy of their own class.
    const copy = new (this.constructor as new (name: string) => AnimatorControllerLayer)(this.name);
    const { defaultWeight, blendingMode, playOnWake } = this;
    return Object.assign(copy, { defaultWeight, blendingMode, playOnWake });
  }

  protected _createPlayState(): AnimatorPlayState {
    return new AnimatorPlayState();
  }
}
