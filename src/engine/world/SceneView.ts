import { type Bounds, type DestroyOptions, Matrix, RenderContainer } from 'pixi.js';
import { type Area, device } from './Device';
import type { Scene3D } from './Scene3D';

const inverse = new Matrix();

/** The place of a 3D scene in the display list of the interface. */
export class SceneView extends RenderContainer {
  /** Real pixels of the surface, from its top left. */
  readonly area: Area = { x: 0, y: 0, width: 1, height: 1 };
  private w = 0;
  private h = 0;

  constructor(private readonly scene: Scene3D) {
    super({ addBounds: (bounds) => this.cover(bounds as Bounds) });
    this.eventMode = 'none';
    this.measure();
  }

  get isOnStage(): boolean {
    let top = this.parent;
    while (top?.parent) top = top.parent;
    return !!top && top === device.pixi?.lastObjectRendered;
  }

  setArea(width: number, height: number): void {
    this.w = width;
    this.h = height;
    this.measure();
    this.onViewUpdate();
  }

  override render(): void {
    if (!this.scene.active) return;
    this.measure();
    this.scene._draw();
  }

  /** The scene goes with the part of the interface that it stands in. */
  override destroy(options?: DestroyOptions): void {
    super.destroy(options);
    this.scene.destroy();
  }

  private measure(): void {
    if (!device.pixi) return;
    const { area, w, h } = this;
    const { screen, resolution } = device.pixi;
    const place = w ? this.worldTransform : null;
    area.x = place ? place.tx * resolution : 0;
    area.y = place ? place.ty * resolution : 0;
    area.width = (place ? w * place.a : screen.width) * resolution;
    area.height = (place ? h * place.d : screen.height) * resolution;
  }

  /** Filters and masks ask how far the scene reaches. */
  private cover(bounds: Bounds): void {
    if (this.w) {
      bounds.addFrame(0, 0, this.w, this.h);
      return;
    }
    const { width, height } = device.pixi.screen;
    const corner = inverse.copyFrom(this.worldTransform).invert();
    const from = corner.apply({ x: 0, y: 0 });
    const to = corner.apply({ x: width, y: height });
    bounds.addFrame(from.x, from.y, to.x, to.y);
  }
}
