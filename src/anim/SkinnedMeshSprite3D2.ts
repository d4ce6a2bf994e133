import { SkinnedMeshSprite3D } from '#engine/world/scene/SkinnedMeshSprite3D';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import { SkinnedMeshRenderer2 } from './SkinnedMeshRenderer2';

/** A mesh that follows the bones of a cached animator. */
export class SkinnedMeshSprite3D2 extends SkinnedMeshSprite3D {
  declare readonly _render: SkinnedMeshRenderer2;

  /** A model without any bones gets them from an avatar, later. */
  override _onTreeBuilt(root: Sprite3D): void {
    if (this._render.sharedMesh?.boneNames.some((name) => root._findByName(name))) this._findBones(root);
  }
  protected override _createRender(): SkinnedMeshRenderer2 {
    return new SkinnedMeshRenderer2(this);
  }
}
