import { Texture } from 'pixi.js';
import { GrowingSheet } from './GrowingSheet';

/** One sheet of drawn signs, filled row by row. */
export class GlyphPage extends GrowingSheet {
  static readonly SIZE = 1024;

  readonly texture = new Texture({ source: this });
  private nextX = 1;
  private rowTop = 1;
  private rowHeight = 0;

  constructor() {
    super(GlyphPage.SIZE);
  }

  get isHalfFull(): boolean {
    return this.rowTop > GlyphPage.SIZE / 2;
  }

  /** Room for a sign; none when the page is full. */
  place(width: number, height: number): { x: number; y: number } | undefined {
    if (this.nextX + width > GlyphPage.SIZE) {
      this.nextX = 1;
      this.rowTop += this.rowHeight + 1;
      this.rowHeight = 0;
    }
    if (this.rowTop + height > GlyphPage.SIZE) return undefined;
    const spot = { x: this.nextX, y: this.rowTop };
    this.nextX += width + 1;
    this.rowHeight = Math.max(this.rowHeight, height);
    this.touch(spot.x, spot.y, width, height);
    return spot;
  }
}
