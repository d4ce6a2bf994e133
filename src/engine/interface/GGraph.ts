import { Graphics } from 'pixi.js';
import { greyColor } from '../stage/GreyTwins';
import { GObject } from './GObject';

/** A plain surface, such as the shade behind a window; code may draw into `graphics` itself. */
export class GGraph extends GObject {
  readonly graphics = this.display.addChild(new Graphics());
  private fill = '';
  private corner = 0;

  get color(): string {
    return this.fill;
  }
  set color(value: string) {
    this.fill = value;
    this.draw();
  }
  get radius(): number {
    return this.corner;
  }
  set radius(value: number) {
    this.corner = value;
    this.draw();
  }

  protected override onResize(): void {
    this.draw();
  }
  protected override showGrey(): void {
    this.draw();
  }
  private draw(): void {
    if (!this.fill) return;
    const color = this.isGrey ? greyColor(this.fill) : this.fill;
    this.graphics.clear().roundRect(0, 0, this.width, this.height, this.corner).fill(color);
  }
}
