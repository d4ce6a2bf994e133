/*
 * Feeds handmade triangles to `haloMesh` and reads the lights back through the layout that it
 * returns. One case has a shining and a dull surface, the other only a dull one.
 */
import { expect, it } from 'vitest';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { haloMesh } from './halo';
import type { MeshSource } from './writeMesh';

const declaration = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_COLOR0, 4],
  [VertexMesh.MESH_BLENDINDICES0, 4],
  [VertexMesh.MESH_BLENDWEIGHT0, 4],
]);
/** One triangle, 3 cm high, on bone 7. */
const surface = (height: number, kind: number): number[] =>
  [0, 0.03, 0].flatMap((y, i) => [i * 0.015, height + y, 0, 1, 0.4, 0, kind, 7, 0, 0, 0, 1, 0, 0, 0]);
const figure = (...corners: number[]): MeshSource => ({
  declaration,
  vertices: new Uint8Array(Float32Array.from(corners).buffer),
  indices: Uint16Array.from(Array(corners.length / 15).keys()),
  bounds: { centre: [0, 0, 0], radius: 1 },
});

it('lights stand where a figure shines, in its colour, and move with it', () => {
  const halo = haloMesh(figure(...surface(0, 1), ...surface(1, 0.2)))!;
  const read = (usage: number): number[] => [...halo.declaration.read(halo.vertices, usage)!].slice(0, 4);
  // Six indices are one square, so the surface of kind 1 has added no light.
  expect(halo.indices).toHaveLength(6);
  // The middle of the triangle's corners. The fourth number is already the x of the square's next
  // corner, which has the same place.
  expect(read(VertexMesh.MESH_POSITION0)).toEqual([0.015, 1.01, 0, 0.015].map((at) => expect.closeTo(at, 5)));
  expect(read(VertexMesh.MESH_COLOR0).slice(0, 3)).toEqual([1, expect.closeTo(0.4), 0]);
  expect(read(VertexMesh.MESH_BLENDINDICES0)).toEqual([7, 0, 0, 0]);
});

it('figures without shining parts have none', () => {
  expect(haloMesh(figure(...surface(0, 1)))).toBeUndefined();
});
