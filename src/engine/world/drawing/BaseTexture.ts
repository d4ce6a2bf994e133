/*
 * Translates the engine's wrap and filter modes into the style of a PixiJS texture source, which
 * subclasses supply. Each setter changes the style and then calls `update`, so that PixiJS learns
 * of the change.
 */
import type { TextureSource } from 'pixi.js';
import { Resource } from '#engine/world/Resource';

export enum WrapMode {
  Repeat = 0,
  Clamp = 1,
}
export enum FilterMode {
  Point = 0,
  Bilinear = 1,
  Trilinear = 2,
}

const ADDRESS_MODES = { [WrapMode.Repeat]: 'repeat', [WrapMode.Clamp]: 'clamp-to-edge' } as const;

/** A picture that 3D surfaces are drawn with. PixiJS holds it, so its record of bound textures stays true. */
export abstract class BaseTexture extends Resource {
  abstract readonly textureSource: TextureSource;

  get width(): number {
    // Real pixels, whatever resolution the source has.
    return this.textureSource.pixelWidth;
  }
  get height(): number {
    return this.textureSource.pixelHeight;
  }

  /** Both directions at once. */
  set wrapMode(mode: WrapMode) {
    this.wrapModeU = this.wrapModeV = mode;
  }
  set wrapModeU(mode: WrapMode) {
    this.textureSource.style.addressModeU = ADDRESS_MODES[mode];
    this.textureSource.style.update();
  }
  set wrapModeV(mode: WrapMode) {
    this.textureSource.style.addressModeV = ADDRESS_MODES[mode];
    this.textureSource.style.update();
  }

  set filterMode(mode: FilterMode) {
    const { style } = this.textureSource;
    // Must come before `mipmapFilter`, because PixiJS sets that one along with `scaleMode`.
    // `Bilinear` thus smooths within one mipmap level, and `Trilinear` between two levels as well.
    style.scaleMode = mode === FilterMode.Point ? 'nearest' : 'linear';
    style.mipmapFilter = mode === FilterMode.Trilinear ? 'linear' : 'nearest';
    style.update();
  }

  protected override disposeResource(): void {
    // The source goes with its texture, so nothing else may still draw it.
    this.textureSource.destroy();
  }
}
