import { MeshoptSimplifier } from 'meshoptimizer';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { MeshSource } from './writeMesh';

const TRIANGLES = 450;

await MeshoptSimplifier.ready;

/** The outline of a figure in few triangles between its own corners, for its shadow and its mirror image. */
export function roughly({ declaration, vertices, indices }: MeshSource): Uint16Array {
  const places = Float32Array.from(declaration.read(vertices, VertexMesh.MESH_POSITION0)!);
  const [few] = MeshoptSimplifier.simplify(Uint32Array.from(indices), places, 3, TRIANGLES * 3, 1, [
    'Permissive',
    'Prune',
  ]);
  return Uint16Array.from(few);
}
