import type { GComponent } from '#engine/interface/GComponent';
import { root } from '#engine/interface/GRoot';
import type { BaseGUIView } from './BaseGUIView';
import type { Opened } from './callers';
import { LayerManager } from './LayerManager';

/** Closes the topmost pop-up of a layer when a press falls outside it, and knows what lies over others. */
export class PopupManager {
  /** Whether the player has another window or screen before him that lies over this one. */
  static isCovered(view: BaseGUIView): boolean {
    const layer = view.parent!;
    const higher = root.children.slice(root.getChildIndex(layer) + 1) as GComponent[];
    const above = [layer.children.slice(layer.getChildIndex(view) + 1), ...higher.map(({ children = [] }) => children)];
    return (above.flat() as Opened[]).some(
      ({ isShow, modal, isModule, parent }) => isShow && (modal || (isModule && LayerManager.isPopupLayer(parent))),
    );
  }

  static checkClickOutRange(view: BaseGUIView, stageX: number, stageY: number): boolean {
    const layer = view.parent;
    // a window may need an answer only for a while
    if (!layer || !view.isPopup || PopupManager.getMaxPopupChildIdx(layer) !== layer.getChildIndex(view)) return false;
    const own = view.getViewBound();
    const point = own ? { x: stageX, y: stageY } : view.globalToLocal(stageX, stageY);
    const { x, y, width, height } = own ?? { x: 0, y: 0, width: view.width, height: view.height };
    if (point.x >= x && point.y >= y && point.x < x + width && point.y < y + height) return false;
    view.dismiss();
    return true;
  }

  /** Place of the topmost view of a layer. Views that are closing don't count, questions that need an answer do. */
  private static getMaxPopupChildIdx({ children }: GComponent): number {
    return (children as unknown as (Opened & { isPopup?: boolean })[]).findLastIndex(
      ({ isShow, isPopup, isModule, modal }) => isShow && (isPopup || isModule || modal),
    );
  }
}
