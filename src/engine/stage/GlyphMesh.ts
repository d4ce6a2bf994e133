import { Mesh, MeshGeometry } from 'pixi.js';
import type { Glyph } from './GlyphFace';
import type { GlyphPage } from './GlyphPage';

/** Signs are added in steps of this many, so that a number that changes keeps its buffers. */
const STEP = 8;

/** Signs of one page in one colour. */
export class GlyphMesh extends Mesh<MeshGeometry> {
  private positions = new Float32Array(0);
  private uvs = new Float32Array(0);
  private count = 0;

  constructor(readonly page: GlyphPage) {
    super({ geometry: new MeshGeometry({ positions: new Float32Array(8) }), texture: page.texture });
    // texts share their draw calls with the pictures around them
    this.geometry.batchMode = 'batch';
  }

  begin(): void {
    this.count = 0;
  }
  add(x: number, y: number, glyph: Glyph): void {
    const at = this.count++ * 8;
    if (at >= this.positions.length) this.grow();
    corners(this.positions, at, x + glyph.left, y + glyph.top, glyph.width, glyph.height);
    corners(this.uvs, at, glyph.u, glyph.v, glyph.uWidth, glyph.vHeight);
  }
  /** Room that is left over has no surface. */
  end(): void {
    this.positions.fill(0, this.count * 8);
    this.geometry.positions = this.positions;
    this.geometry.uvs = this.uvs;
  }

  override destroy(): void {
    this.geometry.destroy();
    super.destroy();
  }

  private grow(): void {
    const room = this.count + STEP - 1;
    const enlarge = (old: Float32Array): Float32Array<ArrayBuffer> => {
      const larger = new Float32Array(room * 8);
      larger.set(old);
      return larger;
    };
    this.positions = enlarge(this.positions);
    this.uvs = enlarge(this.uvs);
    const indices = new Uint32Array(room * 6);
    for (let i = 0; i < room; i++) indices.set([i * 4, i * 4 + 1, i * 4 + 2, i * 4, i * 4 + 2, i * 4 + 3], i * 6);
    this.geometry.indices = indices;
  }
}

function corners(to: Float32Array, at: number, x: number, y: number, width: number, height: number): void {
  to[at] = to[at + 6] = x;
  to[at + 2] = to[at + 4] = x + width;
  to[at + 1] = to[at + 3] = y;
  to[at + 5] = to[at + 7] = y + height;
}
