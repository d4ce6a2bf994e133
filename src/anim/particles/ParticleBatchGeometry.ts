import type { Vector3 } from 'three/src/math/Vector3.js';
import { BufferState } from '#engine/world/BufferState';
import { device } from '#engine/world/Device';
import { GeometryElement } from '#engine/world/GeometryElement';
import { IndexBuffer3D } from '#engine/world/IndexBuffer3D';
import type { Mesh } from '#engine/world/Mesh';
import type { RenderContext } from '#engine/world/RenderContext';
import { BufferUsage, VertexBuffer3D } from '#engine/world/VertexBuffer3D';
import { VertexDeclaration } from '#engine/world/VertexDeclaration';
import { VertexMesh } from '#engine/world/VertexMesh';
import { limits } from './limits';
import type { ParticleBatchRenderElement } from './ParticleBatchRenderElement';
import type { ParticleInfo, ShurikenParticleSystem2 } from './ShurikenParticleSystem2';
import { isBorn, start } from './startValues';
import { BIRTH_TIME, RECORD, writeRecord } from './writeRecord';

/** Attributes by their places, in the order in which they lie. */
export const BILLBOARD_ATTRIBUTES = {
  a_CoordinateStredBillboard: 0,
  a_MeshPosition: 1,
  a_ShapePositionStartLifeTime: 4,
  a_DirectionTime: 5,
  a_StartColor: 6,
  a_StartSizeShape: 8,
  a_StartrotateOpen3rotate: 9,
  a_GravityStartSpeed: 10,
  a_Random0: 11,
  a_Random1: 12,
  a_SimWorldPosTexureIndex: 13,
  a_SimulationWorldRotation: 14,
  a_SpaceSModeMeshTypeIndex: 15,
} as const;

const DECLARATION = new VertexDeclaration(
  Object.values(BILLBOARD_ATTRIBUTES).map((usage) => [usage, usage === 1 ? 3 : 4] as [number, number]),
);
const FLOATS = DECLARATION.vertexStride / 4;
const CORNERS = 4;
const QUAD = FLOATS * CORNERS;
const RECORD_AT = 7;
const TRIANGLES = [0, 2, 1, 0, 3, 2];
const SQUARE = [
  [-0.5, -0.5, 0, 1],
  [0.5, -0.5, 1, 1],
  [0.5, 0.5, 1, 0],
  [-0.5, 0.5, 0, 0],
] as const;
const WHOLE = [1, 1, 0, 0];
const STRETCHED = 1;

/** Flat particles of several systems in one draw. Each is written once, when it is born. */
export class ParticleBatchGeometry extends GeometryElement {
  private readonly vertices = new Float32Array(QUAD * limits.particles);
  private readonly buffer = new VertexBuffer3D(DECLARATION, new Uint8Array(this.vertices.buffer), BufferUsage.Dynamic);
  private readonly indices = new IndexBuffer3D(
    Uint16Array.from({ length: limits.particles * 6 }, (_, i) => Math.floor(i / 6) * CORNERS + TRIANGLES[i % 6]!),
  );
  private readonly state = new BufferState(this.buffer, this.indices);
  private readonly used = new Uint8Array(limits.particles);
  /** The highest slot in use. */
  private last = -1;
  private isStale = false;

  addBatchParticle(
    system: ShurikenParticleSystem2,
    info: ParticleInfo,
    position: Vector3,
    direction: Vector3,
    time: number,
  ): boolean {
    if (!isBorn(system, info, time)) return true;
    if (info.place === null) {
      info.place = this.used.indexOf(0);
      if (info.place < 0) throw new Error('超出最大个数了');
      this.used[info.place] = 1;
    }
    this.last = Math.max(this.last, info.place);

    const { vertices } = this;
    const first = info.place * QUAD;
    this.writeCorners(system, first);
    const record = vertices.subarray(first + RECORD_AT, first + RECORD_AT + RECORD);
    writeRecord(record, system, position, direction, time);
    for (let corner = 1; corner < CORNERS; corner++) vertices.set(record, first + corner * FLOATS + RECORD_AT);
    this.isStale = true;
    return true;
  }

  private writeCorners(system: ShurikenParticleSystem2, first: number): void {
    const { particleRenderer } = system.owner;
    const [width, height, left, top] = start.uv as unknown as [number, number, number, number];
    const [tx, ty, tz, tw] = particleRenderer.tilingOffset?.toArray() ?? WHOLE;
    const corners = particleRenderer.isMesh ? cornersOf(particleRenderer.mesh!) : SQUARE;
    corners.forEach((corner, i) => {
      const at = first + i * FLOATS;
      const [x, y, u, v, z = 0] = corner as readonly [number, number, number, number, number?];
      this.vertices[at] = (left + u * width) * tx! + tz!;
      this.vertices[at + 1] = (top + v * height - 1) * ty! - tw! + 1;
      if (particleRenderer.renderMode === STRETCHED) {
        this.vertices[at + 2] = particleRenderer.stretchedBillboardLengthScale;
        this.vertices[at + 3] = particleRenderer.stretchedBillboardSpeedScale;
      }
      this.vertices.set([x, y, z], at + 4);
    });
  }

  removeParticleByInfo(info: ParticleInfo): void {
    if (info.place === null) return;
    for (let corner = 0; corner < CORNERS; corner++) {
      this.vertices[info.place * QUAD + corner * FLOATS + RECORD_AT + BIRTH_TIME] = 0;
    }
    this.used[info.place] = 0;
    info.place = null;
    this.isStale = true;
  }
  resetCurMaxCount(): void {
    this.last = this.used.lastIndexOf(1);
  }

  override _prepareRender(context: RenderContext): boolean {
    for (const system of (context.renderElement as ParticleBatchRenderElement).members) system._prepareRender();
    if (this.isStale) this.buffer.upload((this.last + 1) * QUAD * 4);
    this.isStale = false;
    return true;
  }
  override _render(): void {
    if (this.last < 0) return;
    const { gl } = device;
    this.state.bind();
    gl.drawElements(gl.TRIANGLES, (this.last + 1) * 6, gl.UNSIGNED_SHORT, 0);
  }

  override destroy(): void {
    super.destroy();
    this.state.destroy();
    this.buffer.destroy();
    this.indices.destroy();
  }
}

/** The corners of a mesh of two triangles: those that both share come first and third. */
function cornersOf(mesh: Mesh): number[][] {
  const { data, vertexDeclaration } = mesh._vertexBuffer;
  const uvs = vertexDeclaration.read(data, VertexMesh.MESH_TEXTURECOORDINATE0);
  if (mesh.vertexCount !== CORNERS) throw new Error('board mesh 的顶点数应该为４个');
  if (!uvs) throw new Error('board mesh 没有设置uv');
  const places = vertexDeclaration.read(data, VertexMesh.MESH_POSITION0)!;
  mesh.indexOrders ??= orderOf([...mesh._indexBuffer.data.subarray(0, 6)]);
  return mesh.indexOrders.map((i) => [
    places[i * 3]!,
    places[i * 3 + 1]!,
    uvs[i * 2]!,
    uvs[i * 2 + 1]!,
    places[i * 3 + 2]!,
  ]);
}
function orderOf(indices: number[]): number[] {
  const [first, second] = [indices.slice(0, 3), indices.slice(3)];
  const shared = first.filter((index) => second.includes(index));
  const [only, other] = [first, second].map((triangle) => triangle.find((index) => !shared.includes(index))!);
  return [shared[0]!, only!, shared[1]!, other!];
}
