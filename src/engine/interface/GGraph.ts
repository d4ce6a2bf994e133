import { Graphics } from 'pixi.js';
import { greyColor } from '../stage/GreyTwins';
import { GObject } from './GObject';

/** A gap in a surface: a rectangle, or a circle about its middle. */
export interface Hole {
  x: number;
  y: number;
  width: number;
  height: number;
  /** Makes it a circle. */
  radius?: number;
}

/** A plain surface, such as the shade behind a window; code may draw into `graphics` itself. */
export class GGraph extends GObject {
  readonly graphics = this.display.addChild(new Graphics());
  private fill = '';
  private corner = 0;
  private gap?: Hole;
  private slice?: [from: number, to: number];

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
  /** Leaves out what a tutorial points at: it is seen and pressed through the surface. */
  get hole(): Hole | undefined {
    return this.gap;
  }
  set hole(hole: Hole | undefined) {
    this.gap = hole;
    this.draw();
  }
  /** Turns the surface into a slice of a disc; degrees clockwise from the right, so -90 is twelve o'clock. */
  set pie(angles: [from: number, to: number] | undefined) {
    this.slice = angles;
    this.draw();
  }

  /** Whether nothing behind it can be seen. */
  get isSolid(): boolean {
    return !!this.fill && !this.corner && !this.gap && !this.slice;
  }

  protected override contains(x: number, y: number): boolean {
    return super.contains(x, y) && !(this.gap && isInside(this.gap, x, y));
  }
  protected override onResize(): void {
    this.draw();
  }
  protected override showGrey(): void {
    this.draw();
  }

  private draw(): void {
    const { graphics, width, height, gap } = this;
    // without a colour it only shows what code draws
    if (!this.fill) return;
    graphics.clear();
    if (!width || !height) return;
    if (this.slice) this.drawPie(...this.slice);
    else graphics.roundRect(0, 0, width, height, this.corner);
    graphics.fill(this.isGrey ? greyColor(this.fill) : this.fill);
    if (!gap) return;
    if (gap.radius) graphics.circle(gap.x + gap.width / 2, gap.y + gap.height / 2, gap.radius).cut();
    else graphics.rect(gap.x, gap.y, gap.width, gap.height).cut();
  }

  private drawPie(from: number, to: number): void {
    const radius = Math.min(this.width, this.height) / 2;
    if (to <= from) return;
    if (to - from >= 360) this.graphics.circle(radius, radius, radius);
    else {
      const [start, end] = [(from * Math.PI) / 180, (to * Math.PI) / 180];
      this.graphics.moveTo(radius, radius).arc(radius, radius, radius, start, end).closePath();
    }
  }
}

function isInside(hole: Hole, x: number, y: number): boolean {
  if (hole.radius) return Math.hypot(x - hole.x - hole.width / 2, y - hole.y - hole.height / 2) < hole.radius;
  return x >= hole.x && y >= hole.y && x < hole.x + hole.width && y < hole.y + hole.height;
}
