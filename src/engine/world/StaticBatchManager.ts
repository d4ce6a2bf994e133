import { MeshSprite3D } from './MeshSprite3D';
import { SkinnedMeshSprite3D } from './SkinnedMeshSprite3D';
import type { Sprite3D } from './Sprite3D';
import { StaticMesh3D } from './StaticMesh3D';
import { VertexDeclaration } from './VertexDeclaration';
import { VertexMesh } from './VertexMesh';

/** Metres within which still meshes are merged. */
const NEIGHBOURHOOD = 40;

/** Position, height, normal, colour, two places in pictures and tangent of merged scenery. */
const BAKED = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_BLENDWEIGHT0, 1],
  [VertexMesh.MESH_NORMAL0, 3],
  [VertexMesh.MESH_COLOR0, 4],
  [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
  [VertexMesh.MESH_TEXTURECOORDINATE1, 2],
  [VertexMesh.MESH_TANGENT0, 4],
]);

/** Merges still scenery, which costs one drawing for many things. */
export class StaticBatchManager {
  static readonly instance = new StaticBatchManager();

  /** Without a list, everything still below the owner is merged; things named "hide" are switched on and off alone. */
  static combine(owner: Sprite3D, sprites?: readonly Sprite3D[]): void {
    StaticBatchManager.instance.combine(owner, sprites ?? stillBelow(owner, []));
  }

  combine(owner: Sprite3D, sprites: readonly Sprite3D[]): void {
    const batches: StaticMesh3D[] = [];
    for (const sprite of sprites) {
      if (!canMerge(sprite)) continue;
      const { x, z } = sprite.transform.position;
      const place = `${Math.floor(x / NEIGHBOURHOOD)},${Math.floor(z / NEIGHBOURHOOD)},${sprite.layer}`;
      let batch = batches.find((candidate) => candidate.addTest(sprite, place));
      if (!batch) batches.push((batch = new StaticMesh3D(BAKED)));
      batch.add(sprite, place);
    }
    for (const batch of batches) batch.finishInit(owner);
  }
}

/** One mesh with one material, which no part of a shader shows differently. */
function canMerge(sprite: Sprite3D): sprite is MeshSprite3D {
  if (!(sprite instanceof MeshSprite3D) || sprite instanceof StaticMesh3D || !sprite.active) return false;
  const { sharedMesh, sharedMaterials } = sprite._render;
  return sharedMesh?.subMeshCount === 1 && sharedMaterials.length === 1;
}

function stillBelow(sprite: Sprite3D, found: Sprite3D[]): Sprite3D[] {
  for (let i = 0; i < sprite.numChildren; i++) {
    const child = sprite.getChildAt(i)!;
    if (child.name === 'hide') continue;
    if (child.isStatic && !(child instanceof SkinnedMeshSprite3D)) found.push(child);
    stillBelow(child, found);
  }
  return found;
}
