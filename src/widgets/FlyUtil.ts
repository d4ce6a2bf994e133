import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent } from '#engine/interface/GComponent';
import { GObject } from '#engine/interface/GObject';
import type { EaseName } from '#engine/stage/Ease';
import { Tween } from '#engine/stage/Tween';
import type { ItemData } from '#rules/items/ItemData';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { GLoader } from '#ui/parts/GLoader';
import { LayerManager } from '#ui/views/LayerManager';
import type { BaseItem, Point } from './cells/BaseItem';

interface Look extends Point {
  alpha: number;
}
const rests = new WeakMap<GObject, Look>();

const FLIGHT = 500;
const SWELLS = 200;
/** By so many pixels, whatever its size is. */
const SWOLLEN = 16;
const swelling = new WeakSet<GObject>();

/** Small movements that lead the eye. */
export const FlyUtil = {
  /** Shows an item's picture at a place of the stage, then lets it fall into something. It is drawn on top of `layer`. */
  popAndFly(item: ItemData, layer: GComponent, from: Point, into: GObject, size: number): void {
    const cell = FuiUtil.createComponent(PackNameEnum.Common, 'BaseItem') as BaseItem | null;
    if (!cell) return;
    cell.touchable = false;
    cell.itemData = item;
    cell.updateNum('');
    cell.bgVisible = false;
    cell.colorBgVisible = false;
    const to = into.localToGlobal(into.width / 2, into.height / 2);
    const [start, end] = [from, to].map(({ x, y }) => layer.globalToLocal(x, y));
    cell.setXY(start!.x, start!.y);
    layer.addChild(cell);
    const place = { x: end!.x - cell.width / 2, y: end!.y - cell.height / 2 };
    cell.scaleOutFlyTo(place, FLIGHT, size, size, () => FlyUtil.swallow(into));
  },
  /** Something swells for a moment, since it has taken something in. */
  swallow(taker: GObject): void {
    if (swelling.has(taker)) return;
    swelling.add(taker);
    taker.setPivot(0.5, 0.5);
    const { scaleX, scaleY } = taker;
    const more = 1 + SWOLLEN / Math.max(taker.width, taker.height, SWOLLEN);
    const swollen = { scaleX: scaleX * more, scaleY: scaleY * more };
    Tween.to<GObject>(taker, swollen, SWELLS, 'pulse', () => {
      taker.setScale(scaleX, scaleY);
      swelling.delete(taker);
    });
  },
  /** Lets a picture or a copy of an object fly to a place and disappear there. */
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
  /** Moves an object to its normal place, from another place or look. */
  arrive(object: GObject, from: (rest: Look) => Partial<Look>, duration: number, ease?: EaseName, delay = 0): void {
    // remembered once: in a repeated movement the present place isn't the normal one
    if (!rests.has(object)) rests.set(object, { x: object.x, y: object.y, alpha: object.alpha });
    const rest = rests.get(object)!;
    Tween.clearAll(object);
    Object.assign(object, rest, from(rest));
    Tween.to<GObject>(object, rest, duration, ease, undefined, delay);
  },
  /** Objects slide in one after another, and can't be seen before. */
  fromLeft(objects: readonly GObject[] = [], fromX = -1, duration = 200): void {
    const x = fromX === -1 ? -(objects[0]?.width ?? 0) : fromX;
    objects.forEach((object, i) => {
      FlyUtil.arrive(object, () => ({ x, alpha: 0 }), duration, 'bounceInOut', (i + 1) * 100);
    });
  },
};
