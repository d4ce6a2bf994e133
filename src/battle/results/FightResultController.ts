import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { BaseController, type ModuleData } from '#ui/controllers/BaseController';
import type { Opens } from '#ui/ViewManager';
import type { BaseWindow } from '#ui/views/BaseWindow';
import { FightResultInfo } from './FightResultInfo';

type Shown = ModuleData & Partial<Opens[ModuleType.FightResult]>;
type WindowClass = new () => BaseWindow;
/** Windows of victories by copy type, where they differ from the usual one. */
export const successClasses = new Map<number, WindowClass>();
export const usualClasses: { won?: WindowClass; lost?: WindowClass } = {};

/** Shows the result of a battle in the window for its kind. */
export class FightResultController extends BaseController {
  private readonly windows = new Map<WindowClass, BaseWindow>();

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initView(): BaseWindow | null {
    return this.windowOf(usualClasses.won);
  }
  /** Takes a result, or the record from which one is made. */
  override show(data: Shown | null = null): void {
    const given = data?.result;
    if (!given) return;
    const result = given instanceof FightResultInfo ? given : new FightResultInfo().initBySCompleteCopy(given);
    const won = successClasses.get(result.copyType) ?? usualClasses.won;
    const next = this.windowOf(result.isSuccess ? won : usualClasses.lost);
    // the previous window may not have been open
    if (next !== this.view && this.view?.isShow) this.view.hide();
    this.view = next;
    const shown: Shown = { ...data, result };
    super.show(shown);
  }
  override destroy(): void {
    this.windows.delete(this.view!.constructor as WindowClass);
    super.destroy();
  }
  private windowOf(type?: WindowClass): BaseWindow | null {
    if (type && !this.windows.has(type)) this.windows.set(type, new type());
    return type ? this.windows.get(type)! : null;
  }
}
