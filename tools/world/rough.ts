import { MeshoptSimplifier } from 'meshoptimizer';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { coverageOf } from './outline';
import type { MeshSource } from './writeMesh';

/** Triangles that are tried until the outline is whole enough: wings of loose feathers need the most. */
const TRIANGLES = [450, 700, 1000, 1300, 1600];
const ENOUGH = 0.9;

await MeshoptSimplifier.ready;

/** The outline of a figure in few triangles between its own corners, for its shadow and its mirror image. */
export function roughly({ declaration, vertices, indices }: MeshSource): Uint16Array {
  const places = Float32Array.from(declaration.read(vertices, VertexMesh.MESH_POSITION0)!);
  const all = Uint32Array.from(indices);
  const coverage = coverageOf(places, all);
  let best: { few: ArrayLike<number>; share: number } = { few: all, share: 0 };
  for (const triangles of TRIANGLES) {
    // the one keeps bodies, the other what hangs loosely
    for (const [few] of [
      MeshoptSimplifier.simplify(all, places, 3, triangles * 3, 1, ['Permissive']),
      MeshoptSimplifier.simplifySloppy(all, places, 3, null, triangles * 3, 1),
    ]) {
      const share = coverage(few);
      if (share > best.share) best = { few, share };
    }
    if (best.share >= ENOUGH) break;
  }
  return Uint16Array.from(best.few);
}
