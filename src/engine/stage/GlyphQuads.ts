import { BatchedShape } from './BatchedMesh';
import type { Glyph } from './GlyphFace';

/** Room grows by this many characters, so that a changing number needs no new memory. */
const STEP = 8;

/** The triangles of any number of signs, shared by all texts. */
let triangles = new Uint32Array(0);

function trianglesOf(signs: number): Uint32Array<ArrayBuffer> {
  if (signs * 6 > triangles.length) {
    triangles = new Uint32Array(signs * 12);
    for (let at = 0, corner = 0; at < triangles.length; at += 6, corner += 4) {
      triangles[at] = triangles[at + 3] = corner;
      triangles[at + 1] = corner + 1;
      triangles[at + 2] = triangles[at + 4] = corner + 2;
      triangles[at + 5] = corner + 3;
    }
  }
  return triangles.subarray(0, signs * 6);
}

/** Signs side by side: each is a picture of its own on the page. */
export class GlyphQuads extends BatchedShape {
  private count = 0;

  clear(): void {
    this.count = 0;
  }
  add(x: number, y: number, glyph: Glyph): void {
    const at = this.count++ * 8;
    if (at >= this.positions.length) this.grow();
    corners(this.positions, at, x + glyph.left, y + glyph.top, glyph.width, glyph.height);
    corners(this.uvs, at, glyph.u, glyph.v, glyph.uWidth, glyph.vHeight);
  }
  /** Gives unused room no surface. */
  end(): void {
    this.positions.fill(0, this.count * 8);
  }

  private grow(): void {
    const room = this.count + STEP - 1;
    const { positions, uvs } = this;
    this.positions = new Float32Array(room * 8);
    this.positions.set(positions);
    this.uvs = new Float32Array(room * 8);
    this.uvs.set(uvs);
    this.indices = trianglesOf(room);
  }
}

function corners(to: Float32Array, at: number, x: number, y: number, width: number, height: number): void {
  to[at] = to[at + 6] = x;
  to[at + 2] = to[at + 4] = x + width;
  to[at + 1] = to[at + 3] = y;
  to[at + 5] = to[at + 7] = y + height;
}
