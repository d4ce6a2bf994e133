/*
 * Joins TianJie to the program when imported: its cache, proxy, controller and screens, the way
 * into its battles, and the chapter that shops go by. The module declarations add the matching
 * types, so that Cache.tianJie, GameProxy.tianJie, the events and the data for opening the screens
 * are typed elsewhere.
 */
import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import type { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import type { CopyTianJieRow } from '#core/tables/t_copy_tian_jie';
import { GameProxy } from '#net/GameProxy';
import { CopyType } from '#rules/copies/CopyType';
import type { ItemData } from '#rules/items/ItemData';
import { shopProgress } from '#rules/shops/ShopConfig';
import { contribute } from '#ui/contribute';
import { TianJieCache } from './TianJieCache';
import { TianJieController } from './TianJieController';
import { TianJieProxy } from './TianJieProxy';

/** The chapter and section of a battle. */
export interface SectionPlace {
  chapter: number;
  section: number;
}
declare module '#core/cache/Cache' {
  interface Caches {
    tianJie: TianJieCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    tianJie: TianJieProxy;
  }
}
declare module '#core/events/Dispatcher' {
  // Each tuple lists the arguments of an event: the first passes chapter and section apart, the
  // second as one object.
  interface Events {
    [LocalEventName.TianJieOpenSectionView]: [chapter: number, section: number];
    [LocalEventName.TianJieChangedChallenge]: [place: SectionPlace];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /** The first section of a chapter: without a target all targets are shown, otherwise only its rewards. */
    [PanelType.TianJieChapterRewardWindow]: CopyTianJieRow | ItemData[];
    /** `isBack`: after a battle the screen opens as it was left. */
    [ModuleType.TianJie]: { isBack?: boolean };
  }
}

// The copy itself isn't needed, because the request names the battle by chapter and section alone.
enterBy(CopyType.TianJie, (_copy, { chapter, section }: SectionPlace) => GameProxy.tianJie.challenge(chapter, section));
// A function rather than a number, so the chapter is read at each call; it is 1 until a record has
// come.
shopProgress.chapter = () => Cache.tianJie.chapter;
contribute({
  caches: { tianJie: TianJieCache },
  proxies: { tianJie: TianJieProxy },
  controllers: { TianJie: TianJieController },
  screens: { TianJie: () => import('./screens') },
});
