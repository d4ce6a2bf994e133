import { Texture, type TextureSource } from 'pixi.js';
import { BitmapSource } from '#engine/stage/BitmapSource';
import { BaseTexture, WrapMode } from './BaseTexture';

/** A flat picture on a 3D surface. */
export class Texture2D extends BaseTexture {
  private shown?: Texture;

  constructor(override readonly textureSource: TextureSource) {
    super();
  }

  /**
   * Colours are left as they are, because the opacity channel may hold something else.
   * Pictures that repeat or get smaller copies must measure powers of two on WebGL 1.
   */
  static async load(data: Blob, mipmap = true): Promise<Texture2D> {
    const resource = await createImageBitmap(data, { premultiplyAlpha: 'none', colorSpaceConversion: 'none' });
    const isPower = [resource.width, resource.height].every((size) => (size & (size - 1)) === 0);
    const source = new BitmapSource({
      resource,
      alphaMode: 'no-premultiply-alpha',
      autoGenerateMipmaps: isPower && mipmap,
      ...(isPower && mipmap && { mipmapFilter: 'linear' }),
    });
    const texture = new Texture2D(source);
    texture.wrapMode = isPower ? WrapMode.Repeat : WrapMode.Clamp;
    return texture;
  }

  /** The same picture for the interface. */
  get texture(): Texture {
    this.shown ??= new Texture({ source: this.textureSource });
    return this.shown;
  }
}
