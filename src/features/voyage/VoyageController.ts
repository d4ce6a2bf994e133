/*
 * Keeps the cached voyage info up to date and reacts when energy would be lost. Info from the
 * server is stored first, then new voyages are requested if there are none, and then the screens
 * are told. Opening the module tries the same request again, and a flag keeps the two paths from
 * asking twice at once.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CMD_XING_HANG_ENERGY_OVERFLOW, CMD_XING_HANG_INFO } from '#protocol/voyage';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { askAboutEnergy } from '#widgets/askAboutEnergy';

/** Asks for the day's voyages, and warns before the tank is full. */
export class VoyageController extends BaseController {
  /** A request is under way. */
  private isAsking = false;

  override initServer(): void {
    this.addQueryMsg(CMD_XING_HANG_INFO, (info) => {
      // Stored before the rest, since askForTasks and the cache's methods read it from there.
      Cache.voyage.xingHangInfo = info;
      this.askForTasks();
      Dispatcher.event(NetEventName.VoyageInfoUpdate);
      Dispatcher.event(LocalEventName.PlayerHerosUpdated);
    });
    this.addQueryMsg(CMD_XING_HANG_ENERGY_OVERFLOW, ({ interfaceName }) => this.askAboutLoss(interfaceName));
  }
  override afterModuleShow(): void {
    this.askForTasks();
  }
  /** A new day begins without voyages, so new ones are asked for. */
  private askForTasks(): void {
    const { xingHangInfo } = Cache.voyage;
    // Asks only when nothing was refreshed today and nothing is on offer; with one refresh done
    // and an empty offer it stays quiet.
    if (this.isAsking || !xingHangInfo || xingHangInfo.todayRefresh || xingHangInfo.refreshMission.length) return;
    if (!ModuleUtil.isModuleOpen(ModuleType.Voyage, null, false)) return;
    this.isAsking = true;
    whenAnswered(
      () => GameProxy.voyage.refresh(),
      () => {
        this.isAsking = false;
      },
    );
  }

  private askAboutLoss(interfaceName: string): void {
    ViewManager.hideView(ModuleType.Handup, PanelType.HandupOffline);
    // After the question, the interrupted call decides what follows: the offline window comes
    // back, or the quick finish is sent. Other names lead to nothing more.
    askAboutEnergy(() => {
      if (interfaceName === 'async_getHangupAward')
        ViewManager.showView(ModuleType.Handup, PanelType.HandupOffline, { detail: false, force: true });
      else if (interfaceName === 'async_quickFinishHangup') GameProxy.handup.quickFinishHandup(true);
    });
  }
}
