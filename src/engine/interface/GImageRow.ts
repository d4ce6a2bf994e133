import { Sprite } from 'pixi.js';
import { GreyTwins } from '../stage/GreyTwins';
import { GObject } from './GObject';
import { PackageShelf } from './PackageShelf';

/** One picture several times side by side, such as the stars of a cell: an object for each would cost more than the cell. */
export class GImageRow extends GObject {
  override touchable = false;
  /** From one picture to the next. */
  step = 0;
  private address = '';
  private count = 0;

  get url(): string {
    return this.address;
  }
  set url(url: string) {
    this.address = url;
    this.draw();
  }
  get times(): number {
    return this.count;
  }
  set times(count: number) {
    this.count = count;
    this.draw();
  }

  protected override showGrey(): void {
    this.draw();
  }

  private draw(): void {
    const texture = PackageShelf.skin(this.address)?.texture;
    const shown = texture && this.isGrey ? GreyTwins.of(texture) : texture;
    const pictures = this.display.children as Sprite[];
    while (pictures.length > (shown ? this.count : 0)) pictures.at(-1)!.destroy();
    for (let i = 0; shown && i < this.count; i++) {
      const picture = pictures[i] ?? this.display.addChild(new Sprite());
      picture.texture = shown;
      picture.setSize(this.width, this.height);
      picture.x = i * this.step;
    }
  }
}
