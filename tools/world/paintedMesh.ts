/** Solid things without bones, in the painted look of figures. */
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

/** `corners`: place, normal, colour and kind of surface of each. */
export function paintedMesh(corners: readonly number[][], indices: readonly number[], radius: number): Uint8Array {
  const vertices = new Uint8Array(corners.length * SOLID.vertexStride);
  const view = new DataView(vertices.buffer);
  corners.forEach((values, vertex) => {
    let at = 0;
    for (const element of SOLID.vertexElements)
      for (let k = 0; k < element.count; k++) SOLID.write(view, vertex, element, k, values[at++]!);
  });
  const bounds = { centre: [0, 0, 0], radius };
  return writeMesh({ declaration: SOLID, vertices, indices: Uint16Array.from(indices), bounds });
}

export interface Piece {
  shape: Tri;
  colour: string;
  surface?: Surface;
}
/** Pieces of one thing. */
export function joinedMesh(pieces: readonly Piece[], radius: number): Uint8Array {
  const corners: number[][] = [];
  const indices: number[] = [];
  for (const { shape, colour, surface = 'matte' } of pieces) {
    const { pos, nor, idx } = shape.nor.length ? shape : crease(shape);
    indices.push(...idx.map((i) => i + corners.length));
    for (let i = 0; i < pos.length; i += 3)
      corners.push([...pos.slice(i, i + 3), ...nor.slice(i, i + 3), ...rgb(colour), SURFACE[surface]]);
  }
  return paintedMesh(corners, indices, radius);
}
