/*
 * Checks merging from both ends: whole tiles go through `StaticBatchManager.combine`, and the
 * vertex limit is tried on a bare `StaticMesh3D`. `place` builds still triangles that share one
 * material, so that only position, switching or size decides whether they merge. The layout for
 * merged vertices is a static field, set anew before each test.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { beforeEach, expect, it } from 'vitest';
import { Mesh } from '#engine/world/drawing/Mesh';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { UnlitMaterial } from '#engine/world/materials/UnlitMaterial';
import { MeshSprite3D } from './MeshSprite3D';
import { Sprite3D } from './Sprite3D';
import { StaticBatchManager } from './StaticBatchManager';
import { StaticMesh3D } from './StaticMesh3D';

const POSITION = new VertexDeclaration([[VertexMesh.MESH_POSITION0, 3]]);
/**
 * Vertices beyond the first three stay at zero and no index names them; they only make the mesh
 * count as bigger.
 */
const triangle = (vertices = 3): Mesh => {
  const places = new Float32Array(vertices * 3);
  places.set([0, 0, 0, 1, 0, 0, 0, 1, 0]);
  return new Mesh(POSITION, new Uint8Array(places.buffer), Uint16Array.of(0, 1, 2));
};
const material = new UnlitMaterial();
beforeEach(() => {
  StaticBatchManager._verDec = new VertexDeclaration([
    [VertexMesh.MESH_POSITION0, 3],
    [VertexMesh.MESH_BLENDWEIGHT0, 1],
    [VertexMesh.MESH_COLOR0, 4],
  ]);
});

/**
 * The material is the same object for each sprite, because `addTest` compares materials by
 * identity.
 */
function place(parent: Sprite3D, x: number, mesh = triangle()): MeshSprite3D {
  const sprite = parent.addChild(new MeshSprite3D(mesh));
  sprite._render.sharedMaterial = material;
  sprite.transform.localPosition = new Vector3(x, 0, 0);
  sprite.isStatic = true;
  return sprite;
}
const merged = (tile: Sprite3D): StaticMesh3D => tile.getChildAt(tile.numChildren - 1) as StaticMesh3D;

it('still neighbours of one material become one mesh in the space of their owner', () => {
  const tile = new Sprite3D();
  tile.transform.localPosition = new Vector3(0, 0, 60);
  place(tile, 1);
  place(tile, 5).transform.localScale = new Vector3(-1, 1, 1);
  place(tile, 2).isStatic = false;
  StaticBatchManager.combine(tile);

  // Of three children the two still ones are destroyed and the merged mesh is added, which leaves
  // two.
  expect(tile.numChildren).toBe(2);
  const { data, vertexDeclaration } = merged(tile)._render.sharedMesh!._vertexBuffer;
  const places = vertexDeclaration.read(data, VertexMesh.MESH_POSITION0)!;
  expect([...places.subarray(3, 6)]).toEqual([2, 0, 0]);
  // Vertex 4 is the second corner of the mirrored triangle: 1 * -1 + 5 = 4. The tile's own z of 60
  // must not show up in it.
  expect([...places.subarray(12, 15)]).toEqual([4, 0, 0]);
  expect([...vertexDeclaration.read(data, VertexMesh.MESH_COLOR0)!.subarray(0, 4)]).toEqual([1, 1, 1, 1]);
  // a mirrored mesh has its triangles reversed, or it would show its back
  const mesh = merged(tile)._render.sharedMesh!;
  expect([...mesh._indexBuffer.data]).toEqual([0, 1, 2, 3, 5, 4]);

  // The copy uses the same baked mesh, so the mesh has to outlive the first tile and go with the
  // second.
  const next = Sprite3D.instantiate(tile);
  tile.destroy();
  expect(mesh.destroyed).toBe(false);
  next.destroy();
  expect(mesh.destroyed).toBe(true);
});

it('what stands alone, far away, is hidden or is switched on and off stays as it is', () => {
  const tile = new Sprite3D();
  const [hide, off] = [tile.addChild(new Sprite3D('hide')), tile.addChild(new Sprite3D())];
  off.active = false;
  // With cells of 40 metres, x = 0 falls into cell 0 and x = 100 into cell 2.
  const sprites = [place(tile, 0), place(tile, 100), place(hide, 0), place(off, 0)];
  StaticBatchManager.combine(tile);
  expect(sprites.some((sprite) => sprite.destroyed)).toBe(false);
  expect(tile.numChildren).toBe(4);
  // it can still be merged later
  place(tile, 1);
  StaticBatchManager.combine(tile);
  // The new sprite joins the one at 0: five children lose two and gain the merged mesh, which
  // makes four.
  expect([sprites[0]!.destroyed, tile.numChildren]).toEqual([true, 4]);
});

it('one mesh holds as many vertices as short indices can name', () => {
  const tile = new Sprite3D();
  const batch = new StaticMesh3D(POSITION);
  batch.add(place(tile, 0, triangle(40000)));
  // 40000 + 25535 is exactly 65535. `addTest` adds nothing, so the next line starts from 40000
  // again.
  expect(batch.addTest(place(tile, 0, triangle(25535)))).toBe(true);
  expect(batch.addTest(place(tile, 0, triangle(25536)))).toBe(false);
});
