/** A figure of the game, prepared so that materials with pictures can dress it. */
import { BufferImageSource } from 'pixi.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Mesh } from '#engine/world/drawing/Mesh';
import { Texture2D } from '#engine/world/drawing/Texture2D';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';

/**
 * Parts run from 0 to 1. Whoever turns a dot into bytes takes a missing alpha as 1 and clips what
 * lies outside the range.
 */
export type Dot = readonly [red: number, green: number, blue: number, alpha?: number];
type Kind = 'skin' | 'hair' | 'metal' | 'glow' | 'cloth';

/** Our figures have their colours in the vertices: here each colour becomes a pixel of a picture. */
const SIZE = 64;

/**
 * Its alpha of 0.9 lies between 0.85 and 0.95, so `kindOf` counts faces as skin.
 */
const FACE = [0.96, 0.76, 0.6, 0.9];

/**
 * Takes 22 floats for each vertex, in the order in which `unrolled` pushes them; a change here
 * needs the same change there.
 */
const DRESSED = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_NORMAL0, 3],
  [VertexMesh.MESH_TANGENT0, 4],
  [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
  [VertexMesh.MESH_TEXTURECOORDINATE1, 2],
  [VertexMesh.MESH_BLENDINDICES0, 4],
  [VertexMesh.MESH_BLENDWEIGHT0, 4],
]);

/**
 * The source keeps the kind of surface in the alpha of its colours. All bounds are exclusive, so
 * values right on them, such as 0.7 or 0.85, and those in the gaps, such as 0.4 or 1, become
 * cloth.
 */
const kindOf = (alpha: number): Kind => {
  if (alpha < 0.3) return 'glow';
  if (alpha > 0.85 && alpha < 0.95) return 'skin';
  if (alpha > 0.7 && alpha < 0.85) return 'hair';
  return alpha > 0.55 && alpha < 0.7 ? 'metal' : 'cloth';
};

export class DressedFigure {
  /** Each pixel is one kind of surface. */
  readonly mesh: Mesh;
  /** The picture is projected onto the figure from the front. */
  readonly wrapped: Mesh;
  /**
   * A dot's index here is also its pixel in the picture; `numbers` finds that index by the rounded
   * colour.
   */
  private readonly dots: { colour: Dot; kind: Kind }[] = [];
  private readonly numbers = new Map<string, number>();

  constructor(source: Mesh) {
    const { vertexDeclaration, data } = source._vertexBuffer;
    const colours = vertexDeclaration.read(data, VertexMesh.MESH_COLOR0)!;
    const faces = vertexDeclaration.read(data, VertexMesh.MESH_TEXTURECOORDINATE0)!;
    this.mesh = unrolled(source, (vertex) => {
      // faces are white, since a picture of their own lies over them
      const isFace = faces[vertex * 2]! > 0.03 || faces[vertex * 2 + 1]! > 0.03;
      const dot = this.dotOf(isFace ? FACE : [...colours.subarray(vertex * 4, vertex * 4 + 4)]);
      // Points at the middle of the pixel, so that no neighbour mixes in: dot 70 is column 6 of
      // row 1 and gives 6.5 / 64 and 1.5 / 64.
      return [((dot % SIZE) + 0.5) / SIZE, (Math.floor(dot / SIZE) + 0.5) / SIZE];
    });
    // Here each corner uses its own place, not the triangle's first vertex: height 0 gives v = 1,
    // height 1 gives 0.3.
    this.wrapped = unrolled(source, (_, { x, y }) => [x * 0.7 + 0.5, 1 - y * 0.7]);
  }

  /**
   * Colours that agree when rounded to twentieths share a dot: 0.96 and 0.97 both become 19. The
   * first one met decides the exact colour and the kind.
   */
  private dotOf(colour: number[]): number {
    const name = colour.map((part) => Math.round(part * 20)).join();
    let dot = this.numbers.get(name);
    if (dot === undefined) {
      this.numbers.set(name, (dot = this.dots.length));
      this.dots.push({ colour: colour.slice(0, 3) as unknown as Dot, kind: kindOf(colour[3]!) });
    }
    return dot;
  }

  /**
   * Can be called repeatedly for different pictures on the same mesh, as the dots are fixed by
   * then. Pixels without a dot stay zero.
   */
  paint(colour: (own: Dot, kind: Kind) => Dot): Texture2D {
    const data = new Uint8Array(SIZE * SIZE * 4);
    this.dots.forEach(({ colour: own, kind }, i) => {
      const [r, g, b, a = 1] = colour(own, kind);
      data.set(bytes(r, g, b, a), i * 4);
    });
    return picture(data, SIZE);
  }
}

/** The same triangles, each with vertices of its own; `uvOf` gets the first one. */
export function unrolled(source: Mesh, uvOf: (vertex: number, place: Vector3) => [u: number, v: number]): Mesh {
  const { vertexDeclaration, data } = source._vertexBuffer;
  const read = (usage: number): Float32Array => vertexDeclaration.read(data, usage) ?? new Float32Array();
  const places = read(VertexMesh.MESH_POSITION0);
  const normals = read(VertexMesh.MESH_NORMAL0);
  const bones = read(VertexMesh.MESH_BLENDINDICES0);
  const weights = read(VertexMesh.MESH_BLENDWEIGHT0);
  const indices = source._indexBuffer.data;
  const values: number[] = [];
  const place = new Vector3();
  const normal = new Vector3();
  const tangent = new Vector3();
  indices.forEach((vertex, i) => {
    place.fromArray(places, vertex * 3);
    normal.fromArray(normals, vertex * 3);
    // The small 0.001 keeps the length above zero where the normal points straight up or down: (0,
    // 1, 0) gives (0, 0, -1).
    tangent.set(normal.z, 0, -normal.x - 0.001).normalize(); // across, for whoever stands before it
    // Corners 6, 7 and 8 all pass the vertex of corner 6, so a triangle coloured by vertex gets
    // one flat colour.
    const uv = uvOf(indices[i - (i % 3)]!, place);
    values.push(...place.toArray(), ...normal.toArray(), ...tangent.toArray(), 1, ...uv, ...uv);
    for (let k = 0; k < 4; k++) values.push(bones[vertex * 4 + k] ?? 0);
    // Without weights in the source the vertex hangs wholly on its first bone, which is then 0 if
    // there are no bone numbers either.
    for (let k = 0; k < 4; k++) values.push(weights[vertex * 4 + k] ?? (k ? 0 : 1));
  });
  const mesh = new Mesh(DRESSED, new Uint8Array(Float32Array.from(values).buffer), Uint16Array.from(indices.keys()));
  mesh.boneNames = source.boneNames;
  mesh.inverseBindPoses = source.inverseBindPoses;
  return mesh;
}

/**
 * The typed array that takes these drops the fraction: 0.5 becomes 127.
 */
const bytes = (...parts: number[]): number[] => parts.map((part) => Math.min(1, Math.max(0, part)) * 255);

function picture(data: Uint8Array<ArrayBuffer>, width: number): Texture2D {
  const height = data.length / width / 4;
  const source = new BufferImageSource({ resource: data, width, height, alphaMode: 'no-premultiply-alpha' });
  const texture = new Texture2D(source);
  texture.wrapMode = 0;
  return texture;
}

/** A picture made by a function for each pixel. */
export function draw(size: number, dot: (u: number, v: number) => Dot): Texture2D {
  const data = new Uint8Array(size * size * 4);
  for (let i = 0; i < size * size; i++) {
    const [r, g, b, a = 1] = dot(((i % size) + 0.5) / size, (Math.floor(i / size) + 0.5) / size);
    data.set(bytes(r, g, b, a), i * 4);
  }
  return picture(data, size);
}
