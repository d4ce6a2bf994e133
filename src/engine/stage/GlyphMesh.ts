import { Mesh } from 'pixi.js';
import type { Glyph } from './GlyphFace';
import type { GlyphPage } from './GlyphPage';
import { GlyphQuads } from './GlyphQuads';

/** Signs of one page in one colour. */
export class GlyphMesh extends Mesh {
  private ink = '';

  constructor(
    readonly page: GlyphPage,
    private readonly quads = new GlyphQuads(),
  ) {
    super({ geometry: quads.asGeometry, texture: page.texture });
  }

  /** Texts share their draw calls with the pictures around them. */
  override get batched(): boolean {
    return true;
  }

  begin(): void {
    this.quads.clear();
  }
  add(x: number, y: number, glyph: Glyph): void {
    this.quads.add(x, y, glyph);
  }
  end(ink: string, alpha: number): void {
    this.quads.end();
    // PixiJS reads the name of a colour anew each time
    if (ink !== this.ink) this.tint = this.ink = ink;
    this.alpha = alpha;
    this.onViewUpdate();
  }
}
