/*
 * Tests the distance rule of meshes alone: the frustum lets everything pass, so the answer depends
 * on the role's position and the range.
 */
import { Frustum } from 'three/src/math/Frustum.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, it } from 'vitest';
import { Mesh } from '#engine/world/drawing/Mesh';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { MeshSprite3D } from './MeshSprite3D';
import type { RenderContext } from './RenderContext';
import { Scene3D } from './Scene3D';
import { Transform3D } from './Transform3D';

it('meshes far from the player are left out, where the scene names one', () => {
  // The triangle spans x from 0 to 10 and z from 0 to 8.
  const corners = Float32Array.of(0, 0, 0, 10, 20, 0, 5, 0, 8);
  const declaration = new VertexDeclaration([[VertexMesh.MESH_POSITION0, 3]]);
  const { _render } = new MeshSprite3D(new Mesh(declaration, new Uint8Array(corners.buffer), Uint16Array.of(0, 1, 2)));
  const scene = new Scene3D();
  const everything = Object.assign(new Frustum(), { intersectsSphere: () => true });
  const isSeen = (x: number, range?: number): boolean => {
    scene.RoleTransform = new Transform3D();
    // A height of 500 would fail if y were compared.
    scene.RoleTransform.position = new Vector3(x, 500, 0);
    scene.killRange = range;
    return _render._needRender(everything, { scene } as RenderContext);
  };
  // The usual range of 100 reaches from -100 to 110 in x, edges included. With a range of 20 the
  // right limit is 10 + 20 = 30, so 31 is out.
  expect([isSeen(110), isSeen(111), isSeen(-100), isSeen(-101), isSeen(31, 20), isSeen(30, 20)]).toEqual([
    true,
    false,
    true,
    false,
    false,
    true,
  ]);
});
