/*
 * Gives the four corners of a flat particle's mesh, each as a place and texture coordinates in one
 * tuple. `cornersOf` reads a mesh when it is first asked about it and then keeps the answer, so
 * later changes to the mesh's buffers aren't noticed. A mesh without exactly four vertices or
 * without texture coordinates throws.
 */
import type { Mesh } from '#engine/world/drawing/Mesh';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';

/** Where a corner of a flat particle lies around its centre, and in its picture. */
export type Corner = readonly [x: number, y: number, z: number, u: number, v: number];

export const CORNERS = 4;
export const SQUARE: readonly Corner[] = [
  [-0.5, -0.5, 0, 0, 1],
  [0.5, -0.5, 0, 1, 1],
  [0.5, 0.5, 0, 1, 0],
  [-0.5, 0.5, 0, 0, 0],
];

const known = new WeakMap<Mesh, readonly Corner[]>();

/** The corners of a mesh of two triangles. The two shared ones come first and third. */
export function cornersOf(mesh: Mesh): readonly Corner[] {
  let corners = known.get(mesh);
  if (!corners) known.set(mesh, (corners = readCorners(mesh)));
  return corners;
}

function readCorners({ vertexCount, _vertexBuffer, _indexBuffer }: Mesh): Corner[] {
  const { data, vertexDeclaration } = _vertexBuffer;
  const uvs = vertexDeclaration.read(data, VertexMesh.MESH_TEXTURECOORDINATE0);
  if (vertexCount !== CORNERS) throw new Error('board mesh 的顶点数应该为４个');
  if (!uvs) throw new Error('board mesh 没有设置uv');
  const places = vertexDeclaration.read(data, VertexMesh.MESH_POSITION0)!;
  return getIndexOrder([..._indexBuffer.data.subarray(0, 6)]).map((i) => [
    places[i * 3]!,
    places[i * 3 + 1]!,
    places[i * 3 + 2]!,
    uvs[i * 2]!,
    uvs[i * 2 + 1]!,
  ]);
}

/**
 * Needs two triangles with two indices in common. 0, 1, 2 and 0, 2, 3 share 0 and 2, which leaves
 * 1 and 3 and gives 0, 1, 2, 3, a walk round the outline.
 */
function getIndexOrder(indices: number[]): number[] {
  const [first, second] = [indices.slice(0, 3), indices.slice(3)];
  const shared = first.filter((index) => second.includes(index));
  const [only, other] = [first, second].map((triangle) => triangle.find((index) => !shared.includes(index))!);
  return [shared[0]!, only!, shared[1]!, other!];
}
