/*
 * Plays clips on the objects below an owner, in layers that each have one playing state. An update
 * moves a state's time on, evaluates its clip into the state's list of values, blends that list
 * with a saved pose during a cross fade, writes it to the targets and then tells the events that
 * were passed. Targets, values and search positions of a state are parallel lists, indexed by the
 * clip's nodes. Layers come from parsed data, from another animator or from a caller, and enabling
 * enters the animator in its scene.
 */
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Component } from '#engine/world/scene/Component';
import { RenderableSprite3D } from '#engine/world/scene/RenderableSprite3D';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import type { AnimationClip } from './AnimationClip';
import { AnimatorControllerLayer } from './AnimatorControllerLayer';
import type { AnimatorPlayState } from './AnimatorPlayState';
import { AnimatorState } from './AnimatorState';
import { type KeyframeNode, KeyframeType } from './KeyframeNode';
import { KeyframeNodeOwner } from './KeyframeNodeOwner';

export interface AnimatorData {
  layers?: { name: string; weight?: number; blendingMode?: number; states: { name: string; clipPath?: string }[] }[];
  playOnWake?: boolean;
  cullingMode?: number;
}

/** Moves the nodes below its owner by clips. */
export class Animator extends Component {
  static readonly CULLINGMODE_ALWAYSANIMATE = 0;
  /** Time goes on while no camera sees the model, but nothing moves. */
  static readonly CULLINGMODE_CULLCOMPLETELY = 2;

  cullingMode: number = Animator.CULLINGMODE_CULLCOMPLETELY;
  _speed = 1;
  readonly _controllerLayers: AnimatorControllerLayer[] = [];
  /** Everything of the model that can be seen. */
  _renderableSprites: RenderableSprite3D[] = [];

  get speed(): number {
    return this._speed;
  }
  set speed(value: number) {
    this._speed = value;
  }

  getControllerLayer(index = 0): AnimatorControllerLayer | undefined {
    return this._controllerLayers[index];
  }

  addControllerLayer(layer: AnimatorControllerLayer): void {
    this._controllerLayers.push(layer);
    layer._animator = this;
    for (const state of layer._states) this._getOwnersByClip(state);
  }

  getCurrentAnimatorPlayState(layerIndex = 0): AnimatorPlayState | undefined {
    return this._controllerLayers[layerIndex]?._playStateInfo;
  }

  /** Without a start time, a state that is already playing continues. */
  play(name?: string, layerIndex = 0, normalizedTime?: number): void {
    const layer = this._controllerLayers[layerIndex];
    const state = name ? layer?._statesMap[name] : layer?.defaultState;
    // An unknown name, or a state without a clip, leaves what is playing untouched.
    if (!layer || !state?._clip) return;
    const play = layer._playStateInfo;
    // Only the part between `clipStart` and `clipEnd` counts: 0.25 to 0.75 of a clip of 2 seconds
    // lasts 1 second, and a normalized time of 0.5 starts 0.5 seconds into that part.
    const duration = state._clip._duration * (state.clipEnd - state.clipStart);
    if (normalizedTime !== undefined || state !== play._currentState) {
      play._currentState = state;
      play._resetPlayState((normalizedTime ?? 0) * duration, duration);
    }
    // Anything but -1 means that the layer has been started; `crossFade` and `_onEnable` ask for
    // this.
    layer._playType = 0;
    layer._crossDuration = -1;
    for (const script of state._scripts) script.onStateEnter();
  }

  /** Blends from the present pose into another state. */
  crossFade(name: string, transitionDuration: number, layerIndex = 0, normalizedTime?: number): void {
    const layer = this._controllerLayers[layerIndex];
    const state = layer?._statesMap[name];
    if (!layer || !state) return;
    const isShown = layer._playType !== -1;
    // The pose is copied before `play` switches the state, and in the order of the new state's
    // nodes, so that `fade` can pair both lists by index. Nodes without a target stay undefined.
    if (isShown) layer._fadeFrom = state._nodeOwners.map((owner) => owner?.copyValue());
    this.play(name, layerIndex, normalizedTime);
    // This has to follow `play`, which ends any fade by setting -1. A layer that never played has
    // no pose to blend from and starts at once.
    if (isShown) layer._crossDuration = transitionDuration;
  }

  _update(): void {
    if (this._speed === 0) return;
    const isSeen =
      this.cullingMode !== Animator.CULLINGMODE_CULLCOMPLETELY ||
      this._renderableSprites.some((sprite) => sprite._render.isRender);
    this._controllerLayers.forEach((layer, index) => {
      const play = layer._playStateInfo;
      const state = play._currentState;
      if (!state?._clip) return;
      // Read before the time moves on: the update in which a state finishes still tells its
      // events, while later ones only set the last pose again.
      const wasFinished = play._finish;
      const seconds = this.owner.scene!.delta * this._speed * state.speed;
      if (!wasFinished) this._updatePlayer(state, play, seconds, state._clip.islooping);
      // Scripts were called already, but events are skipped while unseen. They aren't made up for
      // later, because the next update starts from a newer time.
      if (!isSeen) return;
      this._pose(layer, state, index === 0);
      if (!wasFinished) this._updateEventScript(state, play);
    });
  }

  /** Sets all nodes to the pose of this moment. */
  protected _pose(layer: AnimatorControllerLayer, state: AnimatorState, isFirstLayer: boolean): void {
    const isAdditive = layer.blendingMode !== AnimatorControllerLayer.BLENDINGMODE_OVERRIDE;
    this._updateClipDatas(state, layer._playStateInfo);
    // The blend overwrites the values just evaluated, so it belongs between evaluating and
    // applying.
    this.fade(layer, state, layer._playStateInfo);
    this._setClipDatasToNode(state, isAdditive, layer.defaultWeight, isFirstLayer);
  }

  _updatePlayer(state: AnimatorState, play: AnimatorPlayState, seconds: number, islooping: boolean): void {
    const duration = state._clip!._duration * (state.clipEnd - state.clipStart);
    const elapsed = play._elapsedTime + seconds;
    play._lastElapsedTime = play._elapsedTime;
    // The time isn't set back after a round but keeps growing; `_updateEventScript` tells the
    // rounds apart by it.
    play._elapsedTime = elapsed;
    play._duration = duration;
    play._normalizedTime = duration ? elapsed / duration : 1;
    const share = play._normalizedTime % 1;
    // Playing backwards gives negative shares: -0.25 becomes 0.75 of the length.
    play._normalizedPlayTime = share < 0 ? share + 1 : share;
    if (!islooping && elapsed >= duration) {
      play._finish = true;
      play._elapsedTime = duration;
      // The remainder would show a wrong pose: a step to 1.2 lengths gives 0.2, not the end.
      // `_normalizedTime` keeps the 1.2.
      play._normalizedPlayTime = 1;
      for (const script of state._scripts) script.onStateExit();
      return;
    }
    for (const script of state._scripts) script.onStateUpdate();
  }

  /** Works out the pose of this moment, for all nodes or for some. */
  _updateClipDatas(state: AnimatorState, play: AnimatorPlayState, nodes?: readonly number[]): void {
    const clip = state._clip!;
    // Back to the clip's own time. With a clip of 2 seconds played from 0.25 to 0.75, the middle
    // is 0.5 + 0.5 * 1 = 1 second.
    const seconds = state.clipStart * clip._duration + play._normalizedPlayTime * play._duration;
    clip._evaluate(seconds, state._currentFrameIndices, state._realtimeDatas, nodes);
  }

  _setClipDatasToNode(
    state: AnimatorState,
    additive: boolean,
    weight: number,
    isFirstLayer: boolean,
    nodes?: readonly number[],
  ): void {
    const count = nodes ? nodes.length : state._nodeOwners.length;
    for (let i = 0; i < count; i++) {
      const index = nodes ? nodes[i]! : i;
      state._nodeOwners[index]?.apply(state._realtimeDatas[index]!, additive, weight, isFirstLayer);
    }
  }

  /** Calls the script's events since the last update. A loop may have started again in between. */
  _updateEventScript(state: AnimatorState, play: AnimatorPlayState): void {
    const { _animationEvents: events, _duration } = state._clip!;
    const { _duration: length, _lastElapsedTime: from, _elapsedTime: to } = play;
    for (const { time, eventName } of events) {
      const at = time - state.clipStart * _duration;
      // `timesBefore` counts only moments strictly before a time, so an event exactly at the end
      // needs this case. Otherwise the counts are compared: with length 1, an event at 0.5 has
      // come once by 0.75 and twice by 1.55, so it is told. However many rounds one update passes,
      // it is told once.
      const isLast = play._finish && at === to; // nothing comes after the end
      if (isLast || timesBefore(to, at, length) > timesBefore(from, at, length))
        this.owner.event(eventName, state.name);
    }
  }

  /** Finds the objects that a state's clip moves. */
  _getOwnersByClip(state: AnimatorState): void {
    // Nodes whose target isn't found keep a null entry, so that the indices still match the clip's
    // nodes.
    state._nodeOwners = state._clip!._nodes.map((node) => {
      const target = this._findTarget(node);
      return target && new KeyframeNodeOwner(node, target);
    });
  }

  _findTarget(node: KeyframeNode): object | null {
    let sprite: Sprite3D | undefined = this.owner;
    // An empty name stays at the same object. Once a name isn't found, the rest of the path finds
    // nothing either.
    for (const name of node.ownerPath) sprite = name === '' ? sprite : sprite?.getChildByName(name);
    if (!sprite) return null;
    // Without a named owner, single numbers belong to the object itself, and positions, turns and
    // the like to its transform.
    if (!node.propertyOwner) return node.type === KeyframeType.Float ? sprite : sprite.transform;
    return (sprite as unknown as Record<string, object>)[node.propertyOwner] ?? null;
  }

  override _parse(data: AnimatorData): void {
    for (const [index, { name, weight, blendingMode, states }] of (data.layers ?? []).entries()) {
      const layer = this._createLayer(name);
      // The first layer has full weight whatever the data says; others have none unless it is
      // given.
      layer.defaultWeight = index === 0 ? 1 : (weight ?? 0);
      if (blendingMode) layer.blendingMode = blendingMode;
      if (data.playOnWake !== undefined) layer.playOnWake = data.playOnWake;
      this.addControllerLayer(layer);
      states.forEach(({ name, clipPath }, i) => {
        // This only looks among what is loaded, so clips must be there before parsing. A state
        // without its clip is left out.
        const clip = clipPath ? WorldLoader.getRes<AnimationClip>(clipPath) : undefined;
        if (!clip) return;
        const state = new AnimatorState();
        state.name = name;
        state.clip = clip;
        layer.addState(state);
        if (i === 0) layer.defaultState = state;
      });
    }
    if (data.cullingMode !== undefined) this.cullingMode = data.cullingMode;
  }

  override _cloneTo(clone: Component): void {
    const animator = clone as Animator;
    animator.cullingMode = this.cullingMode;
    animator._speed = this._speed;
    for (const layer of this._controllerLayers) {
      const copied = layer.clone();
      animator.addControllerLayer(copied);
      for (const state of layer._states) {
        const own = this._cloneState(state, animator);
        copied.addState(own);
        copied.defaultState ??= own; // also where the original's first clip is missing
      }
    }
  }

  /** Copies a state without its objects: the copy finds its own. */
  protected _cloneState(state: AnimatorState, _clone: Animator): AnimatorState {
    return state.clone();
  }
  protected _createLayer(name: string): AnimatorControllerLayer {
    return new AnimatorControllerLayer(name);
  }

  protected _findRenderables(): void {
    // Collected when enabled: this class doesn't notice objects added below the owner later until
    // it is enabled again.
    this._renderableSprites = renderables(this.owner, []);
  }

  protected override _onEnable(): void {
    this._findRenderables();
    this.owner.scene!._animators.add(this);
    this.owner.scene!._wake();
    this._controllerLayers.forEach((layer, i) => {
      // A layer that was started before isn't started again when the animator is switched off and
      // on.
      if (layer.playOnWake && layer._playType === -1) this.play(undefined, i);
    });
  }
  protected override _onDisable(): void {
    this.owner.scene?._animators.delete(this);
  }
  protected override _destroy(): void {
    // The list is copied, so that taking states out of it doesn't make the loop skip any.
    for (const layer of this._controllerLayers) for (const state of [...layer._states]) layer.removeState(state);
  }

  private fade(layer: AnimatorControllerLayer, state: AnimatorState, play: AnimatorPlayState): void {
    if (layer._crossDuration <= 0) return;
    // 0.2 seconds into a fade of 0.4 gives 0.5, an even mix.
    const share = (play._elapsedTime - play._startPlayTime) / layer._crossDuration;
    if (share >= 1) {
      layer._crossDuration = -1;
      return;
    }
    layer._fadeFrom.forEach((from, i) => {
      const value = state._realtimeDatas[i]!;
      if (from === undefined) return;
      // A number has to be put back into the list, while vectors and turns are changed in place.
      // `from` itself is never changed, since each update blends from the same saved pose.
      if (typeof value === 'number') state._realtimeDatas[i] = (from as number) + (value - (from as number)) * share;
      else if (value instanceof Quaternion) value.copy(turn.copy(from as Quaternion).slerp(value, share));
      else value.copy(vector.copy(from as Vector3).lerp(value, share));
    });
  }
}

/**
 * Scratch objects shared by all animators; each use fills them anew, so nothing may keep them.
 */
const turn = new Quaternion();
const vector = new Vector3();

/** How often a moment that returns each round has come before a time. */
const timesBefore = (time: number, at: number, length: number): number => Math.max(0, Math.ceil((time - at) / length));

function renderables(sprite: Sprite3D, found: RenderableSprite3D[]): RenderableSprite3D[] {
  if (sprite instanceof RenderableSprite3D) found.push(sprite);
  for (let i = 0; i < sprite.numChildren; i++) renderables(sprite.getChildAt(i)!, found);
  return found;
}
