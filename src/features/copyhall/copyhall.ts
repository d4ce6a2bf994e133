/*
 * Plugs the copy hall into the game: its cache and controller, its screens on demand, the way into
 * a daily battle and the count for the daily copy deed. The hall's controller owns the one for
 * daily copies and passes its start on.
 */
import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import type { PanelType } from '#core/screens/PanelType';
import type { CopyRow } from '#core/tables/t_copy';
import { NetProxy } from '#protocol/NetProxy';
import { CopyType } from '#rules/copies/CopyType';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { DailyCopyCache } from './DailyCopyCache';
import { DailyCopyController } from './DailyCopyController';

declare module '#core/cache/Cache' {
  interface Caches {
    dailyCopy: DailyCopyCache;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.DailyCopy]: { index?: number } | null;
    [PanelType.DailyCopyAlert]: [copy: CopyRow, num: number];
  }
}

/** The hall from which all copies are entered, with the daily copies. */
class CopyHallController extends BaseController {
  readonly daily = new DailyCopyController(this.moduleType);

  /**
   * The daily controller isn't among those contributed below, so without this call nothing here
   * would start it.
   */
  override start(): void {
    super.start();
    this.daily.start();
  }
}

enterBy(CopyType.Daily, ({ code }, floor: number) => NetProxy.copy.async_enterDailyCopy(null, null, null, code, floor));
// Passed as a function, so that the count is worked out when asked for and not once at loading.
missionCounts.set(Deed.DailyCopy, () => Cache.dailyCopy.getCopyEnterTimes());
contribute({
  caches: { dailyCopy: DailyCopyCache },
  controllers: { CopyHall: CopyHallController },
  screens: { CopyHall: () => import('./screens') },
});
