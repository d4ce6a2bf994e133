import { type Bounds, type DestroyOptions, Matrix, RenderContainer } from 'pixi.js';
import { stage } from '#engine/stage/Stage';
import { type Area, device } from '#engine/world/drawing/Device';
import type { Scene3D } from './Scene3D';

const matrix = new Matrix();

/** The place of a 3D scene in the display list of the interface. */
export class SceneView extends RenderContainer {
  /** Real pixels of the surface, from its top left. */
  readonly area: Area = { x: 0, y: 0, width: 1, height: 1 };
  /** Fills the page and not only the stage. */
  isWide = false;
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
    // a cached container is drawn at its own size and place
    const toCache = this.parentRenderGroup?.cacheToLocalTransform;
    this.measure(toCache);
    this.scene._draw();
    if (toCache) this.measure();
  }

  /** The scene is destroyed with the part of the interface that contains it. */
  override destroy(options?: DestroyOptions): void {
    super.destroy(options);
    this.scene.destroy();
  }

  private measure(toCache?: Matrix | null): void {
    if (!device.pixi) return;
    const { area, w, h } = this;
    const { resolution } = device.pixi;
    if (this.isWide && !toCache) {
      const { width, height } = device.pixi.canvas;
      Object.assign(area, { x: 0, y: 0, width, height });
      return;
    }
    const onPage = w ? this.worldTransform : wholeStage();
    const place = toCache ? matrix.copyFrom(onPage).prepend(toCache) : onPage;
    area.x = place.tx * resolution;
    area.y = place.ty * resolution;
    area.width = (w || stage.width) * place.a * resolution;
    area.height = (h || stage.height) * place.d * resolution;
  }

  /** Filters and masks need the scene's bounds. */
  private cover(bounds: Bounds): void {
    if (this.w) {
      bounds.addFrame(0, 0, this.w, this.h);
      return;
    }
    const { tx, ty, a, d } = wholeStage();
    const fromPage = matrix.copyFrom(this.worldTransform).invert();
    const from = fromPage.apply({ x: tx, y: ty });
    const to = fromPage.apply({ x: tx + stage.width * a, y: ty + stage.height * d });
    bounds.addFrame(from.x, from.y, to.x, to.y);
  }
}

/** On wide pages the stage leaves room at its sides. */
function wholeStage(): Matrix {
  stage.view.updateLocalTransform();
  return stage.view.localTransform;
}
