import { Box3 } from 'three/src/math/Box3.js';
import type { Matrix4 } from 'three/src/math/Matrix4.js';
import { Sphere } from 'three/src/math/Sphere.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Resource } from '#engine/world/Resource';
import { BufferState } from './BufferState';
import { IndexBuffer3D } from './IndexBuffer3D';
import { SubMesh } from './SubMesh';
import { VertexBuffer3D } from './VertexBuffer3D';
import type { VertexDeclaration } from './VertexDeclaration';
import { VertexMesh } from './VertexMesh';

/** Which triangles are drawn with one material. */
export interface MeshPart {
  indexStart: number;
  indexCount: number;
}

/** Vertices and triangles that any number of objects show. */
export class Mesh extends Resource {
  readonly _vertexBuffer: VertexBuffer3D;
  readonly _indexBuffer: IndexBuffer3D;
  readonly _bufferState: BufferState;
  readonly _subMeshes: SubMesh[];
  /** All of a mesh with one part, roughly. */
  _rough?: SubMesh;
  /** Names of the bones that move vertices, and what brings the resting mesh into their own spaces. */
  boneNames: string[] = [];
  inverseBindPoses: Matrix4[] = [];
  bounds: Sphere;
  private _box?: Box3;

  constructor(
    declaration: VertexDeclaration,
    vertices: Uint8Array<ArrayBuffer>,
    indices: Uint16Array<ArrayBuffer>,
    parts: readonly MeshPart[] = [{ indexStart: 0, indexCount: indices.length }],
    bounds?: Sphere,
  ) {
    super();
    this._vertexBuffer = new VertexBuffer3D(declaration, vertices);
    this._indexBuffer = new IndexBuffer3D(indices);
    this._bufferState = new BufferState(this._vertexBuffer, this._indexBuffer);
    this._subMeshes = parts.map((part) => new SubMesh(this, part));
    this.bounds = bounds ?? this.measure();
  }

  get vertexCount(): number {
    return this._vertexBuffer.vertexCount;
  }
  /** Without those of the rough mesh, which lie behind them. */
  get indexCount(): number {
    return this._indexBuffer.indexCount - (this._rough?.part.indexCount ?? 0);
  }
  get subMeshCount(): number {
    return this._subMeshes.length;
  }
  getSubMesh(index: number): SubMesh | undefined {
    return this._subMeshes[index];
  }

  get box(): Box3 {
    this._box ??= new Box3().setFromArray(this.places);
    return this._box;
  }
  private get places(): Float32Array {
    const { data, vertexDeclaration } = this._vertexBuffer;
    return vertexDeclaration.read(data, VertexMesh.MESH_POSITION0)!;
  }
  private measure(): Sphere {
    const { places } = this;
    const points: Vector3[] = [];
    for (let i = 0; i < places.length; i += 3) points.push(new Vector3().fromArray(places, i));
    return new Sphere().setFromPoints(points);
  }

  protected override disposeResource(): void {
    this._bufferState.destroy();
  }
}
