import { Rectangle, Texture } from 'pixi.js';
import { GrowingSheet } from './GrowingSheet';

const SIZE = 1024;
/** Pictures get a border in their own colours: without it their edges would fade when drawn smaller. */
const BORDER = 1;
/** How bright grey pictures are. */
export const DIMMED = 0.72;

type Picture = ImageBitmap | HTMLCanvasElement;

/** A sheet of small pictures, one to a cell; cells are used again when their picture goes. */
export class IconSheet extends GrowingSheet {
  private readonly pitch: number;
  private readonly perRow: number;
  private readonly free: number[];
  /** Cells of the grey twins, by the cells of their originals. */
  private readonly greys = new Map<number, Texture>();
  /** Cells whose grey copy is still to be painted. */
  private readonly due = new Set<number>();

  constructor(cell: number) {
    super(SIZE);
    this.pitch = cell + 2 * BORDER;
    this.perRow = Math.floor(SIZE / this.pitch);
    this.free = Array.from({ length: this.perRow ** 2 }, (_, index) => index).reverse();
  }

  get isFull(): boolean {
    return !this.free.length;
  }

  add(picture: Picture): Texture {
    const texture = this.reserve(picture.width, picture.height);
    this.paint(texture, picture);
    return texture;
  }

  remove(texture: Texture): void {
    const cell = this.cellOf(texture);
    this.free.push(cell);
    const grey = this.greys.get(cell);
    this.greys.delete(cell);
    this.due.delete(cell);
    if (grey) (grey.source as IconSheet).remove(grey);
    texture.destroy();
  }

  /** The grey twin of a picture or of a part of it, painted later; `room` finds a sheet for a new one. */
  greyOf(texture: Texture, room: () => IconSheet): Texture {
    const cell = this.cellOf(texture);
    const left = (cell % this.perRow) * this.pitch + BORDER;
    const top = Math.floor(cell / this.perRow) * this.pitch + BORDER;
    let grey = this.greys.get(cell);
    if (!grey) {
      const size = this.pitch - 2 * BORDER;
      grey = room().reserve(size, size);
      this.greys.set(cell, grey);
      this.due.add(cell);
    }
    const { x, y, width, height } = texture.frame;
    const frame = new Rectangle(grey.frame.x + x - left, grey.frame.y + y - top, width, height);
    return new Texture({ source: grey.source, frame });
  }

  /** Paints grey twins that are due, but no more than `most`; answers how many. */
  paintGreys(most: number): number {
    const cells = [...this.due].slice(0, most);
    for (const cell of cells) {
      const left = (cell % this.perRow) * this.pitch + BORDER;
      const top = Math.floor(cell / this.perRow) * this.pitch + BORDER;
      const grey = this.greys.get(cell)!;
      (grey.source as IconSheet).paint(grey, this.greyCopy(left, top));
      this.due.delete(cell);
    }
    return cells.length;
  }

  /** An empty cell. */
  private reserve(width: number, height: number): Texture {
    const { context, pitch, perRow } = this;
    const cell = this.free.pop()!;
    const left = (cell % perRow) * pitch;
    const top = Math.floor(cell / perRow) * pitch;
    context.clearRect(left, top, pitch, pitch);
    this.touch(left, top, pitch, pitch);
    return new Texture({ source: this, frame: new Rectangle(left + BORDER, top + BORDER, width, height) });
  }
  private paint({ frame }: Texture, picture: Picture): void {
    const { context, pitch } = this;
    const { x, y, width, height } = frame;
    const left = x - BORDER;
    const top = y - BORDER;
    context.drawImage(picture, left, top, width + 2 * BORDER, height + 2 * BORDER);
    context.clearRect(x, y, width, height);
    context.drawImage(picture, x, y);
    this.touch(left, top, pitch, pitch);
  }
  private cellOf({ frame }: Texture): number {
    return Math.floor(frame.y / this.pitch) * this.perRow + Math.floor(frame.x / this.pitch);
  }
  private greyCopy(left: number, top: number): HTMLCanvasElement {
    const size = this.pitch - 2 * BORDER;
    const pixels = this.context.getImageData(left, top, size, size);
    const { data } = pixels;
    for (let i = 0; i < data.length; i += 4) {
      const light = DIMMED * (0.3 * data[i]! + 0.59 * data[i + 1]! + 0.11 * data[i + 2]!);
      data[i] = data[i + 1] = data[i + 2] = light;
    }
    const copy = Object.assign(document.createElement('canvas'), { width: size, height: size });
    copy.getContext('2d')!.putImageData(pixels, 0, 0);
    return copy;
  }
}
