/*
 * Links the daily copies' server messages to the screen. It lists the events on which their red
 * dot is judged again, and turns a completion message into a result window. That result carries a
 * back handler, which opens the hall and the daily page unless a daily battle is still on or the
 * page is already shown.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_DAILYCOPY, type SCompleteDailyCopyCopy } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import type { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';

/** Leads from a daily copy's battle back to its page. */
export class DailyCopyController extends CopyControllerBase {
  readonly copyType = CopyType.Daily;
  /**
   * The judge is handed over as a bare method, so its caller must go with it, as dailyRed relies
   * on this. Both are read while the controller is being built, so the cache has to exist by then.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.DailyCopyRed]: [
      { caller: Cache.dailyCopy, judge: Cache.dailyCopy.dailyRed },
      [
        LocalEventName.UpdateDailyCopyRed,
        LocalEventName.DateUpdate,
        NetEventName.PlayerLevelUpdate,
        NetEventName.PlayerDataUpdate,
        NetEventName.PlayerVipUpdate,
        NetEventName.PlayerCombatUpdate,
        NetEventName.CopyDataInit,
        NetEventName.CopyDataUpdate,
      ],
    ],
  };

  override initServer(): void {
    this.addCopyCompleteMsg(CMD_COMPLETE_DAILYCOPY, this.onCompleteDaily);
  }
  private onCompleteDaily(record: SCompleteDailyCopyCopy): void {
    const result = new FightResultInfo().initBySCompleteCopy(record, 'rewards');
    result.backHandler = () => this.leadBack();
    ViewManager.showView(ModuleType.FightResult, null, { result });
    // A floor that has been passed no longer counts as one within reach, so the dot is judged
    // anew.
    Dispatcher.event(LocalEventName.UpdateDailyCopyRed);
  }
  protected override leadBack(): void {
    if (Cache.copy.isInCopyByType(CopyType.Daily) || ViewManager.isShow(PanelType.DailyCopy)) return;
    // Goes to the hall as its callBack in place of being called here beside it.
    const callBack = (): void => ViewManager.showView(ModuleType.CopyHall, PanelType.DailyCopy);
    ViewManager.showView(ModuleType.CopyHall, null, { callBack });
  }
}
