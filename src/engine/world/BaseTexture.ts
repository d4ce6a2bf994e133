/*
 * Maps wrap and filter modes onto the style of a PixiJS texture source. No mode is stored here:
 * getters work it out from the style, and setters change the style and then call `update()`,
 * without which PixiJS wouldn't learn of the change.
 */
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

const ADDRESS_MODES = { [WrapMode.Repeat]: 'repeat', [WrapMode.Clamp]: 'clamp-to-edge' } as const;
/**
 * Any address mode but `repeat`, a missing one too, reads as Clamp.
 */
const wrapModeOf = (address?: string): WrapMode => (address === 'repeat' ? WrapMode.Repeat : WrapMode.Clamp);

/** A picture that 3D surfaces are drawn with. PixiJS holds it, so its record of bound textures stays true. */
export abstract class BaseTexture extends Resource {
  abstract readonly textureSource: TextureSource;

  get width(): number {
    return this.textureSource.pixelWidth;
  }
  get height(): number {
    return this.textureSource.pixelHeight;
  }

  /** Both directions at once. */
  get wrapMode(): WrapMode {
    // Tells U alone; V may differ once it was set by itself.
    return this.wrapModeU;
  }
  set wrapMode(mode: WrapMode) {
    this.wrapModeU = this.wrapModeV = mode;
  }
  get wrapModeU(): WrapMode {
    return wrapModeOf(this.textureSource.style.addressModeU);
  }
  set wrapModeU(mode: WrapMode) {
    this.textureSource.style.addressModeU = ADDRESS_MODES[mode];
    this.textureSource.style.update();
  }
  get wrapModeV(): WrapMode {
    return wrapModeOf(this.textureSource.style.addressModeV);
  }
  set wrapModeV(mode: WrapMode) {
    this.textureSource.style.addressModeV = ADDRESS_MODES[mode];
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
    // `scaleMode` sets the mipmap filter too, so this must come after it: Bilinear sets all to
    // `linear`, then mipmaps back to `nearest`, by which the getter tells it from Trilinear.
    style.mipmapFilter = mode === FilterMode.Trilinear ? 'linear' : 'nearest';
    style.update();
  }

  protected override disposeResource(): void {
    this.textureSource.destroy();
  }
}
