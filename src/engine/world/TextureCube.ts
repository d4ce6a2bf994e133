import { CubeTextureSource, ImageSource, type TextureSource } from 'pixi.js';
import { BaseTexture } from './BaseTexture';

/** Surroundings that shining surfaces mirror: six pictures, looked up by direction. */
export class TextureCube extends BaseTexture {
  constructor(override readonly textureSource: TextureSource) {
    super();
  }

  /** Pictures in the order +x, -x, +y, -y, +z, -z. Rough surfaces mirror smaller copies of them. */
  static async load(sides: readonly Blob[]): Promise<TextureCube> {
    const [right, left, top, bottom, front, back] = (await Promise.all(
      sides.map(async (side) => {
        const resource = await createImageBitmap(side, { premultiplyAlpha: 'none', colorSpaceConversion: 'none' });
        return new ImageSource({ resource, alphaMode: 'no-premultiply-alpha' });
      }),
    )) as [ImageSource, ImageSource, ImageSource, ImageSource, ImageSource, ImageSource];
    const faces = { right, left, top, bottom, front, back };
    const isPower = right.isPowerOfTwo && right.width === right.height;
    const source = new CubeTextureSource({ faces, autoGenerateMipmaps: isPower });
    if (isPower) source.style.mipmapFilter = 'linear';
    return new TextureCube(source);
  }
}
