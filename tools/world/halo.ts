import { Vector3 } from 'three/src/math/Vector3.js';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { MeshSource } from './writeMesh';

/** Surfaces tell what they are by the opacity of their colour: below this they shine by themselves. */
const SHINING = 0.3;
/** Metres of surface that share one soft light. */
const CELL = 0.07;

const HALO = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_COLOR0, 4, 'ubyte', true],
  [VertexMesh.MESH_TEXTURECOORDINATE0, 2, 'ubyte', true],
  [VertexMesh.MESH_BLENDINDICES0, 4, 'ubyte'],
  [VertexMesh.MESH_BLENDWEIGHT0, 4, 'ubyte', true],
]);

interface Light {
  area: number;
  /** Sums over the surface. */
  place: Vector3;
  colour: Vector3;
  /** A corner that moves with the bones as the light should. */
  vertex: number;
}

function findLights({ declaration, vertices, indices }: MeshSource): Light[] {
  const places = declaration.read(vertices, VertexMesh.MESH_POSITION0)!;
  const colours = declaration.read(vertices, VertexMesh.MESH_COLOR0)!;
  const lights = new Map<string, Light>();
  const corner = (vertex: number): Vector3 => new Vector3().fromArray(places, vertex * 3);
  for (let i = 0; i < indices.length; i += 3) {
    const [first, second, third] = indices.subarray(i, i + 3) as unknown as [number, number, number];
    if (colours[first * 4 + 3]! > SHINING) continue;
    const [a, b, c] = [corner(first), corner(second), corner(third)];
    const middle = a.clone().add(b).add(c).divideScalar(3);
    const area = b.sub(a).cross(c.sub(a)).length() / 2;
    const cell = middle
      .toArray()
      .map((at) => Math.round(at / CELL))
      .join();
    let light = lights.get(cell);
    if (!light) lights.set(cell, (light = { area: 0, place: new Vector3(), colour: new Vector3(), vertex: first }));
    light.area += area;
    light.place.addScaledVector(middle, area);
    light.colour.addScaledVector(new Vector3().fromArray(colours, first * 4), area);
  }
  return [...lights.values()].filter(({ area }) => area > 0);
}

/** Soft lights around all that shines on a figure: squares that turn to the eye. The opacity tells how much shines. */
export function haloMesh(figure: MeshSource): MeshSource | undefined {
  const { declaration, vertices } = figure;
  const lights = findLights(figure);
  if (!lights.length) return undefined;
  const bones = declaration.read(vertices, VertexMesh.MESH_BLENDINDICES0)!;
  const weights = declaration.read(vertices, VertexMesh.MESH_BLENDWEIGHT0)!;
  const out = new Uint8Array(lights.length * 4 * HALO.vertexStride);
  const view = new DataView(out.buffer);
  const corners: number[] = [];
  lights.forEach(({ area, place, colour, vertex }, i) => {
    // only half of a closed surface can be seen
    const share = Math.min(1, area / 2 / CELL ** 2);
    for (let k = 0; k < 4; k++) {
      const values = [
        place.clone().divideScalar(area).toArray(),
        [...colour.clone().divideScalar(area).toArray(), share],
        [k & 1, k >> 1],
        bones.subarray(vertex * 4, vertex * 4 + 4),
        weights.subarray(vertex * 4, vertex * 4 + 4),
      ];
      HALO.vertexElements.forEach((element, at) => {
        for (let n = 0; n < element.count; n++) HALO.write(view, i * 4 + k, element, n, values[at]![n]!);
      });
    }
    corners.push(...[0, 1, 2, 2, 1, 3].map((k) => i * 4 + k));
  });
  return { ...figure, declaration: HALO, vertices: out, indices: Uint16Array.from(corners) };
}
