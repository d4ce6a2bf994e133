import type { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { MeshSprite3D } from './MeshSprite3D';
import type { Sprite3D } from './Sprite3D';
import { StaticMesh3D } from './StaticMesh3D';

/** Metres within which still meshes are merged. */
const NEIGHBOURHOOD = 40;

/** Merges static scenery, so that many things are drawn at once. */
export class StaticBatchManager {
  /** The vertices of merged scenery; the start-up of the 3D library sets it. */
  static _verDec: VertexDeclaration;

  /** Merges everything still below the owner. */
  static combine(owner: Sprite3D): void {
    const batches: StaticMesh3D[] = [];
    for (const sprite of stillBelow(owner, [])) {
      if (!canMerge(sprite) || isSwitched(sprite, owner)) continue;
      const { x, z } = sprite.transform.position;
      sprite._posId_ = `${Math.floor(x / NEIGHBOURHOOD)},${Math.floor(z / NEIGHBOURHOOD)},${sprite.layer}`;
      let batch = batches.find((candidate) => candidate.addTest(sprite));
      if (!batch) batches.push((batch = new StaticMesh3D(StaticBatchManager._verDec)));
      batch.add(sprite);
    }
    for (const batch of batches) batch.finishInit(owner);
  }
}

/** Whether an object can be merged: its mesh has one part and one material. */
function canMerge(sprite: Sprite3D): sprite is MeshSprite3D {
  if (!(sprite instanceof MeshSprite3D) || sprite instanceof StaticMesh3D) return false;
  const { sharedMesh, sharedMaterials, _isPartOfStaticMesh3d } = sprite._render;
  return sharedMesh?.subMeshCount === 1 && sharedMaterials.length === 1 && !_isPartOfStaticMesh3d;
}

/** Whether an object may be shown or hidden later: it is hidden now, or its name has "hide" in it. */
function isSwitched(sprite: Sprite3D, owner: Sprite3D): boolean {
  for (let at: Sprite3D | null = sprite; at && at !== owner; at = at.parent) {
    if (!at.active || at.name === 'hide') return true;
  }
  return false;
}

function stillBelow(sprite: Sprite3D, found: Sprite3D[]): Sprite3D[] {
  for (let i = 0; i < sprite.numChildren; i++) {
    const child = sprite.getChildAt(i)!;
    if (child.isStatic) found.push(child);
    stillBelow(child, found);
  }
  return found;
}
