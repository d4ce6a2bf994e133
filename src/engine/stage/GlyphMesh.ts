import { BatchedMesh } from './BatchedMesh';
import type { Glyph } from './GlyphFace';
import type { GlyphPage } from './GlyphPage';
import { GlyphQuads } from './GlyphQuads';

/** Signs of one page in one colour. */
export class GlyphMesh extends BatchedMesh<GlyphQuads> {
  private ink = '';

  constructor(readonly page: GlyphPage) {
    super(new GlyphQuads(), page.texture);
  }

  begin(): void {
    this.shape.clear();
  }
  add(x: number, y: number, glyph: Glyph): void {
    this.shape.add(x, y, glyph);
  }
  end(ink: string, alpha: number): void {
    this.shape.end();
    // PixiJS reads the name of a colour anew each time
    if (ink !== this.ink) this.tint = this.ink = ink;
    this.alpha = alpha;
    this.onViewUpdate();
  }
}
