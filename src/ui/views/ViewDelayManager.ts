import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { ViewManager } from '#ui/ViewManager';
import type { ShowData } from './BaseGUIView';
import { ModuleRegManager } from './ModuleRegManager';
import { mannersOf } from './manners';

/**
 * Shows a view when another one closes, instead of on top of it. For things that belong to the moment; news and offers
 * use `whenFree`.
 */
export class ViewDelayManager {
  private static shared?: ViewDelayManager;
  private readonly waiting: [key: number, data: ShowData | null][] = [];

  static get instance(): ViewDelayManager {
    ViewDelayManager.shared ??= new ViewDelayManager();
    return ViewDelayManager.shared;
  }
  constructor() {
    Dispatcher.on(LocalEventName.ViewClosed, this, this.onViewClosed);
  }

  showView(module: ModuleType, panel?: PanelType | null, data: ShowData | null = null): void {
    const key = panel && mannersOf(panel).waitsFor ? panel : module;
    if (mannersOf(key).waitsFor?.some((blocker) => ViewManager.isShow(blocker))) this.waiting.push([key, data]);
    else ViewManager.showView(module, panel, data);
  }
  /** Shows the next waiting view. */
  private onViewClosed(module: number | null, panel: number | null): void {
    const isInTheWay = (blocker: number): boolean =>
      blocker !== module && blocker !== panel && ViewManager.isShow(blocker);
    for (const [i, [key, data]] of this.waiting.entries()) {
      if (mannersOf(key).waitsFor?.some(isInTheWay)) continue;
      this.waiting.splice(i, 1);
      // later, since the closing view still counts as open, and may be the same one
      timer.once(1, {}, () => {
        if (ModuleType[key]) ViewManager.showView(key, null, data);
        else ViewManager.showView(ModuleRegManager.getModuleType(key) ?? null, key as PanelType, data);
      });
      return;
    }
  }
}
