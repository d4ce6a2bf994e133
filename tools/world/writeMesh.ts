/*
 * Packs a mesh into bytes in one fixed order: the layout of a vertex, vertices, indices, parts,
 * bounds, bones. Blocks of varying length have their size or count in front, and what is left out
 * of the source is written as a default or a count of zero.
 */
import type { Matrix4 } from 'three/src/math/Matrix4.js';
import type { MeshPart } from '#engine/world/drawing/Mesh';
import type { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { MESH_VERSION, VERTEX_FORMATS } from '#engine/world/files/meshFile';
import { ByteWriter } from './ByteWriter';

export interface MeshSource {
  declaration: VertexDeclaration;
  vertices: Uint8Array;
  indices: Uint16Array;
  parts?: MeshPart[];
  /** The whole once more in few triangles. */
  rough?: Uint16Array;
  bounds: { centre: readonly number[]; radius: number };
  bones?: { name: string; inverseBindPose: Matrix4 }[];
}

export function writeMesh(mesh: MeshSource): Uint8Array {
  const out = new ByteWriter().string(MESH_VERSION);
  const { vertexElements } = mesh.declaration;
  out.uint8(vertexElements.length);
  for (const { usage, count, format, normalized } of vertexElements) {
    out.uint8(usage).uint8(count).uint8(VERTEX_FORMATS.indexOf(format)).uint8(Number(normalized));
  }
  out.int32(mesh.vertices.byteLength).bytes(mesh.vertices);
  const rough = mesh.rough ?? new Uint16Array();
  // Both sets of triangles form one block under a common count, the rough ones last. Their own
  // number follows after the parts and tells where they begin: with 660 and 60 indices, at 720 -
  // 60 = 660.
  out
    .int32(mesh.indices.length + rough.length)
    .bytes(mesh.indices)
    .bytes(rough);
  // Without parts, one part covers the full indices and leaves out the rough ones.
  const parts = mesh.parts ?? [{ indexStart: 0, indexCount: mesh.indices.length }];
  out.uint8(parts.length);
  for (const { indexStart, indexCount } of parts) out.int32(indexStart).int32(indexCount);
  out.int32(rough.length);
  for (const number of mesh.bounds.centre) out.float32(number);
  out.float32(mesh.bounds.radius);
  out.uint8(mesh.bones?.length ?? 0);
  for (const { name, inverseBindPose } of mesh.bones ?? []) {
    // The sixteen numbers stand column by column, as three.js keeps them.
    out.string(name).bytes(Float32Array.from(inverseBindPose.elements));
  }
  return out.finish();
}
