import type { TextureSource } from 'pixi.js';
import { Resource } from './Resource';

export enum WrapMode {
  Repeat = 0,
  Clamp = 1,
}
export enum FilterMode {
  Point = 0,
  Bilinear = 1,
  Trilinear = 2,
}

/** A picture that 3D surfaces are drawn with. PixiJS holds it, so its record of bound textures stays true. */
export abstract class BaseTexture extends Resource {
  abstract readonly textureSource: TextureSource;

  get width(): number {
    return this.textureSource.pixelWidth;
  }
  get height(): number {
    return this.textureSource.pixelHeight;
  }

  get wrapMode(): WrapMode {
    return this.textureSource.style.addressModeU === 'repeat' ? WrapMode.Repeat : WrapMode.Clamp;
  }
  set wrapMode(mode: WrapMode) {
    this.textureSource.style.addressMode = mode === WrapMode.Repeat ? 'repeat' : 'clamp-to-edge';
    this.textureSource.style.update();
  }

  get filterMode(): FilterMode {
    const { style } = this.textureSource;
    if (style.minFilter === 'nearest') return FilterMode.Point;
    return style.mipmapFilter === 'linear' ? FilterMode.Trilinear : FilterMode.Bilinear;
  }
  set filterMode(mode: FilterMode) {
    const { style } = this.textureSource;
    style.scaleMode = mode === FilterMode.Point ? 'nearest' : 'linear';
    style.mipmapFilter = mode === FilterMode.Trilinear ? 'linear' : 'nearest';
    style.update();
  }

  protected override disposeResource(): void {
    this.textureSource.destroy();
  }
}
