/*
 * Connects what the server and the map report with the windows of the Thunder module. `initServer`
 * registers the server messages, while the two listeners that open windows are added by
 * `addListenerOnShow`. A finished battle becomes a result record whose back button leads to the
 * map by way of the home screen. A finished run is reloaded first, and its result window is
 * requested after a pause.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { copyThunderEventTable } from '#core/tables/t_copy_thunder_event';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { CMD_COMPLETE_THUNDER, type SCompleteThunderCopy } from '#protocol/copyresult';
import { CMD_UPDATE_POINT_STATUS } from '#protocol/thunder';
import { CopyType } from '#rules/copies/CopyType';
import { ThunderEvent } from '#rules/copies/thunder';
import { RewardUtil } from '#rules/items/RewardUtil';
import { keepAsking } from '#ui/controllers/whenBack';
import { ViewManager } from '#ui/ViewManager';
import { ViewDelayManager } from '#ui/views/ViewDelayManager';

/**
 * Milliseconds between the end of a run and the request for its result window.
 */
const LOOK = 2000;
/**
 * Three kinds of boss share one window; a kind without an entry here opens nothing.
 */
const WINDOWS: Partial<Record<number, PanelType>> = {
  [ThunderEvent.Hire]: PanelType.ThunderHireWindow,
  [ThunderEvent.Spring]: PanelType.ThunderRestoreWindow,
  [ThunderEvent.Revival]: PanelType.ThunderReviveWindow,
  [ThunderEvent.Shop]: PanelType.ThunderShopWindow,
  [ThunderEvent.Guard]: PanelType.ThunderBossWindow,
  [ThunderEvent.Captain]: PanelType.ThunderBossWindow,
  [ThunderEvent.Master]: PanelType.ThunderBossWindow,
};

/** Leads from the map into battles and back. */
export class ThunderController extends CopyControllerBase {
  override readonly copyType = CopyType.Thunder;
  protected override redRegList: CopyControllerBase['redRegList'] = {
    [ModuleType.Thunder]: [
      { caller: Cache.thunder, judge: Cache.thunder.checkRedTip },
      [LocalEventName.ThunderInfoUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addMsg(CMD_UPDATE_POINT_STATUS, (news) => Cache.thunder.updatePointStatus(news));
    this.addCopyCompleteMsg(CMD_COMPLETE_THUNDER, this.onCompleteCopy);
    // an open map leaves the old run by itself
    keepAsking(this, () => this.isShow || GameProxy.thunder.getThunderInfo());
  }
  /** Whoever has left the map meanwhile does something else. */
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.ThunderShowEventWindow, this, ({ point, event }) => {
      // A point that comes without an event row is looked up as kind 0.
      const panel = WINDOWS[event?.kind ?? 0];
      if (panel) ViewManager.showView(ModuleType.Thunder, panel, point);
    });
    this.addAutoLocalEvent(LocalEventName.ThunderComplete, this, () => {
      // The reload is sent before the pause starts, but nothing here waits for its reply.
      GameProxy.thunder.getThunderInfo();
      timer.once(LOOK, this, () =>
        ViewDelayManager.instance.showView(ModuleType.Thunder, PanelType.ThunderResultWindow),
      );
    });
  }
  private onCompleteCopy(record: SCompleteThunderCopy): void {
    const result = new FightResultInfo().initBySCompleteCopy(record, '', false);
    // A lost fight gives an empty text and an unknown event id gives `undefined`, so the parser
    // has to accept both.
    const rewards = record.failed ? '' : copyThunderEventTable.get(record.eventId)?.rewards;
    result.rewards = RewardUtil.parseConsumeToItemDatas(rewards);
    // Whether the map is open is asked when the button is pressed, not when the result appears,
    // because it can change in between.
    result.backHandler = () => ViewManager.isShow(ModuleType.Thunder) || this.leadBack();
    ViewManager.showView(ModuleType.FightResult, null, { result });
  }
  protected override leadBack(): void {
    // The map is opened from the callback of the home screen, so home comes first and the map
    // follows it.
    ViewManager.showView(ModuleType.Home, null, { callBack: () => ViewManager.showView(ModuleType.Thunder) });
  }
}
