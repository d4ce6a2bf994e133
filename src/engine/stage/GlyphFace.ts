import type { GlyphPage } from './GlyphPage';
import { charWidth, SIMPLE } from './textLayout';

/** A drawn sign: its page, its place there as shares of the page, and its place from the pen in design units. */
export interface Glyph {
  page: GlyphPage;
  u: number;
  v: number;
  uWidth: number;
  vHeight: number;
  width: number;
  height: number;
  left: number;
  top: number;
  /** Way to the next sign, in em. */
  advance: number;
}

/** How the signs of a face are drawn; lengths in pixels. */
export interface FaceLook {
  font: string;
  size: number;
  /** Width of the outline; the signs themselves have none. */
  outline: number;
  /** Colours from the top of a sign to its foot; white when absent, to be tinted. */
  gradient?: readonly (readonly [at: number, color: string])[];
}

/**
 * All sizes are drawn from one and scaled: browsers measure a sign anew for each size of its font, which takes twenty
 * times as long as drawing it.
 */
const EM = 64;

const marginOf = (outline: number): number => Math.ceil(outline) + 2;

type Room = (sign: string, width: number, height: number) => { page: GlyphPage; x: number; y: number };

/** The signs of one font in one size; each is drawn when it is first needed. */
export class GlyphFace {
  private readonly glyphs = new Map<string, Glyph>();

  constructor(
    private readonly look: FaceLook,
    private readonly resolution: number,
    private readonly room: Room,
  ) {}

  get(char: string): Glyph {
    let glyph = this.glyphs.get(char);
    if (!glyph) {
      glyph = this.draw(char);
      this.glyphs.set(char, glyph);
    }
    return glyph;
  }

  /** Draws some characters again after their font has loaded. */
  redraw(signs: Set<string>): void {
    for (const [char, { page, u, v, uWidth, vHeight }] of this.glyphs) {
      if (!signs.has(char)) continue;
      const [x, y, width, height] = [u * page.width, v * page.height, uWidth * page.width, vHeight * page.height];
      page.context.clearRect(x, y, width, height);
      this.paint(char, page, x, y, width, height);
      page.touch(x, y, width, height);
    }
  }

  private draw(char: string): Glyph {
    const { look, resolution } = this;
    const { font, size, outline } = look;
    const margin = marginOf(outline);
    const advance = charWidth(font, char);
    const width = Math.ceil(advance * size * 1.12) + 2 * margin;
    const height = Math.ceil(size * 1.3) + 2 * margin;
    const { page, x, y } = this.room(char, width, height);
    this.paint(char, page, x, y, width, height);
    return {
      page,
      u: x / page.width,
      v: y / page.height,
      uWidth: width / page.width,
      vHeight: height / page.height,
      width: width / resolution,
      height: height / resolution,
      left: -margin / resolution,
      top: -(margin + size * 1.02) / resolution,
      advance,
    };
  }

  /** Signs of system fonts may be of any size: they are squeezed, and leave those beside them on the page alone. */
  private paint(char: string, { context }: GlyphPage, x: number, y: number, width: number, height: number): void {
    const { font, size, outline, gradient } = this.look;
    const margin = marginOf(outline);
    const scale = size / EM;
    const room = (width - 2 * margin) / scale;
    context.save();
    // it takes as long as drawing the sign
    if (!SIMPLE.test(char)) {
      context.beginPath();
      context.rect(x, y, width, height);
      context.clip();
    }
    context.setTransform(scale, 0, 0, scale, x + margin, y + margin + size * 1.02);
    // titles take their numbers from `num`; names may contain characters that decorative fonts lack
    context.font = `${EM}px ${font}, num, ruizi`;
    context.fillStyle = context.strokeStyle = '#fff';
    context.lineJoin = 'round';
    if (gradient) {
      const fill = context.createLinearGradient(0, -EM * 0.86, 0, EM * 0.08);
      for (const [at, color] of gradient) fill.addColorStop(at, color);
      context.fillStyle = fill;
    }
    if (outline) {
      context.lineWidth = (2 * outline) / scale;
      context.strokeText(char, 0, 0, room);
    }
    context.fillText(char, 0, 0, room);
    context.restore();
  }
}
