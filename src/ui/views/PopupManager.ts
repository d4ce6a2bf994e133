import { ViewManager } from '#ui/ViewManager';
import type { BaseGUIView } from './BaseGUIView';

/** Closes the topmost pop-up of a layer when a press falls outside it. */
export class PopupManager {
  static checkClickOutRange(view: BaseGUIView, stageX: number, stageY: number): boolean {
    const layer = view.parent;
    if (!layer || PopupManager.topmost(layer.children) !== view) return false;
    const own = view.getViewBound();
    const point = own ? { x: stageX, y: stageY } : view.globalToLocal(stageX, stageY);
    const { x, y, width, height } = own ?? { x: 0, y: 0, width: view.width, height: view.height };
    if (point.x >= x && point.y >= y && point.x < x + width && point.y < y + height) return false;
    const key = view.uuid ?? view.moduleType;
    // its controller must know, too
    if (key !== undefined && ViewManager.getView(key) === view) ViewManager.hide(key);
    else view.hide();
    return true;
  }

  /** The topmost view of a layer. Views that are closing don't count. */
  private static topmost(children: unknown[]): unknown {
    return children.findLast((child) => {
      const { isShow, isPopup, isModule } = child as { isShow?: boolean; isPopup?: boolean; isModule?: boolean };
      return isShow && (isPopup || isModule);
    });
  }
}
