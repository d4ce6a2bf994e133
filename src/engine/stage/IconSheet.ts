import { Rectangle, Texture } from 'pixi.js';
import { GrowingSheet } from './GrowingSheet';

const SIZE = 1024;
/** Each picture has a border in its own colours, or its edges would fade into the gap when it is drawn smaller. */
const BORDER = 1;

type Picture = ImageBitmap | HTMLCanvasElement;

/** A sheet of small pictures, one to a cell; cells are used again when their picture goes. */
export class IconSheet extends GrowingSheet {
  private readonly pitch: number;
  private readonly perRow: number;
  private readonly free: number[];
  /** Cells of the grey twins, by the cells of their originals. */
  private readonly greys = new Map<number, Texture>();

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
    const { context, pitch, perRow } = this;
    const { width, height } = picture;
    const cell = this.free.pop()!;
    const left = (cell % perRow) * pitch;
    const top = Math.floor(cell / perRow) * pitch;
    const x = left + BORDER;
    const y = top + BORDER;
    context.clearRect(left, top, pitch, pitch);
    context.drawImage(picture, left, top, width + 2 * BORDER, height + 2 * BORDER);
    context.clearRect(x, y, width, height);
    context.drawImage(picture, x, y);
    this.touch(left, top, pitch, pitch);
    return new Texture({ source: this, frame: new Rectangle(x, y, width, height) });
  }

  remove(texture: Texture): void {
    const cell = this.cellOf(texture);
    this.free.push(cell);
    const grey = this.greys.get(cell);
    this.greys.delete(cell);
    if (grey) (grey.source as IconSheet).remove(grey);
  }

  /** The grey twin of a picture or of a part of it; `room` finds a sheet for a new one. */
  greyOf(texture: Texture, room: () => IconSheet): Texture {
    const cell = this.cellOf(texture);
    const left = (cell % this.perRow) * this.pitch + BORDER;
    const top = Math.floor(cell / this.perRow) * this.pitch + BORDER;
    let grey = this.greys.get(cell);
    if (!grey) {
      grey = room().add(this.greyCopy(left, top));
      this.greys.set(cell, grey);
    }
    const { x, y, width, height } = texture.frame;
    const frame = new Rectangle(grey.frame.x + x - left, grey.frame.y + y - top, width, height);
    return new Texture({ source: grey.source, frame });
  }

  private cellOf({ frame }: Texture): number {
    return Math.floor(frame.y / this.pitch) * this.perRow + Math.floor(frame.x / this.pitch);
  }
  private greyCopy(left: number, top: number): HTMLCanvasElement {
    const size = this.pitch - 2 * BORDER;
    const pixels = this.context.getImageData(left, top, size, size);
    const { data } = pixels;
    for (let i = 0; i < data.length; i += 4) {
      const light = 0.72 * (0.3 * data[i]! + 0.59 * data[i + 1]! + 0.11 * data[i + 2]!);
      data[i] = data[i + 1] = data[i + 2] = light;
    }
    const copy = Object.assign(document.createElement('canvas'), { width: size, height: size });
    copy.getContext('2d')!.putImageData(pixels, 0, 0);
    return copy;
  }
}
