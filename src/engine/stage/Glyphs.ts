import { ImageSource, Texture } from 'pixi.js';
import { charWidth, type TextStyle } from './textLayout';

const PAGE_SIZE = 1024;
const MOST_PAGES = 12;

/** One sheet of drawn signs, filled row by row. */
export class GlyphPage {
  readonly canvas = Object.assign(document.createElement('canvas'), { width: PAGE_SIZE, height: PAGE_SIZE });
  readonly context = this.canvas.getContext('2d')!;
  readonly source = new ImageSource({ resource: this.canvas, alphaMode: 'premultiply-alpha-on-upload' });
  readonly texture = new Texture({ source: this.source });
  dirty = false;
  private x = 1;
  private y = 1;
  private rowHeight = 0;

  place(width: number, height: number): { x: number; y: number } | undefined {
    if (this.x + width > PAGE_SIZE) {
      this.x = 1;
      this.y += this.rowHeight + 1;
      this.rowHeight = 0;
    }
    if (this.y + height > PAGE_SIZE) return undefined;
    const spot = { x: this.x, y: this.y };
    this.x += width + 1;
    this.rowHeight = Math.max(this.rowHeight, height);
    this.dirty = true;
    return spot;
  }
}

export interface Glyph {
  page: GlyphPage;
  /** Place on the page as shares of its size. */
  u: number;
  v: number;
  uWidth: number;
  vHeight: number;
  /** Size and offset from the pen's place, in design units. */
  width: number;
  height: number;
  left: number;
  top: number;
}

/**
 * The signs of all texts on few shared pages: white ones, tinted when drawn, and baked gradients. Texts therefore
 * batch with pictures, however many fonts and sizes a screen has.
 */
export const Glyphs = {
  /** Pixels for each design unit. */
  resolution: 1,
  /** Gradients of the theme: stops from the top of a sign to its foot. */
  gradients: {} as Record<string, [number, string][]>,
  pages: [] as GlyphPage[],
  known: new Map<string, Glyph>(),

  get(char: string, style: TextStyle, outline: boolean): Glyph {
    const pixels = Math.round(style.size * this.resolution);
    const stroke = outline ? Math.ceil((style.stroke ?? 0) * this.resolution) : 0;
    const key = `${style.font}|${pixels}|${stroke}|${outline ? '' : (style.fx ?? '')}|${char}`;
    const known = this.known.get(key);
    if (known) return known;

    const margin = stroke + 2;
    const width = Math.ceil(charWidth(style.font, char) * pixels * 1.12) + 2 * margin;
    const height = Math.ceil(pixels * 1.3) + 2 * margin;
    const { page, x, y } = this.room(width, height);
    const baseline = y + margin + pixels * 1.02;
    const context = page.context;
    context.font = `${pixels}px ${style.font}`;
    context.fillStyle = context.strokeStyle = '#fff';
    context.lineJoin = 'round';
    const gradient = outline ? undefined : this.gradients[style.fx ?? ''];
    if (gradient) {
      const fill = context.createLinearGradient(0, baseline - pixels * 0.86, 0, baseline + pixels * 0.08);
      for (const [at, color] of gradient) fill.addColorStop(at, color);
      context.fillStyle = fill;
    }
    if (stroke) {
      context.lineWidth = 2 * (style.stroke ?? 0) * this.resolution;
      context.strokeText(char, x + margin, baseline);
    }
    context.fillText(char, x + margin, baseline);

    const glyph: Glyph = {
      page,
      u: x / PAGE_SIZE,
      v: y / PAGE_SIZE,
      uWidth: width / PAGE_SIZE,
      vHeight: height / PAGE_SIZE,
      width: width / this.resolution,
      height: height / this.resolution,
      left: -margin / this.resolution,
      top: -(margin + pixels * 1.02) / this.resolution,
    };
    this.known.set(key, glyph);
    return glyph;
  },

  room(width: number, height: number): { page: GlyphPage; x: number; y: number } {
    const last = this.pages.at(-1);
    const spot = last?.place(width, height);
    if (last && spot) return { page: last, ...spot };
    // shown texts keep their old pages until they change or go
    if (this.pages.length >= MOST_PAGES) this.reset(this.resolution);
    const page = new GlyphPage();
    this.pages.push(page);
    return { page, ...page.place(width, height)! };
  },

  /** Once a frame, before drawing. */
  upload(): void {
    for (const page of this.pages) {
      if (!page.dirty) continue;
      page.source.update();
      page.dirty = false;
    }
  },

  reset(resolution: number): void {
    this.upload();
    this.resolution = resolution;
    this.known.clear();
    this.pages = [];
  },
};
