/*
 * Ties the bond feature into the program by registering its cache, proxy, controller and screens,
 * and by extending shared interfaces with the types of its entries and window data. Server
 * messages about bonds go through the controller into the cache, handed over with the local event
 * that the red tip entry also names. The screens sit behind a dynamic import, so their code loads
 * when that function is called.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { CMD_UPDATE_HERORELATION_INFO } from '#protocol/misc';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { type BondNews, HeroRelationCache } from './HeroRelationCache';
import { HeroRelationProxy } from './HeroRelationProxy';
import type { StoryData } from './views/StoryPlayer';

declare module '#core/cache/Cache' {
  interface Caches {
    heroRelation: HeroRelationCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    heroRelation: HeroRelationProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.HeroRelationWindow]: number;
    [PanelType.HeroRelationStoryWindow]: StoryData;
    /**
     * One BondNews for a bond just activated, or the ids of several bonds to announce in turn.
     */
    [PanelType.HeroRelationUnLockWindow]: BondNews | number[];
  }
}

class HeroRelationController extends BaseController {
  /**
   * checkRedTip is passed as a bare function, so its owner goes beside it as the caller.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.PlayerHeroRelation]: [
      { caller: Cache.heroRelation, judge: Cache.heroRelation.checkRedTip },
      [LocalEventName.HeroRelationUpdated],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_UPDATE_HERORELATION_INFO, (info) =>
      Cache.heroRelation.hear('relationInfo', info, LocalEventName.HeroRelationUpdated),
    );
  }
}

contribute({
  caches: { heroRelation: HeroRelationCache },
  proxies: { heroRelation: HeroRelationProxy },
  controllers: { HeroRelation: HeroRelationController },
  screens: { HeroRelation: () => import('./screens') },
  tabs: { PlayerHeroRelation: 'HeroRelation' },
  // the reward of a new bond is seen before its story
  manners: { HeroRelationStoryWindow: { waitsFor: [PanelType.PackGetItemsWindow] } },
});
