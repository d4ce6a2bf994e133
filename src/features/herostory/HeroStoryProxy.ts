import { NetProxy } from '#protocol/NetProxy';

/** Requests about stories. The state of the pages is pushed by the server. */
export class HeroStoryProxy {
  parseHeroStory(heroId: number, page: number, done?: () => void): void {
    NetProxy.heroStory.async_isUnlockStory(this, done ?? null, null, heroId, page);
  }
  getHeroStoryReward(heroId: number, page: number): void {
    NetProxy.heroStory.async_getHeroIdReward(this, null, null, heroId, page);
  }
}
