/*
 * Receives the daily news, queues it and opens the TodayNotice window for it. The controller
 * stores each message in the cache and leaves the moment of opening to whenFree; the window then
 * takes the news out one by one with nextType. The screens are imported dynamically, so the
 * window's code is loaded on demand.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { CMD_DAILYNEW_INFO, type SDailyNewInfo, type SDailyNewInfos } from '#protocol/daily';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { whenFree } from '#widgets/whenFree';

declare module '#core/cache/Cache' {
  interface Caches {
    todayNotice: TodayNoticeCache;
  }
}
export interface News {
  type: number;
  info: SDailyNewInfo;
}

/** News that haven't been shown yet. */
class TodayNoticeCache extends CacheBase {
  private news: News[] = [];

  /**
   * Replaces the whole queue, including news not yet told. The keys of info are the types as
   * strings, so they become numbers before sorting.
   */
  setData({ info }: SDailyNewInfos): void {
    this.news = Object.entries(info)
      .map(([type, each]) => ({ type: Number(type), info: each }))
      .sort((a, b) => a.type - b.type);
  }
  getData(): readonly News[] {
    return this.news;
  }
  /**
   * Takes the news with the lowest type out of the queue; undefined when it is empty.
   */
  nextType(): News | undefined {
    return this.news.shift();
  }
}

class TodayNoticeController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addMsg(CMD_DAILYNEW_INFO, (infos) => {
      Cache.todayNotice.setData(infos);
      whenFree(this, () => this.showTodayNotice());
    });
  }
  private showTodayNotice(): void {
    if (Cache.todayNotice.getData().length && ModuleUtil.isModuleOpen(ModuleType.TodayNotice, null, false))
      ViewManager.showView(ModuleType.TodayNotice);
  }
}

contribute({
  caches: { todayNotice: TodayNoticeCache },
  controllers: { TodayNotice: TodayNoticeController },
  screens: { TodayNotice: () => import('./screens') },
});
