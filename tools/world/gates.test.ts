/*
 * Makes sure that the camera of the march doesn't run into gates or landmarks. It builds both
 * kinds of gate for each ground and the landmarks of the scenes, then finds the lowest edge above
 * the camera's path. That height is compared with the camera's own, taken from the game's table.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { GROUNDS } from '../../content/art/maps/grounds';
import { SCENES } from '../../content/art/maps/scenes';
import { gateMesh } from './gates';
import { landmarkMesh, landmarkOf } from './landmarks';
import type { MeshSource } from './writeMesh';

// Hands the mesh source through unwritten, which is why `lowest` can read vertices and indices
// from a `file`.
vi.mock('./writeMesh', () => ({ writeMesh: (source: object) => source }));

/** Metres to either side of the camera, and above it: what is closer fills the picture. */
const ASIDE = 0.3;
const ABOVE = 0.3;

const { rows } = JSON.parse(readFileSync('content/tables/c_camera.json', 'utf8')) as {
  rows: { camera: [number[], number[]] }[];
};
const [right, up] = rows[0]!.camera[0].map((value) => value / 1000) as [number, number];

/** The lowest point above the way of the camera. */
function lowest(file: Uint8Array): number {
  const { declaration, vertices, indices } = file as unknown as MeshSource;
  const places = declaration.read(vertices, VertexMesh.MESH_POSITION0)!;
  const heights: number[] = [];
  for (let at = 0; at < indices.length; at += 3) {
    // The first corner is repeated to close the triangle, and depth is dropped, since the camera
    // passes through the whole gate.
    const corners = [0, 1, 2, 0].map((k) => [...places.subarray(indices[at + k]! * 3).subarray(0, 2)]);
    for (let k = 0; k < 3; k++) {
      const [[x, y], [nextX, nextY]] = [corners[k], corners[k + 1]] as [[number, number], [number, number]];
      // The sides differ only if the edge crosses the line, so `nextX - x` can't be zero. From
      // (-1, 7) to (1, 8) the height at 0 is 7.5.
      for (const edge of [right - ASIDE, right, right + ASIDE])
        if (x < edge !== nextX < edge) heights.push(y + ((nextY - y) * (edge - x)) / (nextX - x));
    }
  }
  // If nothing crosses, this is `Infinity`, and a gate that is open above passes.
  return Math.min(...heights);
}

const landmarks = Object.entries(SCENES).flatMap(([id, { ground }]) => {
  const landmark = landmarkOf(Number(id));
  return landmark ? [[ground, landmark] as const] : [];
});
test.each([
  ...GROUNDS.flatMap((ground) => [0, 1].map((kind) => [ground, 'gate', gateMesh(ground, kind as 0 | 1)] as const)),
  ...landmarks.map(([ground, landmark]) => [ground, landmark, landmarkMesh(ground, landmark)] as const),
])('the camera of the march passes under what spans the way (%s, %s)', (_ground, _what, file) => {
  expect(lowest(file)).toBeGreaterThan(up + ABOVE);
});
