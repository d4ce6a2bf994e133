/*
 * Turns a mesh and its materials into render elements and decides whether they are worth drawing.
 * Setting the mesh or the materials rebuilds the elements, which cameras later collect if
 * _needRender agrees. That check adds the distance from the scene's role to the frustum test of
 * the base class.
 */
import { Box3 } from 'three/src/math/Box3.js';
import type { Frustum } from 'three/src/math/Frustum.js';
import type { Sphere } from 'three/src/math/Sphere.js';
import type { Vector3 } from 'three/src/math/Vector3.js';
import type { Mesh } from '#engine/world/drawing/Mesh';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { BaseRender } from './BaseRender';
import type { RenderContext } from './RenderContext';

/** Values that not all meshes have, and the switches that tell shaders about them. */
const OPTIONAL = [
  [VertexMesh.MESH_COLOR0, Shader3D.getDefineByName('COLOR')],
  [VertexMesh.MESH_TEXTURECOORDINATE0, Shader3D.getDefineByName('UV')],
  [VertexMesh.MESH_TEXTURECOORDINATE1, Shader3D.getDefineByName('UV1')],
] as const;

/** Metres around the player's role in which meshes are drawn. */
const USUAL_RANGE = 100;
/**
 * Scratch space shared by all renderers; its values hold until the next distance test.
 */
const box = new Box3();

/** Draws the parts of a mesh. */
export class MeshRenderer extends BaseRender {
  /** The object will be merged with others. */
  _isPartOfStaticMesh3d = false;
  protected mesh: Mesh | null = null;

  get sharedMesh(): Mesh | null {
    return this.mesh;
  }
  set sharedMesh(mesh: Mesh | null) {
    // The new mesh is counted before the old one is released, so setting the same mesh again never
    // lets its count fall to zero in between.
    mesh?._addReference();
    this.mesh?._removeReference();
    this.mesh = mesh;
    for (const [usage, define] of OPTIONAL) {
      const isThere = mesh?._vertexBuffer.vertexDeclaration.getVertexElementByUsage(usage);
      // Also switches off what the previous mesh had and this one lacks.
      this._shaderValues.setDefine(define, !!isThere);
    }
    this._refreshElements();
  }

  protected override get _localBounds(): Sphere | undefined {
    return this.mesh?.bounds;
  }

  override _needRender(frustum: Frustum, context: RenderContext): boolean {
    const { RoleTransform: role, killRange } = context.scene;
    // Without a role the distance does not matter. A range of 0 or undefined means the usual one.
    return (!role || this.isWithin(killRange || USUAL_RANGE, role.position)) && super._needRender(frustum, context);
  }
  /** Height is ignored. */
  private isWithin(range: number, { x, z }: Vector3): boolean {
    if (!this.mesh) return false;
    // The box encloses the mesh after rotation and scaling, so distance counts from its edges and
    // not from the object's origin.
    const { min, max } = box.copy(this.mesh.box).applyMatrix4(this.owner!.transform.worldMatrix);
    return x >= min.x - range && x <= max.x + range && z >= min.z - range && z <= max.z + range;
  }

  override _refreshElements(): void {
    const { mesh } = this;
    const materials = this.sharedMaterials;
    // Two parts with three materials give three elements, the third drawing part 0 again. With
    // fewer materials than parts, the remaining elements have none and cameras skip them.
    const count = mesh ? Math.max(mesh.subMeshCount, materials.length) : 0;
    // Drops surplus elements; those that remain are reused by _setElement.
    this._renderElements.length = Math.min(this._renderElements.length, count);
    for (let i = 0; i < count; i++) this._setElement(i, mesh!.getSubMesh(i) ?? mesh!.getSubMesh(0)!, materials[i]);
  }

  override _cloneTo(copy: BaseRender): void {
    // The setter takes a reference for the copy, which can then be destroyed on its own.
    (copy as MeshRenderer).sharedMesh = this.mesh;
    super._cloneTo(copy);
  }

  override _destroy(): void {
    this.mesh?._removeReference();
    this.mesh = null;
    super._destroy();
  }
}
