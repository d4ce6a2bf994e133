import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CMD_XING_HANG_ENERGY_OVERFLOW, CMD_XING_HANG_INFO } from '#protocol/voyage';
import { ENERGY } from '#rules/copies/voyages';
import { ItemUtil } from '#rules/items/ItemUtil';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** Seconds until the player can agree to lose energy. */
const WAIT = 5;
const OVERFLOW = '您当前有{0}/{1}星舰能源，再次获得会导致部分损失，是否继续？\n建议前往星际探索先消耗后再来获取';

/** Asks for the day's voyages, and warns before the tank is full. */
export class VoyageController extends BaseController {
  /** A request is under way. */
  private isAsking = false;

  override initServer(): void {
    this.addQueryMsg(CMD_XING_HANG_INFO, (info) => {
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
    const alertStr = Lang.get(OVERFLOW, ItemUtil.getItemCount(ENERGY), Cache.voyage.maxEnergy);
    ask({ alertStr, lefttime: WAIT }, () => {
      if (interfaceName === 'async_getHangupAward')
        ViewManager.showView(ModuleType.Handup, PanelType.HandupOffline, { detail: false, force: true });
      else if (interfaceName === 'async_quickFinishHangup') GameProxy.handup.quickFinishHandup(true);
    });
  }
}
