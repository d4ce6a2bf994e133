import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import type { TPlayerRole } from '#protocol/playerrows';
import { RewardUtil } from '../items/RewardUtil';
import type { AttrInfo } from './AttrInfo';
import { HeroConfig } from './HeroConfig';
import type { SkillInfo } from './SkillConfig';

declare module '#core/cache/Cache' {
  interface Caches {
    hero: HeroCache;
  }
}

/** Levels that one press may raise, by the level from which on it holds. */
const STEPS = [
  [80, 1],
  [30, 5],
  [0, 10],
] as const;

type Check = (role: TPlayerRole) => boolean;

/** What the player could do for their heroes right now. */
export class HeroCache extends CacheBase {
  /** What the last stage brought, for the window that celebrates it. */
  upStageAttrInfos?: AttrInfo[];
  upStageSkillInfo?: SkillInfo;
  todayRebirthNum = 0;

  getMaxCfgUpLevel(level: number): number {
    return STEPS.find(([above]) => level > above)?.[1] ?? 10;
  }
  /** Levels that can be paid for, up to the stage's end. */
  getMaxUpgradeLevel(level: number, stage: number): number {
    const gate = HeroConfig.getStageInfo(stage)?.level || Number.POSITIVE_INFINITY;
    const sum = new Map<number, number>();
    let count = 0;
    while (count < this.getMaxCfgUpLevel(level) && level + count < gate) {
      const cost = HeroConfig.getLevelConsume(level + count);
      if (!cost.size) break;
      for (const [id, amount] of cost) sum.set(id, (sum.get(id) ?? 0) + amount);
      if (![...sum].every(([id, amount]) => Cache.pack.itemPack.getOwnCount(id) >= amount)) break;
      count++;
    }
    return count;
  }
  getIsStarMaxLevel({ star, level }: TPlayerRole): boolean {
    return HeroConfig.getLevelLimit(star) <= level;
  }
  isStageMaxLevel({ stage, level }: TPlayerRole): boolean {
    return HeroConfig.getStageInfo(stage)?.level === level;
  }

  private anyMain(check: Check): number {
    return [...Cache.formation.getMainRoles().values()].some(check) ? 1 : 0;
  }
  private readonly canLevel: Check = (role) =>
    !this.isStageMaxLevel(role) &&
    !this.getIsStarMaxLevel(role) &&
    [...HeroConfig.getLevelConsume(role.level)].every(([id, count]) => Cache.pack.itemPack.getOwnCount(id) >= count);
  private readonly canStage: Check = (role) =>
    this.isStageMaxLevel(role) &&
    !this.getIsStarMaxLevel(role) &&
    RewardUtil.isEnoughConsume(HeroConfig.getStageInfo(role.stage)?.cost);

  /** Without a hero, those of the main formation are asked. */
  checkUpLevelRedTip(role?: TPlayerRole): number {
    return role ? Number(this.canLevel(role)) : this.anyMain(this.canLevel);
  }
  checkUpStageRedTip(role?: TPlayerRole): number {
    return role ? Number(this.canStage(role)) : this.anyMain(this.canStage);
  }
  checkUpgradeRedTip(role: TPlayerRole): boolean {
    return this.canLevel(role) || this.canStage(role);
  }
}
