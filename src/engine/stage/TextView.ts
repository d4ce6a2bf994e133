import { Container, Mesh, MeshGeometry } from 'pixi.js';
import { type Glyph, type GlyphPage, Glyphs } from './Glyphs';
import { charWidth, type TextLayout, type TextStyle } from './textLayout';

const SHADOW = '#000000';

/** Draws a laid out text: one mesh for each layer (shadow, outline, signs) and page, all of which batch. */
export class TextView extends Container {
  draw(layout: TextLayout, style: TextStyle, color: string): void {
    this.clear();
    if (typeof document === 'undefined') return;
    if (style.drop) this.layer(layout, { ...style, fx: undefined }, false, SHADOW, style.drop, 0.55);
    if (style.stroke) this.layer(layout, style, true, style.strokeColor ?? SHADOW, 0, 1);
    this.layer(layout, style, false, style.fx ? '#ffffff' : color, 0, 1);
  }

  clear(): void {
    for (const mesh of this.removeChildren() as Mesh[]) {
      mesh.geometry.destroy();
      mesh.destroy();
    }
  }

  private layer(
    layout: TextLayout,
    style: TextStyle,
    outline: boolean,
    tint: string,
    shift: number,
    alpha: number,
  ): void {
    const pages = new Map<GlyphPage, { x: number; y: number; glyph: Glyph }[]>();
    layout.lines.forEach((line, row) => {
      let x = line.x;
      const middle = row * (layout.lineHeight + (style.leading ?? 0)) + layout.lineHeight / 2;
      const baseline = middle + style.size * 0.37 + shift;
      for (const char of line.text) {
        if (char !== ' ') {
          const glyph = Glyphs.get(char, style, outline);
          if (!pages.has(glyph.page)) pages.set(glyph.page, []);
          pages.get(glyph.page)!.push({ x: x + glyph.left, y: baseline + glyph.top, glyph });
        }
        x += charWidth(style.font, char) * style.size + (style.spacing ?? 0);
      }
    });
    for (const [page, quads] of pages) {
      const positions = new Float32Array(quads.length * 8);
      const uvs = new Float32Array(quads.length * 8);
      const indices = new Uint32Array(quads.length * 6);
      quads.forEach(({ x, y, glyph }, i) => {
        corners(positions, i * 8, x, y, glyph.width, glyph.height);
        corners(uvs, i * 8, glyph.u, glyph.v, glyph.uWidth, glyph.vHeight);
        indices.set([i * 4, i * 4 + 1, i * 4 + 2, i * 4, i * 4 + 2, i * 4 + 3], i * 6);
      });
      const geometry = new MeshGeometry({ positions, uvs, indices });
      geometry.batchMode = 'batch';
      const mesh = new Mesh({ geometry, texture: page.texture });
      mesh.tint = tint;
      mesh.alpha = alpha;
      this.addChild(mesh);
    }
  }
}

function corners(to: Float32Array, at: number, x: number, y: number, width: number, height: number): void {
  to[at] = to[at + 6] = x;
  to[at + 2] = to[at + 4] = x + width;
  to[at + 1] = to[at + 3] = y;
  to[at + 5] = to[at + 7] = y + height;
}
