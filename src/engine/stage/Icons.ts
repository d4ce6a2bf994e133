import type { Texture } from 'pixi.js';
import { IconSheet } from './IconSheet';

/** Largest sides of the pictures that share sheets. */
const CELLS = [80, 160];
/** Grey twins that are painted in one frame: each reads its original back. */
const GREYS = 12;

/** Small pictures of files share sheets: a list of a hundred icons is drawn at once. */
export const Icons = {
  sheets: new Map<number, IconSheet[]>(),

  /** Nothing when a picture is too large for it. */
  add(bitmap: ImageBitmap): Texture | undefined {
    const cell = CELLS.find((size) => bitmap.width <= size && bitmap.height <= size);
    if (!cell) return undefined;
    const texture = this.room(cell).add(bitmap);
    bitmap.close();
    return texture;
  },
  /** Answers whether the picture was one of them. */
  remove(texture: Texture): boolean {
    if (!(texture.source instanceof IconSheet)) return false;
    texture.source.remove(texture);
    return true;
  },
  /** The grey twin of one of them. */
  greyOf(texture: Texture): Texture | undefined {
    const sheet = texture.source;
    if (!(sheet instanceof IconSheet)) return undefined;
    const cell = CELLS.find((size) => this.sheets.get(size)?.includes(sheet))!;
    return sheet.greyOf(texture, () => this.room(cell));
  },
  /** Once a frame, before drawing. */
  upload(): void {
    let most = GREYS;
    for (const sheets of this.sheets.values()) for (const sheet of sheets) most -= sheet.paintGreys(most);
    for (const sheets of this.sheets.values()) for (const sheet of sheets) sheet.flush();
  },

  room(cell: number): IconSheet {
    const sheets = this.sheets.get(cell) ?? [];
    this.sheets.set(cell, sheets);
    let sheet = sheets.find((each) => !each.isFull);
    if (!sheet) sheets.push((sheet = new IconSheet(cell)));
    return sheet;
  },
};
