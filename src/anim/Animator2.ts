import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Framework } from '#core/device/Framework';
import { Animator, type AnimatorData } from '#engine/world/animation/Animator';
import { AnimatorControllerLayer } from '#engine/world/animation/AnimatorControllerLayer';
import type { AnimatorState } from '#engine/world/animation/AnimatorState';
import type { Component } from '#engine/world/scene/Component';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import type { AnimationClip2 } from './AnimationClip2';
import type { AnimatorBone } from './AnimatorBone';
import { AnimatorControllerLayer2 } from './AnimatorControllerLayer2';
import type { Avatar2 } from './Avatar2';
import { BoneFrame } from './BoneFrame';
import type { BoneLink, SharedSkeleton } from './SharedSkeleton';
import { SkinnedMeshRenderer2 } from './SkinnedMeshRenderer2';
import type { SkinnedMeshSprite3D2 } from './SkinnedMeshSprite3D2';
import { takeSkeleton } from './takeSkeleton';

interface Animator2Data extends AnimatorData {
  avatar?: { path: string; linkSprites?: BoneLink[] };
}

const bone = new Matrix4();

/** Frames a second by playing speed: slow movements need more of them. */
function frameRateFor(speed: number): number {
  if (speed > 0.8) return 45;
  if (speed >= 0.5) return 60;
  return speed >= 0.25 ? 90 : 120;
}

/**
 * Shows the poses of a clip, each of which is worked out once for all figures of a model. Only the model as it was
 * loaded has bones; they are taken out of its tree, and its copies share them. Without bones it is a plain animator.
 */
export class Animator2 extends Animator {
  declare readonly _controllerLayers: AnimatorControllerLayer2[];
  skeleton: SharedSkeleton | null = null;
  /** Whether this is the model as it was loaded, to which the bones belong. */
  isSource = false;
  /** The pose shown: a frame of a clip, or one that only this figure has. */
  curBones: BoneFrame | null = null;
  animatorBone?: AnimatorBone;
  private readonly swungBones = new BoneFrame();
  private _linkAvatarSprites: Sprite3D[] = [];

  // ---- from the file to the last copy

  override _parse(data: Animator2Data): void {
    this._findRenderables();
    const avatar = data.avatar && WorldLoader.getRes<Avatar2>(data.avatar.path);
    const lent = avatar?.lendTo(this.owner);
    if (lent) for (const { owner } of this.skinned) (owner as SkinnedMeshSprite3D2)._findBones(this.owner);
    super._parse(data);
    this.skeleton = takeSkeleton(this.owner, this.skinned, lent, data.avatar?.linkSprites);
    this.isSource = !!this.skeleton;
    if (this.skeleton) this.skeleton.isLent = !!lent;
    this.lead();
  }

  /** The copy uses the same bones. */
  override _cloneTo(clone: Component): void {
    const animator = clone as Animator2;
    animator.skeleton = this.skeleton;
    super._cloneTo(animator);
    animator._findRenderables();
    animator.lead();
  }
  protected override _cloneState(state: AnimatorState, clone: Animator): AnimatorState {
    const copy = super._cloneState(state, clone);
    if (!this.skeleton) return copy;
    const { _realtimeDatas, _currentFrameIndices } = state;
    return Object.assign(copy, { _nodeOwners: ownersFor(clone, state), _realtimeDatas, _currentFrameIndices });
  }

  private get skinned(): SkinnedMeshRenderer2[] {
    return this._renderableSprites
      .map((sprite) => sprite._render)
      .filter((render) => render instanceof SkinnedMeshRenderer2);
  }
  /** Lets meshes and attachments follow this figure's bones. */
  private lead(): void {
    if (!this.skeleton) return;
    for (const render of this.skinned) render._animator = this;
    for (const { bone, sprite } of this.skeleton.linkMap2) {
      const attached = this.owner._findByName(sprite);
      if (attached) this.linkSprite3DToAvatarNode(bone, attached);
    }
  }

  override addControllerLayer(layer: AnimatorControllerLayer2): void {
    if (this._controllerLayers.length) throw new Error('一个Animator只支持一个控制器！！！');
    super.addControllerLayer(layer);
  }
  protected override _createLayer(name: string): AnimatorControllerLayer2 {
    return new AnimatorControllerLayer2(name);
  }

  /** The bones and all poses end with the loaded model; it goes after its copies. */
  protected override _destroy(): void {
    if (this.isSource) {
      this.clearCacheFrames();
      this.skeleton!.destroy();
    }
    super._destroy();
  }

  // ---- playing

  override get speed(): number {
    return this._speed;
  }
  /** The poses are worked out anew. Clips of a model change together, so the first that is fine enough ends the walk. */
  override set speed(value: number) {
    this._speed = value;
    this.clearCacheFrames();
    const rate = frameRateFor(value);
    this._controllerLayers[0]?._states.every(({ _clip }) => (_clip as AnimationClip2).raiseFrameRate(rate));
  }

  override crossFade(name: string, transitionDuration: number, layerIndex = 0, normalizedTime?: number): void {
    const layer = this._controllerLayers[layerIndex];
    if (!layer?._statesMap[name]?._clip) return;
    this.play(name, layerIndex, normalizedTime);
    if (this.curBones && transitionDuration > 0 && !this.skeleton!.isLent) {
      layer._preStateFrame.copy(this.curBones);
      layer._crossDuration = transitionDuration;
    } else this.poseNow();
  }

  /** Hair and capes that swing behind the movement, for this figure only. */
  setDynamic(animatorBone?: AnimatorBone): void {
    this.animatorBone = animatorBone;
  }

  clearCacheFrames(clipName?: string): void {
    for (const { name, _clip } of this._controllerLayers[0]?._states ?? []) {
      if (clipName === undefined || name === clipName) (_clip as AnimationClip2).cacheFrames.delete(this.skeleton!);
    }
  }

  // ---- poses

  /** The pose to draw. A figure may be drawn before its first update. */
  get shownBones(): BoneFrame {
    if (!this.curBones) this.poseNow();
    return this.curBones ?? this.skeleton!.resting;
  }
  /** The matrix of a bone as seen from the model, which stands for a missing one; good until the next call. */
  getBoneWorldById(boneID: number): readonly number[] {
    const matrices = this.skeleton ? this.shownBones.matrices : [];
    return (boneID * 16 in matrices ? bone.fromArray(matrices, boneID * 16) : bone.identity()).elements;
  }

  private poseNow(): void {
    const layer = this._controllerLayers[0];
    const state = layer?._playStateInfo._currentState;
    if (state?._clip) this._pose(layer!, state, true);
  }

  protected override _pose(layer: AnimatorControllerLayer2, state: AnimatorState, isFirstLayer: boolean): void {
    const { skeleton, animatorBone } = this;
    if (!skeleton) {
      super._pose(layer, state, isFirstLayer);
      return;
    }
    if (skeleton.destroyed) return; // the last pose stays
    const frame = animatorBone
      ? this.swing(layer, state, skeleton, animatorBone)
      : this.frameOf(layer, state, skeleton);
    this.curBones = this.fadeTo(frame, layer, state);
    this._updateAvatarNodesToSprite();
  }

  /** A frame of a clip. The first figure that needs it works it out for all. */
  private frameOf(layer: AnimatorControllerLayer2, state: AnimatorState, skeleton: SharedSkeleton): BoneFrame {
    const clip = state._clip as AnimationClip2;
    const index = layer._playStateInfo._curFrame;
    const frames = clip.framesOf(skeleton);
    const known = frames[index];
    if (known && skeleton.isComplete(known)) {
      if (clip._materialNodes.length) this.move(layer, state, clip._materialNodes);
      return known;
    }
    skeleton.rest();
    clip._evaluate(clip.timeOf(index), state._currentFrameIndices, state._realtimeDatas);
    this.apply(layer, state);
    frames[index] = (known ?? new BoneFrame()).setCurFrameMatrixs(skeleton._avatarNodeIdMap);
    return frames[index];
  }

  /** Springs work in the world, where the figure stands; afterwards the pose is converted back to the model's space. */
  private swing(
    layer: AnimatorControllerLayer2,
    state: AnimatorState,
    skeleton: SharedSkeleton,
    springs: AnimatorBone,
  ): BoneFrame {
    skeleton.rest();
    this.move(layer, state);
    for (const { transform } of skeleton.bonesRootList) transform._setParent(this.owner.transform);
    springs.UpdateDynamicBones(this);
    for (const { transform } of skeleton.bonesRootList) transform._setParent(null);
    return this.swungBones.setCurFrameMatrixs(skeleton._avatarNodeIdMap);
  }

  /** Starts a fade, which ends with its clip at the latest. */
  private fadeTo(frame: BoneFrame, layer: AnimatorControllerLayer2, state: AnimatorState): BoneFrame {
    if (layer._crossDuration <= 0) return frame;
    const { _elapsedTime, _startPlayTime } = layer._playStateInfo;
    const length = Math.min(layer._crossDuration, state._clip!._duration - _startPlayTime);
    const weight = (_elapsedTime - _startPlayTime) / length;
    if (weight < 1) return layer._tempFrame.getCrossFrameMatrixs(layer._preStateFrame, frame, weight);
    layer._crossDuration = 0;
    return frame;
  }

  private move(layer: AnimatorControllerLayer, state: AnimatorState, nodes?: readonly number[]): void {
    this._updateClipDatas(state, layer._playStateInfo, nodes);
    this.apply(layer, state, nodes);
  }
  private apply(layer: AnimatorControllerLayer, state: AnimatorState, nodes?: readonly number[]): void {
    const isAdditive = layer.blendingMode !== AnimatorControllerLayer.BLENDINGMODE_OVERRIDE;
    this._setClipDatasToNode(state, isAdditive, layer.defaultWeight, true, nodes);
  }

  // ---- what hangs on bones

  addLinkNode(nodeName: string): Sprite3D | null {
    return this.skeleton?.addLinkNode(nodeName) ?? null;
  }

  /** Attaches the sprite to a bone; false when there is no such bone. */
  linkSprite3DToAvatarNode(nodeName: string, sprite3D: Sprite3D): boolean {
    const node = this.addLinkNode(nodeName);
    if (!node) {
      Framework.logError(`${sprite3D.name}找不到对应的骨骼：${nodeName}`);
      return false;
    }
    if (sprite3D.parent !== this.owner) this.owner.addChild(sprite3D);
    this.unLinkSprite3DToAvatarNode(sprite3D);
    sprite3D.transform._dummy = node;
    this._linkAvatarSprites.push(sprite3D);
    this.poseNow(); // the bone may be new to the pose shown
    this._updateAvatarNodesToSprite();
    return true;
  }
  unLinkSprite3DToAvatarNode(sprite3D: Sprite3D): boolean {
    const index = this._linkAvatarSprites.indexOf(sprite3D);
    if (index < 0) return false;
    this._linkAvatarSprites.splice(index, 1);
    sprite3D.transform._dummy = null;
    return true;
  }

  /** Moves the attached sprites. Those that were taken out of the model aren't moved any more. */
  private _updateAvatarNodesToSprite(): void {
    for (let i = this._linkAvatarSprites.length - 1; i >= 0; i--) {
      const sprite = this._linkAvatarSprites[i]!;
      const { transform } = sprite;
      if (sprite.parent !== this.owner) this.unLinkSprite3DToAvatarNode(sprite);
      else if (!sprite.isStatic) transform.localMatrix = bone.fromArray(this.getBoneWorldById(transform._dummy!.index));
    }
  }
}

/** What a clip moves: shared bones, and this figure's own materials. */
function ownersFor(clone: Animator, { _clip, _nodeOwners }: AnimatorState): AnimatorState['_nodeOwners'] {
  const { _materialNodes, _nodes } = _clip as AnimationClip2;
  if (!_materialNodes.length) return _nodeOwners;
  return _nodeOwners.map((owner, i) => {
    if (!owner || !_materialNodes.includes(i)) return owner;
    const target = clone._findTarget(_nodes[i]!);
    return target && owner.of(target);
  });
}
