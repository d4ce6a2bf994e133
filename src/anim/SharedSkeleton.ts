import type { Quaternion } from 'three/src/math/Quaternion.js';
import type { Vector3 } from 'three/src/math/Vector3.js';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import { BoneFrame } from './BoneFrame';

/** Something of a model that hangs on a bone, both by name. */
export interface BoneLink {
  bone: string;
  sprite: string;
}

interface Rest {
  bone: Sprite3D;
  localPosition: Vector3;
  localRotation: Quaternion;
  localScale: Vector3;
}

/** The only bones of a model. They belong to no scene: all figures of the model pose them in turn. */
export class SharedSkeleton {
  /** The bones that figures need, by name and by index. */
  readonly _avatarNodeMap = new Map<string, Sprite3D>();
  readonly _avatarNodeIdMap: Sprite3D[] = [];
  destroyed = false;
  /** Bones of an avatar: their figures go from one movement to the next at once. */
  isLent = false;
  private readonly rests: Rest[] = [];
  private readonly restFrame = new BoneFrame();

  constructor(
    readonly bonesRootList: readonly Sprite3D[],
    readonly linkMap2: readonly BoneLink[],
  ) {
    for (const root of bonesRootList) this.remember(root);
  }
  private remember(bone: Sprite3D): void {
    const { localPosition, localRotation, localScale } = bone.transform;
    const place = { localPosition: localPosition.clone(), localRotation: localRotation.clone() };
    this.rests.push({ bone, ...place, localScale: localScale.clone() });
    for (let i = 0; i < bone.numChildren; i++) this.remember(bone.getChildAt(i)!);
  }

  add(bone: Sprite3D): void {
    if (this._avatarNodeMap.has(bone.name)) return;
    bone.index = this._avatarNodeIdMap.push(bone) - 1;
    this._avatarNodeMap.set(bone.name, bone);
  }

  getBoneByName(name: string): Sprite3D | undefined {
    for (const root of this.bonesRootList) {
      const found = root._findByName(name);
      if (found) return found;
    }
    return undefined;
  }
  /** Gives a bone that moves no mesh an index, so that something can be attached to it. */
  addLinkNode(name: string): Sprite3D | null {
    const bone = this._avatarNodeMap.get(name) ?? this.getBoneByName(name);
    if (bone) this.add(bone);
    return bone ?? null;
  }

  /** Resets the bones, so that no change by the last figure remains. */
  rest(): void {
    for (const { bone, localPosition, localRotation, localScale } of this.rests) {
      const { transform } = bone;
      transform.localPosition = localPosition;
      transform.localRotation = localRotation;
      transform.localScale = localScale;
    }
  }
  get resting(): BoneFrame {
    if (this.isComplete(this.restFrame)) return this.restFrame;
    this.rest();
    return this.restFrame.setCurFrameMatrixs(this._avatarNodeIdMap);
  }
  /** Whether a frame has all bones: some may have been added since. */
  isComplete({ matrices }: BoneFrame): boolean {
    return matrices.length === this._avatarNodeIdMap.length * 16;
  }

  destroy(): void {
    this.destroyed = true;
    for (const root of this.bonesRootList) root.destroy();
  }
}
