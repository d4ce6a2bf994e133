import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { heroStoryTable } from '#core/tables/t_hero_story';
import type { SHeroStoryReward } from '#protocol/heromark';

/** Which pages of the heroes' stories are open, and which rewards were claimed. */
export class HeroStoryCache extends CacheBase {
  heroStoryInfo?: SHeroStoryReward;

  private stateOf(heroId: number, page: number): boolean | undefined {
    return this.heroStoryInfo?.heroId_HasGetAward[heroId]?.[page];
  }
  isUnlock(heroId: number, page: number): boolean {
    return this.stateOf(heroId, page) !== undefined;
  }
  /** Whether a page can be opened, or its reward claimed. */
  isRed(heroId: number, page: number): boolean {
    const [row] = heroStoryTable.where({ heroId, storyNum: page });
    const star = Cache.player.activeHeros[heroId] ?? 0;
    return !!this.heroStoryInfo && !!row && this.stateOf(heroId, page) !== true && star > 0 && star >= row.needStar;
  }
  isRedHeroStory(heroId: number): boolean {
    return heroStoryTable.where({ heroId }).some(({ storyNum }) => this.isRed(heroId, storyNum));
  }
  /** The same as a number; without a page, whether any hero's story has one. */
  isCanGetReward(heroId = 0, page = 0): number {
    if (heroId && page) return Number(this.isRed(heroId, page));
    return Number(Object.keys(Cache.player.activeHeros).some((heroId) => this.isRedHeroStory(Number(heroId))));
  }
}
