/*
 * Takes in the tower's messages and leads from a finished floor to its result and back to the
 * tower. Player info and target rewards are stored in Cache.trailTower before their events go out,
 * because the events carry no data and listeners have to read the cache. A completed floor is kept
 * in completeCopy until its result opens, either at once or after the skip window has closed.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_TOWER, type SCompleteTowerCopy } from '#protocol/copyresult';
import { CMD_PLAYER_TOWER_INFO, CMD_TOWER_TARGET_REWARD } from '#protocol/tower';
import { CopyType } from '#rules/copies/CopyType';
import type { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';

/** Leads into the battles and back to the tower. */
export class TrialTowerController extends CopyControllerBase {
  readonly copyType = CopyType.TrialTower;
  /**
   * The judge reads both tower records, so the update event of each is listed here.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.TrialTowerRed]: [
      { caller: Cache.trailTower, judge: Cache.trailTower.isTrialTowerRed },
      [NetEventName.TrailTowerInfoUpdate, NetEventName.TrailTowerTargetRewardUpdate, NetEventName.PlayerLevelUpdate],
    ],
  };

  override initServer(): void {
    const { trailTower } = Cache;
    this.addQueryMsg(CMD_PLAYER_TOWER_INFO, (info) => {
      trailTower.baseInfo = info;
      Dispatcher.event(NetEventName.TrailTowerInfoUpdate);
    });
    this.addQueryMsg(CMD_TOWER_TARGET_REWARD, (info) => {
      trailTower.targetRewardInfo = info;
      Dispatcher.event(NetEventName.TrailTowerTargetRewardUpdate);
    });
    this.addCopyCompleteMsg(CMD_COMPLETE_TOWER, this.onCompleteTrialTower);
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.TrailTowerSkipClose, this, this.onCloseSkip);
  }

  /** A floor passed without a battle first shows a window that says so; the result opens when it closes. */
  private onCompleteTrialTower(record: SCompleteTowerCopy): void {
    Cache.trailTower.completeCopy = record;
    if (!record.skip) this.onCloseSkip();
  }
  private onCloseSkip(): void {
    const { completeCopy } = Cache.trailTower;
    // The close event can also come when no result is waiting; then nothing opens.
    if (!completeCopy) return;
    // Cleared before the result opens, so that another close event can't show the same floor
    // again. The local variable still holds the record for the lines below.
    Cache.trailTower.completeCopy = undefined;
    const result = new FightResultInfo().initBySCompleteCopy(completeCopy);
    ViewManager.showView(ModuleType.FightResult, null, { result });
  }
  protected override leadBack(): void {
    ViewManager.showView(ModuleType.TrialTower);
  }
}
