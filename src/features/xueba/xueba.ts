/*
 * Connects the passes to the rest of the game: messages from the server go into XueBaCache, and a
 * local event then tells dots, icons and screens to read it. Two controllers lead to one screen,
 * the elite one by passing its pass type along. The gates keep each pass shut until the server
 * reports it as open.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { CMD_PLAYER_INTEGRAL_RESET_TIME, CMD_PLAYER_XUEBA, CMD_PLAYER_XUEBA_INFOS } from '#protocol/daily';
import { ActivityType } from '#rules/activities/ActivityType';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { checkShowIcon } from '#widgets/homeIcons';
import { RedTip } from '#widgets/reddots/RedTip';
import { passKinds } from './passKinds';
import { XueBaCache } from './XueBaCache';
import { XueBaProxy } from './XueBaProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    xueba: XueBaCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    xueba: XueBaProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /** The pass whose paid tier is sold; the "king's proof" counts as one, too. */
    [PanelType.XueBaAdvanceWindow]: number;
    /** The pass to open; the "king's proof" counts as one, too. */
    [ModuleType.XueBa]: { passType?: number };
  }
}

/**
 * Each can change a pass's dot: info by points and claims, missions by completion, settings by the
 * mark for having seen the pass.
 */
const EVENTS = [LocalEventName.XueBaInfoUpdate, LocalEventName.MissionStatusUpdate, LocalEventName.SettingUpdate];

class XueBaController extends BaseController {
  protected override readonly takesEmpty = false;
  /**
   * Read while the controller is being constructed, so Cache.xueba has to exist by then. The
   * judges are passed unbound, and the caller beside each supplies their `this`.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.XueBaRed]: [{ caller: Cache.xueba, judge: Cache.xueba.isXuBaRed }, EVENTS],
    [RedTip.XueShenRed]: [{ caller: Cache.xueba, judge: Cache.xueba.isXuShenRed }, EVENTS],
  };

  override initServer(): void {
    // Must run after the cache is written, as listeners read the cache and get no data with the
    // event.
    const changed = (): void => Dispatcher.event(LocalEventName.XueBaInfoUpdate);
    // Replaces the state of all passes, while the next message exchanges a single one.
    this.addQueryMsg(CMD_PLAYER_XUEBA_INFOS, (infos) => {
      Cache.xueba.xuebaInfo = infos;
      changed();
    });
    this.addQueryMsg(CMD_PLAYER_XUEBA, (info) => {
      Cache.xueba.setXueBaInfo(info);
      changed();
    });
    // Stores nothing itself and just makes the listeners read the cache again.
    this.addQueryMsg(CMD_PLAYER_INTEGRAL_RESET_TIME, changed);
  }
  override addListenerOnInit(): void {
    // Goes through passKinds, so a pass added there gets its icon check without a change here.
    for (const { icon, module } of Object.values(passKinds))
      checkShowIcon(module, icon, [LocalEventName.XueBaInfoUpdate]);
  }
}
/** The elite pass is the same screen, opened at the other pass. */
class XueShenController extends BaseController {
  override readonly leadsOn = true;
  override show(): void {
    // The passType ends up in XueBaModule.onShow, which makes it the current pass before anything
    // is drawn.
    ViewManager.showView(ModuleType.XueBa, null, { passType: ActivityType.ElitePass });
  }
}

/**
 * The inner function reads the cache at each check instead of once at registration. It yields true
 * or a text saying that the event isn't open; that text is truthy as well, so the result has to be
 * compared with true.
 */
const isRunning = (pass: ActivityType) => () => Cache.xueba.isOpen(pass) || Lang.get('活动未开启');
contribute({
  gates: { XueBa: isRunning(ActivityType.PioneerPass), XueShen: isRunning(ActivityType.ElitePass) },
  caches: { xueba: XueBaCache },
  proxies: { xueba: XueBaProxy },
  controllers: { XueBa: XueBaController, XueShen: XueShenController },
  screens: { XueBa: () => import('./screens') },
});
