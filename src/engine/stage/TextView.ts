import { Container, type DestroyOptions } from 'pixi.js';
import { GlyphMesh } from './GlyphMesh';
import type { GlyphPage } from './GlyphPage';
import { Glyphs } from './Glyphs';
import { stage } from './Stage';
import { signsOf, type TextLayout, type TextStyle } from './textLayout';

const SHADOW = '#000000';
/** Parts that are enlarged by more hold no small texts. */
const MOST = 2;

/** Draws a laid out text: one mesh for each layer (shadow, outline, signs) and page, all of which batch. */
export class TextView extends Container<GlyphMesh> {
  /** How many meshes the text uses so far; a changed text reuses those of the old one. */
  private used = 0;
  private sharpness = 1;
  private wanted?: [layout: TextLayout, style: TextStyle, color: string];

  /** The text is drawn with the next frame: until then it often changes again. */
  draw(layout: TextLayout, style: TextStyle, color: string): void {
    if (typeof document === 'undefined' || this.destroyed) return;
    this.wanted = [layout, style, color];
    Glyphs.waiting.add(this);
  }
  /** A page in the background draws no frames, and must not keep the texts of closed screens. */
  override destroy(options?: DestroyOptions): void {
    Glyphs.waiting.delete(this);
    super.destroy(options);
  }
  get isSeen(): boolean {
    for (let part: Container | null = this; part?.visible && part.renderable; part = part.parent)
      if (part === stage.view) return true;
    return false;
  }
  /** How much larger than designed the part is that holds it. A window that is still opening counts as whole. */
  private get enlargement(): number {
    let scale = 1;
    for (let part: Container | null = this; part && part !== stage.view; part = part.parent)
      scale *= Math.max(1, part.scale.x);
    // each size needs signs of its own, and a part that moves or pulses may have any
    return Math.min(MOST, Math.round(scale * 2) / 2);
  }

  drawNow(): void {
    if (!this.wanted) return;
    const [layout, style, color] = this.wanted;
    this.wanted = undefined;
    this.used = 0;
    this.sharpness = this.enlargement;
    // black hides the colours of a gradient
    if (style.drop) this.layer(layout, style, false, SHADOW, style.drop, 0.55);
    if (style.stroke) this.layer(layout, style, true, style.strokeColor ?? SHADOW, 0, 1);
    this.layer(layout, style, false, style.fx ? '#ffffff' : color, 0, 1);
    while (this.children.length > this.used) this.children.at(-1)!.destroy();
  }

  private layer(
    layout: TextLayout,
    style: TextStyle,
    isOutline: boolean,
    tint: string,
    shift: number,
    alpha: number,
  ): void {
    const face = Glyphs.face(style, isOutline, this.sharpness);
    const { size, leading = 0, spacing = 0 } = style;
    const first = this.used;
    let baseline = layout.lineHeight / 2 + size * 0.37 + shift;
    for (const line of layout.lines) {
      let x = line.x;
      for (const char of signsOf(line.text)) {
        const glyph = face.get(char);
        if (char !== ' ') this.meshOf(glyph.page, first).add(x, baseline, glyph);
        x += glyph.advance * size + spacing;
      }
      baseline += layout.lineHeight + leading;
    }
    for (let i = first; i < this.used; i++) this.children[i]!.end(tint, alpha);
  }

  /** The layer's mesh for a page. */
  private meshOf(page: GlyphPage, first: number): GlyphMesh {
    for (let i = first; i < this.used; i++) if (this.children[i]!.page === page) return this.children[i]!;
    let mesh = this.children[this.used];
    if (mesh?.page !== page) mesh = this.addChildAt(new GlyphMesh(page), this.used);
    this.used++;
    mesh.begin();
    return mesh;
  }
}
