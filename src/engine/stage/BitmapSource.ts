import { ImageSource } from 'pixi.js';

/** A loaded picture. Its memory is freed at once instead of by the next garbage collection. */
export class BitmapSource extends ImageSource {
  override destroy(): void {
    const bitmap = this.resource as ImageBitmap | null;
    super.destroy();
    bitmap?.close();
  }
}
