import { ExtensionType, extensions, type GLTextureUploader, TextureSource } from 'pixi.js';

interface Piece {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** With more new pieces than this the whole sheet is sent at once. */
const MOST_PIECES = 40;
const UPLOAD = 'growing';

/** A sheet that is filled piece by piece; only what is new goes to the graphics card. */
export class GrowingSheet extends TextureSource<HTMLCanvasElement> {
  /** Where pieces are drawn; `touch` tells what has changed. */
  readonly context: CanvasRenderingContext2D;
  private pieces: Piece[] = [];

  constructor(size: number) {
    const canvas = Object.assign(document.createElement('canvas'), { width: size, height: size });
    super({ resource: canvas, alphaMode: 'premultiply-alpha-on-upload' });
    this.uploadMethodId = UPLOAD;
    this.context = canvas.getContext('2d', { willReadFrequently: true })!;
  }

  touch(x: number, y: number, width: number, height: number): void {
    this.pieces.push({ x, y, width, height });
  }
  /** Once a frame, before drawing. */
  flush(): void {
    if (this.pieces.length) this.update();
  }
  takePieces(): Piece[] {
    return this.pieces.splice(0);
  }
}

const uploader: GLTextureUploader & { extension: object } = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: UPLOAD },
  id: UPLOAD,
  upload(source, texture, gl) {
    const { context, resource, pixelWidth, pixelHeight } = source as GrowingSheet;
    const { target, format, type } = texture;
    const pieces = (source as GrowingSheet).takePieces();
    const isNew = texture.width !== pixelWidth;
    if (isNew) gl.texImage2D(target, 0, texture.internalFormat, format, type, resource);
    else if (pieces.length > MOST_PIECES) gl.texSubImage2D(target, 0, 0, 0, format, type, resource);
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
