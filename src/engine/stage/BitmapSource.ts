import { ImageSource } from 'pixi.js';

/** The picture of a file. Its memory is given back at once, and not whenever garbage is collected next. */
export class BitmapSource extends ImageSource {
  override destroy(): void {
    const bitmap = this.resource as ImageBitmap | null;
    super.destroy();
    bitmap?.close();
  }
}
