import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { timer } from '#engine/stage/Timer';
import { ViewManager } from '#ui/ViewManager';
import { FIELD, onceMoved, wayTo } from '#ui/way';
import type { ShowData } from './BaseGUIView';
import { ModuleRegManager } from './ModuleRegManager';
import { mannersOf } from './manners';

/** So long after the line-up has closed its battle is on its way, or the player has only looked at it. */
const DEPARTURE = 2000;

/**
 * Shows a view when another one closes, instead of on top of it. For things that belong to the moment; news and offers
 * use `whenFree`.
 */
export class ViewDelayManager {
  private static shared?: ViewDelayManager;
  /** What each view is to be shown with. */
  private readonly delayViewData = new Map<number, ShowData | null>();

  static get instance(): ViewDelayManager {
    ViewDelayManager.shared ??= new ViewDelayManager();
    return ViewDelayManager.shared;
  }
  constructor() {
    Dispatcher.on(LocalEventName.ViewClosed, this, this.onViewClosed);
  }

  get isWaiting(): boolean {
    return this.delayViewData.size > 0;
  }
  showView(module: ModuleType, panel?: PanelType | null, data: ShowData | null = null): void {
    const key = this.keyOf(module, panel);
    const { waitsFor, join } = mannersOf(key);
    // a view whose code or map is still on its way would cover it
    if (waitsFor && [...waitsFor, FIELD].some(wayTo)) onceMoved(() => this.showView(module, panel, data));
    else if (this.isDelayView(module, panel)) {
      const first = this.delayViewData.get(key);
      this.delayViewData.set(key, join && first && data ? join(first, data) : data);
    } else ViewManager.showView(module, panel, data);
  }
  isDelayView(module: ModuleType, panel?: PanelType | null): boolean {
    return !!mannersOf(this.keyOf(module, panel)).waitsFor?.some(ViewManager.isShow);
  }
  private keyOf(module: ModuleType, panel?: PanelType | null): number {
    return panel && mannersOf(panel).waitsFor ? panel : module;
  }

  /** Shows a view that has waited for the closed one: over other windows, but not over a battle or a story. */
  private onViewClosed(module: number | null, panel: number | null): void {
    // nothing that waits is forgotten: what could come first may have been refused, and offers and lessons wait for all
    if (this.isWaiting) timer.once(DEPARTURE, this, this.askAgain);
    // a battle mostly follows, whose screen would close it at once
    if (module === ModuleType.Formation) return;
    const isClosed = (key: number): boolean => key === module || key === panel;
    const isInTheWay = (key: number): boolean =>
      !isClosed(key) && ViewManager.isShow(key) && ViewManager.indexOf(key) < ViewIndex.Two;
    for (const [key, data] of this.delayViewData) {
      const { waitsFor = [] } = mannersOf(key);
      if (!waitsFor.some(isClosed) || waitsFor.some(isInTheWay)) continue;
      this.delayViewData.delete(key);
      // later, since the closing view still counts as open, and may be the same one
      timer.once(1, {}, () => ViewManager.showView(...placeOf(key), data));
      return;
    }
  }
  private askAgain(): void {
    const waiting = [...this.delayViewData];
    this.delayViewData.clear();
    for (const [key, data] of waiting) this.showView(...placeOf(key), data);
  }
}

const placeOf = (key: number): [module: ModuleType, panel: PanelType | null] =>
  ModuleType[key] ? [key, null] : [ModuleRegManager.getModuleType(key)!, key];
