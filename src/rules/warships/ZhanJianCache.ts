import { CacheBase } from '#core/cache/CacheBase';
import type { SZhanJianInfo } from '#protocol/warship';

declare module '#core/cache/Cache' {
  interface Caches {
    zhanjian: ZhanJianCache;
  }
}

/** How far the player's warships have come. */
export class ZhanJianCache extends CacheBase {
  zhanjianInfo?: SZhanJianInfo;

  getSkillLevel(type: number): number {
    return this.zhanjianInfo?.skillMap[type] ?? 0;
  }
  getJingLianLevel(type: number): number | undefined {
    return this.zhanjianInfo?.jingLianLevelMap[type];
  }
}
