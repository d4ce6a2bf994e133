import { CubeTextureSource } from 'pixi.js';
import { BitmapSource } from '#engine/stage/BitmapSource';
import { BaseTexture } from './BaseTexture';

/** The surroundings that shiny surfaces reflect: six pictures, looked up by direction. */
export class TextureCube extends BaseTexture {
  constructor(override readonly textureSource: CubeTextureSource) {
    super();
  }

  /** Pictures in the order +x, -x, +y, -y, +z, -z. Rough surfaces mirror smaller copies of them. */
  static async load(sides: readonly Blob[]): Promise<TextureCube> {
    const [right, left, top, bottom, front, back] = (await Promise.all(
      sides.map(async (side) => {
        const resource = await createImageBitmap(side, { premultiplyAlpha: 'none', colorSpaceConversion: 'none' });
        return new BitmapSource({ resource, alphaMode: 'no-premultiply-alpha' });
      }),
    )) as [BitmapSource, BitmapSource, BitmapSource, BitmapSource, BitmapSource, BitmapSource];
    const faces = { right, left, top, bottom, front, back };
    const isPower = right.isPowerOfTwo && right.width === right.height;
    const source = new CubeTextureSource({ faces, autoGenerateMipmaps: isPower });
    if (isPower) source.style.mipmapFilter = 'linear';
    return new TextureCube(source);
  }

  protected override disposeResource(): void {
    const sides = Object.values(this.textureSource.faces);
    super.disposeResource();
    for (const side of sides) side.destroy();
  }
}
