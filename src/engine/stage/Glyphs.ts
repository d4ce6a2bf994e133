import { GlyphFace } from './GlyphFace';
import { GlyphPage } from './GlyphPage';
import type { TextStyle } from './textLayout';

const MOST_PAGES = 12;
/** Milliseconds of a frame for texts that aren't in sight yet. */
const SPARE = 2;

interface WaitingText {
  readonly isSeen: boolean;
  drawNow(): void;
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
  /** Full pages and those of another resolution. Texts may still show them. */
  forgotten: [] as WeakRef<GlyphPage>[],
  /** The next page: making one takes as long as opening a screen, so it is ready before the last one is full. */
  next: undefined as GlyphPage | undefined,
  faces: new Map<string, GlyphFace>(),
  /** Texts that have changed since they were drawn. */
  waiting: new Set<WaitingText>(),
  /** Counts the resets: texts drawn before the last one are out of date. */
  epoch: 0,
  /** Hears of each sign that a font draws for the first time. */
  onNew: undefined as ((font: string, sign: string) => void) | undefined,
  /** Texts on the screen draw themselves anew. */
  onReset: undefined as (() => void) | undefined,

  /** `sharpness`: how many times as fine as usual the signs are, for texts that are shown enlarged. */
  face(style: TextStyle, isOutline: boolean, sharpness = 1): GlyphFace {
    const resolution = this.resolution * sharpness;
    const size = Math.round(style.size * resolution);
    const outline = isOutline ? (style.stroke ?? 0) * resolution : 0;
    const gradient = isOutline ? '' : (style.fx ?? '');
    const key = `${style.font}|${size}|${outline}|${gradient}|${sharpness}`;
    let face = this.faces.get(key);
    if (!face) {
      const look = { font: style.font, size, outline, gradient: this.gradients[gradient] };
      face = new GlyphFace(look, resolution, (sign, width, height) => {
        this.onNew?.(style.font, sign);
        return this.room(width, height);
      });
      this.faces.set(key, face);
    }
    return face;
  },

  room(width: number, height: number): { page: GlyphPage; x: number; y: number } {
    const last = this.pages.at(-1);
    const spot = last?.place(width, height);
    if (last && spot) return { page: last, ...spot };
    // texts on the screen keep their old pages until they change
    if (this.pages.length >= MOST_PAGES) {
      this.release();
      this.forget();
    }
    const page = this.next ?? new GlyphPage();
    this.next = undefined;
    this.pages.push(page);
    return { page, ...page.place(width, height)! };
  },

  /** Once a frame, before drawing. */
  upload(): void {
    if (this.waiting.size) {
      this.drawSeen();
      this.drawUnseen();
    } else if (this.pages.at(-1)?.isHalfFull) this.next ??= new GlyphPage();
    for (const page of this.pages) page.flush();
  },
  drawSeen(): void {
    for (const text of this.waiting) {
      if (!text.isSeen) continue;
      this.waiting.delete(text);
      text.drawNow();
    }
  },
  /** Closed tabs and windows have their texts ready when they open. */
  drawUnseen(): void {
    const start = performance.now();
    for (const text of this.waiting) {
      this.waiting.delete(text);
      text.drawNow();
      if (performance.now() - start > SPARE) break;
    }
  },

  /** Draws these characters again: they were drawn in a system font before theirs had loaded. */
  redraw(signs: Set<string>): void {
    for (const face of this.faces.values()) face.redraw(signs);
  },
  /** Draws all signs anew, for another resolution. */
  reset(resolution: number): void {
    this.forget();
    this.release();
    this.resolution = resolution;
    this.epoch++;
    this.onReset?.();
  },
  forget(): void {
    for (const page of this.pages) page.flush();
    this.forgotten.push(...this.pages.map((page) => new WeakRef(page)));
    this.faces.clear();
    this.pages = [];
  },
  /** Takes forgotten pages off the graphics card, which would keep them for good. Those still shown come back. */
  release(): void {
    this.forgotten = this.forgotten.filter((each) => {
      const page = each.deref();
      page?.unload();
      return page;
    });
  },
};
