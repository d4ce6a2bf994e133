import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Sphere } from 'three/src/math/Sphere.js';
import type { Mesh } from '#engine/world/drawing/Mesh';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { MeshRenderer } from './MeshRenderer';
import type { RenderContext } from './RenderContext';
import type { Sprite3D } from './Sprite3D';
import type { Transform3D } from './Transform3D';

/** As many bone matrices fit into the uniforms of every phone. */
export const MAX_BONES = 24;
const BONES = Shader3D.propertyNameToID('u_Bones');
const BONE = Shader3D.getDefineByName('BONE');
const inverse = new Matrix4();
const bone = new Matrix4();

/** Draws a mesh whose vertices follow bones. */
export class SkinnedMeshRenderer extends MeshRenderer {
  /** In the order of the mesh's own list. */
  _bones: Sprite3D[] = [];
  _cacheRootBone: Sprite3D | null = null;
  private skin = new Float32Array();
  private readonly roomy = new Sphere();

  constructor(owner: Sprite3D | null) {
    super(owner);
    this._shaderValues.addDefine(BONE);
  }

  /** Larger than the resting mesh, since limbs swing out. */
  protected override get _localBounds(): Sphere | undefined {
    if (!this.mesh) return undefined;
    this.roomy.copy(this.mesh.bounds).radius *= 1.4;
    return this.roomy;
  }

  override _renderUpdate(context: RenderContext, transform: Transform3D | null): void {
    super._renderUpdate(context, transform);
    this._shaderValues.set(BONES, this._computeSkinnedData(this.mesh!));
  }

  /** What moves vertices from the resting to the present place, in the space of the object itself. */
  _computeSkinnedData(mesh: Mesh): Float32Array {
    const { _bones: bones } = this;
    if (this.skin.length !== bones.length * 16) this.skin = new Float32Array(bones.length * 16);
    inverse.copy(this.owner!.transform.worldMatrix).invert();
    for (let i = 0; i < bones.length; i++) {
      bone.multiplyMatrices(inverse, bones[i]!.transform.worldMatrix).multiply(mesh.inverseBindPoses[i]!);
      this.skin.set(bone.elements, i * 16);
    }
    return this.skin;
  }
}
