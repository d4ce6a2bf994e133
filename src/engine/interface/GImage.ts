import { Rectangle, Sprite, Texture } from 'pixi.js';
import { GreyTwins } from '../stage/GreyTwins';
import { SliceMesh } from '../stage/SliceMesh';
import { GObject } from './GObject';
import { PackageShelf } from './PackageShelf';

/** A picture of a sheet; with margins its corners keep their size. */
export interface Skin {
  texture: Texture;
  slice?: [left: number, top: number, right: number, bottom: number];
}

export class GImage extends GObject {
  override touchable = false;
  private shown?: Skin;
  private sprite?: Sprite | SliceMesh;
  private tint = '#ffffff';
  private part?: { x: number; y: number; width: number; height: number };

  get skin(): Skin | undefined {
    return this.shown;
  }
  set skin(skin: Skin | undefined) {
    this.shown = skin;
    this.draw();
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
    if (this.sprite) this.sprite.tint = value;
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
    const { sprite, width, height } = this;
    if (sprite instanceof SliceMesh) sprite.resize(width, height);
    else sprite?.setSize(width, height);
  }

  private draw(): void {
    const skin = this.shown;
    const coloured = skin && this.part ? partOf(skin.texture, this.part) : skin?.texture;
    const texture = coloured && this.isGrey ? GreyTwins.of(coloured) : coloured;
    // an animation shows its frames in one sprite
    if (texture && !skin?.slice && this.sprite instanceof Sprite) this.sprite.texture = texture;
    else {
      this.sprite?.destroy();
      this.sprite = undefined;
      if (!texture) return;
      this.sprite = skin?.slice ? new SliceMesh(texture, skin.slice) : new Sprite(texture);
      this.display.addChild(this.sprite);
      this.sprite.tint = this.tint;
    }
    if (this.width) this.onResize();
  }
}

function partOf(texture: Texture, part: { x: number; y: number; width: number; height: number }): Texture {
  const { x, y, width, height } = texture.frame;
  const frame = new Rectangle(x + part.x * width, y + part.y * height, part.width * width, part.height * height);
  return new Texture({ source: texture.source, frame });
}
