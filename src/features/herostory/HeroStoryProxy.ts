import { NetProxy } from '#protocol/NetProxy';

/** The state of the pages comes by push. */
export class HeroStoryProxy {
  parseHeroStory(heroId: number, page: number, done?: () => void): void {
    NetProxy.heroStory.async_isUnlockStory(this, done ?? null, null, heroId, page);
  }
  getHeroStoryReward(heroId: number, page: number): void {
    NetProxy.heroStory.async_getHeroIdReward(this, null, null, heroId, page);
  }
}
