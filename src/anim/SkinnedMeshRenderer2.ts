/*
 * Skins a mesh with the bone matrices of the frame that its animator shows, not with the bones as
 * they stand now. The result is stored in that frame under the mesh, so a second request does no
 * work until the frame is refilled, which clears the store. While no animator is set, both methods
 * fall back on what the base class does.
 */
import { Matrix4 } from 'three/src/math/Matrix4.js';
import type { Mesh } from '#engine/world/drawing/Mesh';
import type { RenderContext } from '#engine/world/scene/RenderContext';
import { SkinnedMeshRenderer } from '#engine/world/scene/SkinnedMeshRenderer';
import type { Transform3D } from '#engine/world/scene/Transform3D';
import type { Animator2 } from './Animator2';

const bone = new Matrix4();

/** Draws a mesh in its animator's pose, even if the shared bones have moved on. */
export class SkinnedMeshRenderer2 extends SkinnedMeshRenderer {
  _animator: Animator2 | null = null;

  /** Poses are told as seen from the model. */
  override _update(context: RenderContext, transform: Transform3D | null): void {
    super._update(context, this._animator?.owner.transform ?? transform);
  }

  override _computeSkinnedData(mesh: Mesh): Float32Array {
    if (!this._animator) return super._computeSkinnedData(mesh);
    const { matrices, cacheSkinData } = this._animator.shownBones;
    let skin = cacheSkinData.get(mesh);
    if (skin) return skin;
    const { _bones: bones } = this;
    skin = new Float32Array(bones.length * 16);
    for (let i = 0; i < bones.length; i++) {
      // Matrices lie in the order of bone indices, bind poses in the order of the mesh: a bone
      // with index 3 reads from 48, whatever i is.
      bone.fromArray(matrices, bones[i]!.index * 16).multiply(mesh.inverseBindPoses[i]!);
      skin.set(bone.elements, i * 16);
    }
    cacheSkinData.set(mesh, skin);
    return skin;
  }
}
