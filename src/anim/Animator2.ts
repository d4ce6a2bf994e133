import type { AnimationClip } from '#engine/world/AnimationClip';
import { Animator } from '#engine/world/Animator';
import type { AnimatorControllerLayer } from '#engine/world/AnimatorControllerLayer';
import type { AnimatorState } from '#engine/world/AnimatorState';
import { KeyframeType } from '#engine/world/KeyframeNode';
import type { Mesh } from '#engine/world/Mesh';
import { SkinnedMeshRenderer } from '#engine/world/SkinnedMeshRenderer';
import type { Sprite3D } from '#engine/world/Sprite3D';
import type { AnimatorBone } from './AnimatorBone';

type Skins = Map<Mesh, Float32Array>;
/** Moments of a clip in this part of a second. */
const TICKS = 360;
/** Slow figures are looked at more closely: poses a second from each speed on. */
const RATES = [
  [0.8, 60],
  [0.25, 90],
  [0, 120],
] as const;

/** Poses by clip and moment; they go with the clip. */
const known = new WeakMap<AnimationClip, Map<number, Skins>>();
const unfit = new WeakMap<AnimationClip, boolean>();

/** Colours and the like belong to one figure alone. */
function movesMoreThanBones(clip: AnimationClip): boolean {
  let answer = unfit.get(clip);
  if (answer === undefined) {
    answer = Array.from({ length: clip._nodes.count }, (_, i) => clip._nodes.getNodeByIndex(i).type).includes(
      KeyframeType.Float,
    );
    unfit.set(clip, answer);
  }
  return answer;
}

/** Works out each pose of a clip once, for all figures that ever show it. */
export class Animator2 extends Animator {
  /** What hangs on which bone; while anything does, the bones have to move too. */
  private readonly linked = new Map<Sprite3D, Sprite3D>();
  private springs?: AnimatorBone;
  private renders?: SkinnedMeshRenderer[];
  private isBehind = false;

  setDynamic(springs?: AnimatorBone): void {
    this.springs = springs;
  }

  /** False when there is no such bone. */
  linkSprite3DToAvatarNode(boneName: string, sprite: Sprite3D): boolean {
    const bone = this.owner._findByName(boneName);
    if (!bone) return false;
    bone.addChild(sprite);
    this.linked.set(sprite, bone);
    return true;
  }
  private get movesBones(): boolean {
    for (const [sprite, bone] of this.linked) if (sprite.parent !== bone) this.linked.delete(sprite);
    return this.linked.size > 0;
  }

  private get skinned(): SkinnedMeshRenderer[] {
    this.renders ??= this._renderableSprites
      .map((sprite) => sprite._render)
      .filter((render) => render instanceof SkinnedMeshRenderer);
    return this.renders;
  }
  protected override _onEnable(): void {
    this.renders = undefined;
    super._onEnable();
  }

  protected override _pose(layer: AnimatorControllerLayer, state: AnimatorState, isFirstLayer: boolean): void {
    const clip = state._clip!;
    const isOwn = this.movesBones || !!this.springs || this._controllerLayers.length > 1 || layer._crossDuration > 0;
    if (isOwn || movesMoreThanBones(clip)) {
      for (const render of this.skinned) render._frameSkin = null;
      this.isBehind = false;
      super._pose(layer, state, isFirstLayer);
      this.springs?.UpdateDynamicBones(this.owner);
      return;
    }
    const play = layer._playStateInfo;
    const rate = (RATES.find(([from]) => this._speed > from) ?? RATES[2])[1];
    const seconds = Math.round(play._normalizedPlayTime * play._duration * rate) / rate;
    const skins = this.skinsAt(clip, Math.round((state.clipStart * clip._duration + seconds) * TICKS));
    this.isBehind = true;
    for (const render of this.skinned) {
      const mesh = render.sharedMesh!;
      let skin = skins.get(mesh);
      if (!skin) {
        if (this.isBehind) this.poseAt(seconds, layer, state, isFirstLayer);
        this.isBehind = false;
        skins.set(mesh, (skin = render._computeSkinnedData(mesh).slice()));
      }
      render._frameSkin = skin;
    }
  }
  private poseAt(seconds: number, layer: AnimatorControllerLayer, state: AnimatorState, isFirstLayer: boolean): void {
    const play = layer._playStateInfo;
    const now = play._normalizedPlayTime;
    play._normalizedPlayTime = play._duration ? Math.min(1, seconds / play._duration) : now;
    super._pose(layer, state, isFirstLayer);
    play._normalizedPlayTime = now;
  }
  private skinsAt(clip: AnimationClip, moment: number): Skins {
    let moments = known.get(clip);
    if (!moments) known.set(clip, (moments = new Map()));
    let skins = moments.get(moment);
    if (!skins) moments.set(moment, (skins = new Map()));
    return skins;
  }

  /** A fade starts from where the bones are. */
  override crossFade(name: string, transitionDuration: number, layerIndex = 0, normalizedTime?: number): void {
    const layer = this._controllerLayers[layerIndex];
    const state = layer?._playStateInfo._currentState;
    if (this.isBehind && state?._clip) super._pose(layer!, state, layerIndex === 0);
    super.crossFade(name, transitionDuration, layerIndex, normalizedTime);
  }
}
