/*
 * Sets up what the advice screens share: a cache for the chosen hero and its scores, a proxy that
 * fetches these, and a shortcut that opens the module. The interface merges below type
 * Cache.strengthen, GameProxy.strengthen and the data each window is opened with, while contribute
 * supplies the objects at run time. The keys in both places have to match.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import type { ArrangeReferralRow } from '#core/tables/t_arrange_referral';
import type { CommonQuestionRow } from '#core/tables/t_common_question';
import type { SHeroScore } from '#protocol/cards';
import { RPC_HeroMark_Proxy } from '#protocol/heromark';
import type { TPlayerRole } from '#protocol/playerrows';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { offerShortcut } from '#widgets/shortcuts';

declare module '#core/cache/Cache' {
  interface Caches {
    strengthen: StrengthenCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    strengthen: StrengthenProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.GetAssertWindow]: { category: number };
    [PanelType.SquadWindow]: { row: ArrangeReferralRow };
    [PanelType.QuestionWindow]: { row: CommonQuestionRow };
  }
}

/** The hero whose scores were shown last, and these. */
class StrengthenCache extends CacheBase {
  /**
   * Set as soon as a hero is chosen. The two scores below follow with the reply, so until then
   * they can still be those of the hero chosen before.
   */
  curSelectRole?: TPlayerRole;
  curHeroMyScore?: SHeroScore;
  curHeroHighScore?: SHeroScore;
}
class StrengthenProxy {
  /** The scores of a hero, and the best ones of its kind. */
  getHeroScore<S>(
    roleId: number,
    caller: S,
    callFun: (this: S, own: SHeroScore, best: SHeroScore) => void,
    failFun?: () => void,
  ): void {
    // callFun runs with caller as its this and gets the hero's own scores first, then the best.
    // Without a failFun, null is passed on.
    RPC_HeroMark_Proxy.async_getHeroScore(caller, callFun, failFun ?? null, roleId);
  }
}
class StrengthenController extends BaseController {}

offerShortcut({
  type: 0,
  name: '我要变强',
  isOpen: () => ModuleUtil.isModuleOpen(ModuleType.Strengthen, null, false),
  press() {
    // the summons may have called it in vain before: from here it leads back to the march
    Cache.evocation.evocationToRecom = false;
    ViewManager.showView(ModuleType.Strengthen);
  },
});
// The views stay behind the dynamic import, while the cache and proxy are registered at once.
contribute({
  caches: { strengthen: StrengthenCache },
  proxies: { strengthen: StrengthenProxy },
  controllers: { Strengthen: StrengthenController },
  screens: { Strengthen: () => import('./screens') },
});
