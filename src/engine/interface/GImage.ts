/*
 * Shows one picture on a mesh, optionally cropped, tinted, greyed or with margins. Setting a skin,
 * cropping and a change of grey all end in `draw`, which works out the texture anew from the
 * stored skin and part. A resize only stretches the mesh, and the tint goes straight to it.
 */
import { Rectangle, Texture } from 'pixi.js';
import { GreyTwins } from '../stage/GreyTwins';
import { type Margins, PictureMesh } from '../stage/PictureMesh';
import { GObject } from './GObject';
import { PackageShelf } from './PackageShelf';

/** A picture of a sheet; with margins its corners keep their size. */
export interface Skin {
  texture: Texture;
  slice?: Margins;
}

export class GImage extends GObject {
  override touchable = false;
  declare readonly display: PictureMesh;
  private shown?: Skin;
  private tint = '#ffffff';
  private part?: { x: number; y: number; width: number; height: number };

  constructor() {
    super(new PictureMesh());
  }

  get skin(): Skin | undefined {
    return this.shown;
  }
  set skin(skin: Skin | undefined) {
    this.shown = skin;
    this.draw();
    // Only an image without a width takes the picture's size; otherwise a new skin is fitted into
    // the size already set.
    if (skin && !this.width) this.setSize(skin.texture.width, skin.texture.height);
  }

  /** Takes a picture by its package address. */
  set url(url: string) {
    this.skin = PackageShelf.skin(url);
  }

  get color(): string {
    return this.tint;
  }
  set color(value: string) {
    this.tint = value;
    this.display.tint = value;
  }

  /** Shows only a part of the picture, given in shares of its size. */
  crop(x: number, y: number, width: number, height: number): void {
    this.part = { x, y, width, height };
    this.draw();
  }

  protected override showGrey(): void {
    this.draw();
  }

  protected override onResize(): void {
    if (this.shown) this.display.resize(this.width, this.height);
  }

  private draw(): void {
    const { shown, part } = this;
    const coloured = shown && part ? partOf(shown.texture, part) : shown?.texture;
    this.display.show(coloured && this.isGrey ? GreyTwins.of(coloured) : coloured, shown?.slice);
    // Without a skin the mesh gets no width, and `onResize` leaves it so until one is set.
    this.display.resize(shown ? this.width : 0, this.height);
  }
}

function partOf(texture: Texture, part: { x: number; y: number; width: number; height: number }): Texture {
  const { x, y, width, height } = texture.frame;
  // Shares count from the texture's own frame within its source: with a frame x of 100 and width
  // of 40, a `part.x` of 0.5 starts at 120.
  const frame = new Rectangle(x + part.x * width, y + part.y * height, part.width * width, part.height * height);
  return new Texture({ source: texture.source, frame });
}
