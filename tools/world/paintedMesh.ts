/** Solid things without bones, in the painted look of figures. */
import { Vector3 } from 'three/src/math/Vector3.js';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { SURFACE, type Surface } from '../../content/art/figure/figure';
import { crease, type Tri } from '../../content/art/geo/mesh';
import type { V3 } from '../../content/art/geo/solid';
import { writeMesh } from './writeMesh';

/** What every corner knows: its place, its normal, its colour and kind of surface. */
export const SOLID = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_NORMAL0, 3, 'byte', true],
  [VertexMesh.MESH_COLOR0, 4, 'ubyte', true],
]);

export const rgb = (hex: string): number[] => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255);

/** The sides of a block, and which way is right and up on each. */
export const SIDES: readonly [normal: V3, right: V3, up: V3][] = [
  [
    [1, 0, 0],
    [0, 0, -1],
    [0, 1, 0],
  ],
  [
    [-1, 0, 0],
    [0, 0, 1],
    [0, 1, 0],
  ],
  [
    [0, 1, 0],
    [1, 0, 0],
    [0, 0, -1],
  ],
  [
    [0, -1, 0],
    [1, 0, 0],
    [0, 0, 1],
  ],
  [
    [0, 0, 1],
    [1, 0, 0],
    [0, 1, 0],
  ],
  [
    [0, 0, -1],
    [-1, 0, 0],
    [0, 1, 0],
  ],
];

/** From where something is seen: metres to each side, lowest and highest. `ahead` is the way of the march in its mesh. */
interface Eyes {
  aside: number;
  up: [number, number];
  ahead: 1 | -1;
}
export const EYES = {
  /** In fights the camera stands higher, and beside bosses. */
  ground: { aside: 8, up: [3, 11.5], ahead: -1 },
  /** What fights hide. */
  march: { aside: 3, up: [5, 6], ahead: 1 },
} satisfies Record<string, Eyes>;
/** Nothing further away is seen. */
const SIGHT = 60;
/** Clouds hide what lies deeper. */
const DEEP = -0.65;

/** Leaves out what nobody sees who looks along the way: the backs of things, and what lies under them. */
export function leaveOutHidden(
  vertices: Uint8Array,
  indices: Uint16Array,
  { aside, up, ahead }: Eyes,
): [Uint8Array, Uint16Array] {
  const stride = SOLID.vertexStride;
  const places = SOLID.read(vertices, VertexMesh.MESH_POSITION0)!;
  const placeOf = (vertex: number): Vector3 => new Vector3().fromArray(places, vertex * 3);
  const kept = new Map<number, number>();
  const seen: number[] = [];
  for (let at = 0; at < indices.length; at += 3) {
    const corners = [...indices.subarray(at, at + 3)];
    const [a, b, c] = corners.map(placeOf) as [Vector3, Vector3, Vector3];
    const normal = b.sub(a).cross(c.sub(a));
    // the furthest that an eye may be in front of it
    const front =
      Math.abs(normal.x) * aside -
      normal.x * a.x +
      normal.y * (up[normal.y > 0 ? 1 : 0] - a.y) +
      Math.max(0, -normal.z * ahead) * SIGHT;
    if (front <= 0 || corners.every((corner) => places[corner * 3 + 1]! < DEEP)) continue;
    for (const corner of corners) {
      if (!kept.has(corner)) kept.set(corner, kept.size);
      seen.push(kept.get(corner)!);
    }
  }
  const left = new Uint8Array(kept.size * stride);
  for (const [from, to] of kept) left.set(vertices.subarray(from * stride, (from + 1) * stride), to * stride);
  return [left, Uint16Array.from(seen)];
}

/** `corners`: place, normal, colour and kind of surface of each. */
export function paintedMesh(corners: readonly number[][], indices: readonly number[], eyes?: Eyes): Uint8Array {
  const vertices = new Uint8Array(corners.length * SOLID.vertexStride);
  const view = new DataView(vertices.buffer);
  corners.forEach((values, vertex) => {
    let at = 0;
    for (const element of SOLID.vertexElements)
      for (let k = 0; k < element.count; k++) SOLID.write(view, vertex, element, k, values[at++]!);
  });
  const radius = Math.max(...corners.map(([x = 0, y = 0, z = 0]) => Math.hypot(x, y, z)));
  const all = Uint16Array.from(indices);
  const [seen, order] = eyes ? leaveOutHidden(vertices, all, eyes) : [vertices, all];
  return writeMesh({ declaration: SOLID, vertices: seen, indices: order, bounds: { centre: [0, 0, 0], radius } });
}

export interface Piece {
  shape: Tri;
  colour: string;
  surface?: Surface;
}
/** Pieces of one thing. */
export function joinedMesh(pieces: readonly Piece[], eyes?: Eyes): Uint8Array {
  const corners: number[][] = [];
  const indices: number[] = [];
  for (const { shape, colour, surface = 'matte' } of pieces) {
    const { pos, nor, idx } = shape.nor.length ? shape : crease(shape);
    indices.push(...idx.map((i) => i + corners.length));
    for (let i = 0; i < pos.length; i += 3)
      corners.push([...pos.slice(i, i + 3), ...nor.slice(i, i + 3), ...rgb(colour), SURFACE[surface]]);
  }
  return paintedMesh(corners, indices, eyes);
}
