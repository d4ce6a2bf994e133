import { ColorMatrixFilter, RenderTexture, Sprite, Texture, type TextureSource, type WebGLRenderer } from 'pixi.js';
import { Icons } from './Icons';

/**
 * Greyed pictures draw from a grey copy of their sheet, made once on first use. A filter would cost an extra pass
 * for every locked cell of a list; the copy batches like any other sheet.
 */
export const GreyTwins = {
  renderer: undefined as WebGLRenderer | undefined,
  twins: new WeakMap<TextureSource, RenderTexture>(),

  of(texture: Texture): Texture {
    const renderer = this.renderer;
    if (!renderer || texture === Texture.EMPTY) return texture;
    // sheets that grow have their own way
    const icon = Icons.greyOf(texture);
    if (icon) return icon;
    const source = texture.source;
    let twin = this.twins.get(source);
    if (!twin) {
      twin = RenderTexture.create({ width: source.width, height: source.height, resolution: source.resolution });
      const sheet = new Sprite(new Texture({ source }));
      const grey = new ColorMatrixFilter({ resolution: source.resolution });
      grey.desaturate();
      grey.brightness(0.72, true);
      sheet.filters = [grey];
      renderer.render({ container: sheet, target: twin, clear: true });
      sheet.destroy();
      grey.destroy();
      this.twins.set(source, twin);
      source.once('destroy', () => twin!.destroy(true));
    }
    return new Texture({ source: twin.source, frame: texture.frame.clone() });
  },

  /** Copies live on the graphics card only: after a lost context they are drawn again when next asked for. */
  forget(): void {
    this.twins = new WeakMap();
  },
};

/** The grey of the same brightness as a colour, for texts and shapes. */
export function greyColor(color: string): string {
  const [, hex] = /^#([0-9a-f]{6})$/i.exec(color) ?? [];
  if (!hex) return color;
  const value = Number.parseInt(hex, 16);
  const light = 0.3 * (value >> 16) + 0.59 * ((value >> 8) & 255) + 0.11 * (value & 255);
  const level = Math.round(light * 0.72)
    .toString(16)
    .padStart(2, '0');
  return `#${level}${level}${level}`;
}
