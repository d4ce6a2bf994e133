/*
 * Collects meshes that agree in material, lightmap, `_posId_` and vertex room, and bakes them into
 * a single vertex and index buffer. Callers ask `addTest` first, then call `add`, and at the end
 * call `finishInit` once with the object that the result shall hang below. Baking moves each
 * vertex into the space of that object, so the result follows it when it moves. The sources are
 * destroyed or lose their mesh only after their data has been copied.
 */
import { Matrix3 } from 'three/src/math/Matrix3.js';
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Mesh } from '#engine/world/drawing/Mesh';
import type { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { MeshSprite3D } from './MeshSprite3D';
import type { Sprite3D } from './Sprite3D';
import type { Transform3D } from './Transform3D';

/**
 * Scratch values, overwritten by each bake; nothing may keep a reference to them.
 */
const toRoot = new Matrix4();
const turn = new Matrix3();
const vector = new Vector3();

/** Many still meshes of one material, baked into one that is drawn at once. */
export class StaticMesh3D extends MeshSprite3D {
  /** Indices are numbers of 16 bits. */
  static readonly maxBatchVertexCount = 65535;

  readonly _batchElements: MeshSprite3D[] = [];
  /**
   * Both totals must equal the sums over the members, because `finishInit` sizes its arrays by
   * them.
   */
  _currentBatchVertexCount = 0;
  _currentBatchIndexCount = 0;

  constructor(private readonly _vertexDeclaration: VertexDeclaration) {
    super();
  }

  /**
   * Changes nothing. A new batch has no key yet, so its first mesh goes to `add` without this
   * test.
   */
  addTest(sprite: MeshSprite3D): boolean {
    const { sharedMaterial, lightmapIndex, sharedMesh } = sprite._render;
    return (
      lightmapIndex === this._render.lightmapIndex &&
      sharedMaterial === this._render.sharedMaterial &&
      sprite._posId_ === this._posId_ &&
      this._currentBatchVertexCount + sharedMesh!.vertexCount <= StaticMesh3D.maxBatchVertexCount
    );
  }

  /** Adds a mesh if it fits the first one. */
  add(sprite: MeshSprite3D): void {
    const { sharedMaterial, lightmapIndex, sharedMesh } = sprite._render;
    // The first member sets the key that `addTest` compares later ones with.
    if (!this._batchElements.length) {
      this._render.sharedMaterial = sharedMaterial!;
      this._render.lightmapIndex = lightmapIndex;
      this._posId_ = sprite._posId_;
      this.layer = sprite.layer;
    }
    this._batchElements.push(sprite);
    // `StaticBatchManager` passes over marked objects, so none ends up in two batches.
    sprite._render._isPartOfStaticMesh3d = true;
    this._currentBatchVertexCount += sharedMesh!.vertexCount;
    this._currentBatchIndexCount += sharedMesh!.indexCount;
  }

  remove(sprite: MeshSprite3D): void {
    const index = this._batchElements.indexOf(sprite);
    // Without this, `splice(-1, 1)` would take out the last member instead.
    if (index < 0) return;
    this._batchElements.splice(index, 1);
    sprite._render._isPartOfStaticMesh3d = false;
    this._currentBatchVertexCount -= sprite._render.sharedMesh!.vertexCount;
    this._currentBatchIndexCount -= sprite._render.sharedMesh!.indexCount;
  }

  /** Merges the members into one mesh below `rootOwner`. A single member stays as it is. */
  finishInit(rootOwner: Sprite3D): Mesh | null {
    // Taking the mark off lets a later `combine` pick up the lone mesh again. The loop may remove
    // while it iterates, as there is one member at most.
    if (this._batchElements.length < 2) {
      for (const sprite of this._batchElements) this.remove(sprite);
      this.destroy();
      return null;
    }
    // The stride is in bytes and the array in floats: 32 bytes and 6 vertices give 8 * 6 = 48
    // floats.
    const vertices = new Float32Array((this._vertexDeclaration.vertexStride / 4) * this._currentBatchVertexCount);
    const indices = new Uint16Array(this._currentBatchIndexCount);
    let vertexAt = 0;
    let indexAt = 0;
    for (const { transform, _render: render } of this._batchElements) {
      const mesh = render.sharedMesh!;
      // Only mirroring relative to the owner counts: if both are mirrored, the order stays.
      const isMirrored = transform._isFrontFaceInvert !== rootOwner.transform._isFrontFaceInvert;
      const order = isMirrored ? [0, 2, 1] : [0, 1, 2]; // keeps the front in front
      const source = mesh._indexBuffer.data.subarray(0, mesh.indexCount);
      // With 3 vertices already written, a mirrored 0, 1, 2 becomes 3, 5, 4.
      for (let i = 0; i < source.length; i++) indices[indexAt + i] = source[i - (i % 3) + order[i % 3]!]! + vertexAt;
      indexAt += source.length;
      vertexAt += this._getStaticBatchBakedVertexs(vertices, vertexAt, rootOwner.transform, transform, render, mesh);
    }
    const mesh = new Mesh(this._vertexDeclaration, new Uint8Array(vertices.buffer), indices);
    mesh.isPrivate = true;
    this._render.sharedMesh = mesh;
    rootOwner.addChild(this);
    for (const sprite of this._batchElements) {
      // the object stays, since others may be its children
      if (sprite.numChildren) sprite._render.sharedMesh = null;
      else sprite.destroy();
    }
    this._batchElements.length = 0;
    return mesh;
  }

  /**
   * Writes one mesh from vertex `batchOffset` on and returns how many vertices it took, by which
   * the caller moves on. Without an owner the result is in world space.
   */
  _getStaticBatchBakedVertexs(
    batchVertices: Float32Array,
    batchOffset: number,
    batchOwnerTransform: Transform3D | null,
    transform: Transform3D,
    render: MeshSprite3D['_render'],
    mesh: Mesh,
  ): number {
    const { data, vertexDeclaration } = mesh._vertexBuffer;
    const read = (usage: number): Float32Array | undefined => vertexDeclaration.read(data, usage);
    toRoot.copy(transform.worldMatrix);
    // The clone is needed, since `invert` works in place and would spoil the owner's own matrix.
    if (batchOwnerTransform) toRoot.premultiply(batchOwnerTransform.worldMatrix.clone().invert());
    // Normals need the inverse transpose, or uneven scales would tilt them off their surface.
    turn.getNormalMatrix(toRoot);
    // height is stored, since each plant sways by its own
    const height = vector.setFromMatrixScale(toRoot).y * (0.1 + Math.random() * 1.6);

    const stride = this._vertexDeclaration.vertexStride / 4;
    // Spreads a packed list over the interleaved vertices, skipping what the layout or the mesh
    // lacks. With a stride of 8 floats, an offset of 12 bytes and 3 earlier vertices, writing
    // starts at 3 * 8 + 3 = 27 and goes on at 35.
    const put = (usage: number, source: Float32Array | undefined, size: number): void => {
      const element = this._vertexDeclaration.getVertexElementByUsage(usage);
      if (!element || !source) return;
      for (let i = 0, at = batchOffset * stride + element.offset / 4; i < source.length; i += size, at += stride) {
        for (let k = 0; k < size; k++) batchVertices[at + k] = source[i + k]!;
      }
    };
    const places = read(VertexMesh.MESH_POSITION0)!;
    // Must be filled before `changed` overwrites `places`. The factor is drawn once per mesh: at
    // scale 1 and a random 0.5 it is 0.9, so y = 2 gives 1.8.
    const heights = new Float32Array(mesh.vertexCount);
    for (let i = 0; i < heights.length; i++) heights[i] = places[i * 3 + 1]! * height;
    put(VertexMesh.MESH_BLENDWEIGHT0, heights, 1);
    put(
      VertexMesh.MESH_POSITION0,
      changed(places, (place) => place.applyMatrix4(toRoot)),
      3,
    );
    const normals = read(VertexMesh.MESH_NORMAL0);
    put(VertexMesh.MESH_NORMAL0, normals && changed(normals, (normal) => normal.applyNormalMatrix(turn)), 3);
    // Meshes without colours get ones; otherwise the new array would leave them at zero.
    const white = new Float32Array(mesh.vertexCount * 4).fill(1);
    put(VertexMesh.MESH_COLOR0, read(VertexMesh.MESH_COLOR0) ?? white, 4);
    const uv = read(VertexMesh.MESH_TEXTURECOORDINATE0);
    put(VertexMesh.MESH_TEXTURECOORDINATE0, uv, 2);
    put(VertexMesh.MESH_TANGENT0, read(VertexMesh.MESH_TANGENT0), 4);

    // coordinates of the baked light are merged, too, so that members share one picture
    const light = read(VertexMesh.MESH_TEXTURECOORDINATE1) ?? uv?.slice();
    // The second coordinate is flipped, scaled, shifted and flipped back: 0.25 with y = 0.5 and w
    // = 0.1 gives 1 - (0.75 * 0.5 + 0.1) = 0.525.
    const { x, y, z, w } = render.lightmapScaleOffset;
    for (let i = 0; light && i < light.length; i += 2) {
      light[i] = light[i]! * x + z;
      light[i + 1] = 1 - ((1 - light[i + 1]!) * y + w);
    }
    put(VertexMesh.MESH_TEXTURECOORDINATE1, light, 2);
    return mesh.vertexCount;
  }
}

/** Changes each point of a list in place. */
function changed(list: Float32Array, change: (point: Vector3) => void): Float32Array {
  // `change` gets the shared `vector` and has to alter it in place; what it returns is ignored.
  for (let i = 0; i < list.length; i += 3) {
    vector.set(list[i]!, list[i + 1]!, list[i + 2]!);
    change(vector);
    list[i] = vector.x;
    list[i + 1] = vector.y;
    list[i + 2] = vector.z;
  }
  return list;
}
