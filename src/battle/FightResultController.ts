import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { BaseController, type ModuleData } from '#ui/controllers/BaseController';
import type { FightResultInfo } from './FightResultInfo';
import { FightResultFailureWindow, FightResultSuccessWindow } from './views/resultWindows';

/** Shows how a battle ended. */
export class FightResultController extends BaseController {
  private readonly won = new FightResultSuccessWindow();
  private readonly lost = new FightResultFailureWindow();
  private current: FightResultSuccessWindow | FightResultFailureWindow = this.won;

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initView(): FightResultSuccessWindow | FightResultFailureWindow {
    return this.current;
  }
  override show(data: ModuleData | null = null): void {
    const { result } = data as unknown as { result: FightResultInfo };
    const next = result.isSuccess ? this.won : this.lost;
    if (next !== this.current) this.current.hide();
    this.current = next;
    next.show(data);
  }
  override hide(): void {
    this.current.hide();
  }
}
