/*
 * Joins the run to the rest of the game: it registers the cache, proxy and controller, and leaves
 * the views to a dynamic import. The module declarations add the types of these parts, of the hero
 * event and of the data each window opens with, so wrong arguments fail when compiling. A battle
 * of this copy starts through the entry set here, which passes its hero and guard on to the proxy.
 */
import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import type { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SShenJieExploreRankNodeMsg } from '#protocol/shenjie';
import { CopyType } from '#rules/copies/CopyType';
import type { ShenJieItem } from '#rules/copies/shenjie';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { ShenJieExploreCache } from './ShenJieExploreCache';
import { ShenJieExploreController } from './ShenJieExploreController';
import { ShenJieExploreProxy } from './ShenJieExploreProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    shenjieExplore: ShenJieExploreCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    shenJieExplore: ShenJieExploreProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.ShenJieExploreSelectedHeroItem]: [roleId: number];
  }
}
/** A merchant on a cell, or a called one with their goods. */
export type Merchant = { pos: number } | { id: number };
/** The hero and the guard of a fight. */
export interface Duel {
  /**
   * The cell the guard stands on.
   */
  pos: number;
  roleId: number;
}
/**
 * Windows that open without data, such as the shop, have no entry here.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.ShenJieExploreRankWindow]: SShenJieExploreRankNodeMsg[];
    [PanelType.ShenJieExplorePotionWindow]: ShenJieItem.Life | ShenJieItem.Soul;
    [PanelType.ShenJieExploreCallWindow]: Merchant;
    [PanelType.ShenJieExploreChallengeWindow]: Duel;
    // The number of the cell.
    [PanelType.ShenJieExploreBrainsWindow]: number;
    [PanelType.ShenJieExploreAnswerWindow]: number;
    [PanelType.ShenJieExploreNpcWindow]: number;
    [PanelType.ShenJieExploreFingerWindow]: number;
    [PanelType.ShenJieExploreBoxWindow]: number;
    /** `isBack`: after a battle the screen opens as it was left. */
    [ModuleType.ShenJieExplore]: { isBack?: boolean };
  }
}

// The request takes the hero first: a duel with `pos` 9 and `roleId` 5 becomes `challengeBoss(5,
// 9)`.
enterBy(CopyType.ShenJie, (_copy, { roleId, pos }: Duel) => GameProxy.shenJieExplore.challengeBoss(roleId, pos));
// Counts 0 as long as no state of the run is cached.
missionCounts.set(Deed.ExploredLayer, () => Cache.shenjieExplore.shenjieInfo?.highestLayer ?? 0);
contribute({
  caches: { shenjieExplore: ShenJieExploreCache },
  proxies: { shenJieExplore: ShenJieExploreProxy },
  controllers: { ShenJieExplore: ShenJieExploreController },
  screens: { ShenJieExplore: () => import('./screens') },
});
