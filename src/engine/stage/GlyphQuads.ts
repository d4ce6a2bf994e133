import { BatchedShape } from './BatchedMesh';
import type { Glyph } from './GlyphFace';

/** Room grows by this many characters, so that a changing number needs no new memory. */
const STEP = 8;

/** The triangles of any number of signs, shared by all texts. */
const triangles: Uint32Array<ArrayBuffer>[] = [];

function trianglesOf(signs: number): Uint32Array<ArrayBuffer> {
  const known = triangles[signs];
  if (known) return known;
  const made = new Uint32Array(signs * 6);
  for (let at = 0, corner = 0; at < made.length; at += 6, corner += 4) {
    made[at] = made[at + 3] = corner;
    made[at + 1] = corner + 1;
    made[at + 2] = made[at + 4] = corner + 2;
    made[at + 5] = corner + 3;
  }
  triangles[signs] = made;
  return made;
}

/** Signs side by side: each is a picture of its own on the page. */
export class GlyphQuads extends BatchedShape {
  declare uvs: number[];
  private count = 0;

  clear(): void {
    this.count = 0;
  }
  add(x: number, y: number, glyph: Glyph): void {
    const at = this.count++ * 8;
    corners(this.positions, at, x + glyph.left, y + glyph.top, glyph.width, glyph.height);
    corners(this.uvs, at, glyph.u, glyph.v, glyph.uWidth, glyph.vHeight);
  }
  /** Gives unused room no surface. */
  end(): void {
    const room = Math.max(this.positions.length / 8, Math.ceil(this.count / STEP) * STEP);
    for (let i = this.count * 8; i < room * 8; i++) this.positions[i] = this.uvs[i] = 0;
    this.indices = trianglesOf(room);
  }
}

/** Written in order, so that the list grows at its end. */
function corners(to: number[], at: number, x: number, y: number, width: number, height: number): void {
  to[at] = x;
  to[at + 1] = y;
  to[at + 2] = x + width;
  to[at + 3] = y;
  to[at + 4] = x + width;
  to[at + 5] = y + height;
  to[at + 6] = x;
  to[at + 7] = y + height;
}
