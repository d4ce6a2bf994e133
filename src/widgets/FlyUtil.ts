import { GObject } from '#engine/interface/GObject';
import { Tween } from '#engine/stage/Tween';
import { GLoader } from '#ui/parts/GLoader';
import { LayerManager } from '#ui/views/LayerManager';

interface Point {
  x: number;
  y: number;
}

/** Small movements that lead the eye. */
export const FlyUtil = {
  /** A picture, or what an object shows, flies to a place and shrinks away. */
  flyToPos(given: GObject | string | null, to?: Point, from?: Point): void {
    if (!given || !to) return;
    const flyer = given instanceof GObject ? given : new GLoader();
    const start = from ?? (given instanceof GObject ? given.localToGlobal() : undefined);
    if (flyer instanceof GLoader && typeof given === 'string') {
      flyer.autoSize = true;
      flyer.url = given;
    }
    flyer.removeFromParent();
    flyer.setPivot(0.5, 0.5, true);
    if (start) flyer.setXY(start.x, start.y);
    LayerManager.UI_Tips.addChild(flyer);
    Tween.to<GObject>(flyer, { x: to.x, y: to.y, scaleX: 0, scaleY: 0 }, 1000, 'linear', () => flyer.dispose());
  },
  /** Objects slide in one after another. */
  fromLeft(objects: readonly GObject[] = [], fromX = -1, duration = 200): void {
    const start = fromX === -1 ? -(objects[0]?.width ?? 0) : fromX;
    objects.forEach((object, i) => {
      const { x } = object;
      object.x = start;
      Tween.to<GObject>(object, { x }, duration, 'bounceInOut', undefined, (i + 1) * 100);
    });
  },
};
