/*
 * Adds the summon feature to the game. Its cache, proxy and controller are handed over as soon as
 * this module is loaded, while the screens are given as a function whose import runs when it is
 * called.
 */
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import { EvocationCache } from '#rules/summon/EvocationCache';
import { contribute } from '#ui/contribute';
import { EvocationController } from './EvocationController';
import { EvocationProxy } from './EvocationProxy';
import type { Arrival } from './lotteryC2S';
import type { Question } from './views/EvocationUseTipView';
import type { Chest } from './views/poolCells';

/**
 * Merges into the interface of the view manager, which ties each panel to the type of its
 * argument; a new panel with an argument needs its line here.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    /** The place of a pool. */
    [ModuleType.EvocationMainView]: number;
    [PanelType.EvocationNewHeroShowView]: Arrival;
    [PanelType.EvocationRewardEndShowView]: Arrival;
    [PanelType.EvocationRewardShowView]: SummonPoolRow;
    [PanelType.EvocationDescWindow]: { desc: string };
    [PanelType.EvocationRewardBoxView]: Chest;
    [PanelType.EvocationUseTipView]: Question;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    evocation: EvocationProxy;
  }
}

contribute({
  caches: { evocation: EvocationCache },
  proxies: { evocation: EvocationProxy },
  controllers: { EvocationMainView: EvocationController },
  screens: { Evocation: () => import('./screens') },
});
