/*
 * Makes the Thunder module known to the rest of the program as soon as it is imported. The
 * `declare module` blocks add types, and the calls below them register the cache, proxy,
 * controller, screens and battle rules under the names those types promise. A battle is entered
 * through `enterBy`, and the formation reads hired heroes and wounds from the cache.
 */
import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import type { LocalEventName } from '#core/events/LocalEventName';
import { PanelType } from '#core/screens/PanelType';
import type { CopyThunderEventRow } from '#core/tables/t_copy_thunder_event';
import { GameProxy } from '#net/GameProxy';
import type { SThunderPoint } from '#protocol/thunder';
import { CopyType } from '#rules/copies/CopyType';
import type { ThunderPlace } from '#rules/copies/thunder';
import { formationManners } from '#rules/formation/manners';
import { contribute } from '#ui/contribute';
import { fighterOf, ThunderCache } from './ThunderCache';
import { ThunderController } from './ThunderController';
import { ThunderProxy } from './ThunderProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    thunder: ThunderCache;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    /** A hero was hired: the other places of the row are closed. */
    [LocalEventName.ThunderOnlyShowRowPoint]: [chosen: ThunderPlace];
    /**
     * The row is optional, so listeners have to cope with a point that has none.
     */
    [LocalEventName.ThunderShowEventWindow]: [{ point: SThunderPoint; event?: CopyThunderEventRow }];
    [LocalEventName.ThunderZhaItem]: [chosen: ThunderPlace];
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    thunder: ThunderProxy;
  }
}
declare module '#ui/ViewManager' {
  // What each window is opened with: the controller passes the point of the event as the last
  // argument of `showView`.
  interface Opens {
    [PanelType.ThunderHireWindow]: SThunderPoint;
    [PanelType.ThunderRestoreWindow]: SThunderPoint;
    [PanelType.ThunderReviveWindow]: SThunderPoint;
    [PanelType.ThunderShopWindow]: SThunderPoint;
    [PanelType.ThunderBossWindow]: SThunderPoint;
    [PanelType.ThunderSkillSelectWindow]: SThunderPoint;
  }
}

enterBy(CopyType.Thunder, (_copy, place: SThunderPoint) => GameProxy.thunder.fightRival(place));
// wounds last for the whole run, and hired heroes can join the line-up
formationManners.set(CopyType.Thunder, {
  // The cache is read at each call and not kept, so a cache that has been replaced, as in the
  // tests, takes effect at once.
  lent: () => Cache.thunder.employHeros,
  life(hero) {
    // The number alone is not enough, since an own hero and a hired one can share it; `fighterOf`
    // supplies the kind that separates them.
    const life = Cache.thunder.getHeroLife(hero.roleId, fighterOf(hero));
    // A hero without a stored life gives no value at all, which differs from one who has 0 blood
    // left.
    return life && { value: life.blood, max: life.maxLife };
  },
});
contribute({
  caches: { thunder: ThunderCache },
  proxies: { thunder: ThunderProxy },
  controllers: { Thunder: ThunderController },
  screens: { Thunder: () => import('./screens') },
  // the last floor's reward is read first
  manners: { ThunderResultWindow: { waitsFor: [PanelType.PackGetItemsWindow] } },
});
