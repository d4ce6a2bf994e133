import { ColorMatrixFilter, RenderTexture, Sprite, Texture, type TextureSource, type WebGLRenderer } from 'pixi.js';
import { DIMMED } from './IconSheet';
import { Icons } from './Icons';

/**
 * Greyed pictures draw from a grey copy of their sheet, made once on first use. A filter would cost an extra pass
 * for every locked cell of a list; the copy batches like any other sheet.
 */
export const GreyTwins = {
  renderer: undefined as WebGLRenderer | undefined,
  twins: new Map<TextureSource, RenderTexture>(),
  /** Sheets whose copy has yet to be drawn, or whose pictures came or changed afterwards. */
  stale: new Set<TextureSource>(),
  /** By the coloured ones. A sheet remembers every picture on it until that is destroyed, so there is one of each. */
  pictures: new WeakMap<Texture, Texture>(),

  of(texture: Texture): Texture {
    const known = this.pictures.get(texture);
    if (known) return known;
    // sheets of small icons have their own grey copies
    const grey = Icons.greyOf(texture) ?? this.pictureOf(texture);
    if (!grey) return texture;
    this.pictures.set(texture, grey);
    texture.once('destroy', () => grey.destroy());
    return grey;
  },
  pictureOf(texture: Texture): Texture | undefined {
    if (!this.renderer || texture === Texture.EMPTY) return undefined;
    const twin = this.twins.get(texture.source) ?? this.add(texture.source);
    return new Texture({ source: twin.source, frame: texture.frame.clone() });
  },

  /** Once a frame, before drawing. */
  upload(): void {
    for (const source of this.stale) this.draw(source, this.twins.get(source)!);
    this.stale.clear();
  },
  /** Copies live on the graphics card only: after a lost context all are drawn again. */
  restore(): void {
    for (const source of this.twins.keys()) this.stale.add(source);
  },

  add(source: TextureSource): RenderTexture {
    const { width, height, resolution } = source;
    const twin = RenderTexture.create({ width, height, resolution });
    this.twins.set(source, twin);
    this.stale.add(source);
    source.on('update', () => this.stale.add(source));
    source.once('destroy', () => {
      this.twins.delete(source);
      this.stale.delete(source);
      twin.destroy(true);
    });
    return twin;
  },

  draw(source: TextureSource, twin: RenderTexture): void {
    twin.resize(source.width, source.height, source.resolution);
    const sheet = new Sprite(new Texture({ source }));
    const grey = new ColorMatrixFilter({ resolution: source.resolution });
    grey.desaturate();
    grey.brightness(DIMMED, true);
    sheet.filters = [grey];
    this.renderer!.render({ container: sheet, target: twin, clear: true });
    sheet.destroy();
    grey.destroy();
  },
};

/** The grey of the same brightness as a colour, a little darker as pictures are, for texts and shapes. */
export function greyColor(color: string, dimmed = DIMMED): string {
  const [, hex] = /^#([0-9a-f]{6})$/i.exec(color) ?? [];
  if (!hex) return color;
  const value = Number.parseInt(hex, 16);
  const light = 0.3 * (value >> 16) + 0.59 * ((value >> 8) & 255) + 0.11 * (value & 255);
  const level = Math.round(light * dimmed)
    .toString(16)
    .padStart(2, '0');
  return `#${level}${level}${level}`;
}
