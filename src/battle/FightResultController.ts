/*
 * Chooses between two windows by the result that comes with the data, and sets the choice as
 * `view` before the base class goes on with the same data.
 */
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { BaseController, type ModuleData } from '#ui/controllers/BaseController';
import type { FightResultInfo } from './FightResultInfo';
import { FightResultFailureWindow, FightResultSuccessWindow } from './views/resultWindows';

/** Shows how a battle ended. */
export class FightResultController extends BaseController {
  private readonly won = new FightResultSuccessWindow();
  private readonly lost = new FightResultFailureWindow();

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initView(): FightResultSuccessWindow {
    return this.won;
  }
  override show(data: ModuleData | null = null): void {
    const { result } = data as unknown as { result: FightResultInfo };
    const next = result.isSuccess ? this.won : this.lost;
    // Has to come before `view` is replaced, for afterwards nothing here would hide the window of
    // the other outcome.
    if (next !== this.view) this.view?.hide();
    this.view = next;
    super.show(data);
  }
}
