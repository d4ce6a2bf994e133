import { ExtensionType, extensions, type GLTextureUploader, TextureSource } from 'pixi.js';

interface Piece {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** With more new pieces than this the whole sheet is sent at once. */
const MOST_PIECES = 40;
/** Two changed areas with at most so many pixels between them are uploaded as one. */
const GAP = 2;
const UPLOAD = 'growing';

/** A sheet that is filled piece by piece; only what is new goes to the graphics card. */
export class GrowingSheet extends TextureSource<HTMLCanvasElement> {
  /** Where pieces are drawn; `touch` tells what has changed. */
  readonly context: CanvasRenderingContext2D;
  private pieces: Piece[] = [];
  /** Above this line something has been drawn. */
  private filled = 0;

  constructor(size: number) {
    const canvas = Object.assign(document.createElement('canvas'), { width: size, height: size });
    super({ resource: canvas, alphaMode: 'premultiply-alpha-on-upload' });
    this.uploadMethodId = UPLOAD;
    this.context = canvas.getContext('2d', { willReadFrequently: true })!;
    // browsers find the memory for a canvas when it is first drawn on, which would be in the middle of an opening
    this.context.resetTransform();
  }

  touch(x: number, y: number, width: number, height: number): void {
    this.filled = Math.max(this.filled, y + height);
    const last = this.pieces.at(-1);
    // neighbouring areas are uploaded together: each upload costs more than a few extra pixels
    if (last?.y === y && x >= last.x && x - last.x - last.width <= GAP) {
      last.width = Math.max(last.width, x + width - last.x);
      last.height = Math.max(last.height, height);
    } else this.pieces.push({ x, y, width, height });
  }
  /** Once a frame, before drawing. */
  flush(): void {
    if (this.pieces.length) this.update();
  }
  takePieces(): Piece[] {
    return this.pieces.splice(0);
  }
  /** Everything so far, for a graphics card that has nothing yet. */
  get whole(): Piece {
    return { x: 0, y: 0, width: this.pixelWidth, height: this.filled };
  }
}

const uploader: GLTextureUploader & { extension: object } = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: UPLOAD },
  id: UPLOAD,
  upload(source, texture, gl) {
    const sheet = source as GrowingSheet;
    const { context, resource, pixelWidth, pixelHeight } = sheet;
    const { target, format, type } = texture;
    let pieces = sheet.takePieces();
    if (texture.width !== pixelWidth) {
      gl.texImage2D(target, 0, texture.internalFormat, pixelWidth, pixelHeight, 0, format, type, null);
      pieces = [sheet.whole];
    }
    if (pieces.length > MOST_PIECES) gl.texSubImage2D(target, 0, 0, 0, format, type, resource);
    else {
      for (const { x, y, width, height } of pieces) {
        const { data } = context.getImageData(x, y, width, height);
        gl.texSubImage2D(target, 0, x, y, width, height, format, type, new Uint8Array(data.buffer));
      }
    }
    texture.width = pixelWidth;
    texture.height = pixelHeight;
  },
};
extensions.add(uploader);
