import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { heroLevelTable } from '#core/tables/t_hero_level';
import { heroLevelLimitTable } from '#core/tables/t_hero_level_limit';
import { type HeroStageRow, heroStageTable } from '#core/tables/t_hero_stage';
import { type HeroStarRow, heroStarTable } from '#core/tables/t_hero_star';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { SkillConfig, SkillInfo } from './SkillConfig';
import { type HeroMaterial, starNeeds } from './starNeeds';

/** What the tables say about heroes, their stars, levels and stages. */
export class HeroConfig {
  static getById(id: number): HeroRow | undefined {
    return heroTable.get(id);
  }
  static getAllHero(): readonly HeroRow[] {
    return heroTable.all();
  }
  /** Heroes of a race for the collection book, the rarest first. */
  static getIlluHeros(phyle: number, rarity = 0): HeroRow[] {
    return heroTable
      .all()
      .filter((row) => row.phyle === phyle && (!rarity || row.rarity === rarity))
      .sort((a, b) => b.rarity - a.rarity || b.id - a.id);
  }

  static getStarInfo(heroId: number, star: number): HeroStarRow | undefined {
    return heroStarTable.get(heroId * 100 + star);
  }
  static getStarsOf(star: number): readonly HeroStarRow[] {
    return heroStarTable.where({ star });
  }
  static getMaxStar(heroId: number): number {
    const stars = heroStarTable.where({ heroId }).map((row) => row.star);
    return Math.max(heroTable.get(heroId)?.star ?? 0, ...stars);
  }
  /** Heroes that the raise from a star consumes, beside its items. */
  static getStarConsumeHeros(heroId: number, star: number): readonly HeroMaterial[] {
    return starNeeds(heroId, star);
  }

  static getLevelLimit(star: number): number {
    return heroLevelLimitTable.get(star)?.level ?? 0;
  }
  static getLevelConsume(level: number): Map<number, number> {
    return RewardUtil.parseConsume(heroLevelTable.get(level || 1)?.cost);
  }
  static getStageInfo(stage: number): HeroStageRow | undefined {
    return heroStageTable.get(stage);
  }
  static getAllStage(): HeroStageRow[] {
    return [...heroStageTable.all()].sort((a, b) => a.stage - b.stage);
  }
  static getStageConsume(stage: number): ItemData[] {
    return RewardUtil.parseConsumeToItemDatas(heroStageTable.get(stage)?.cost);
  }
  /** The stage that reaches the level limit of a star. */
  static getStageLimit(star: number): number {
    const limit = HeroConfig.getLevelLimit(star);
    return HeroConfig.getAllStage().find((row) => row.level === limit)?.stage ?? 1;
  }
  static getMaxStage(heroId: number, star = HeroConfig.getMaxStar(heroId)): number {
    const limit = HeroConfig.getLevelLimit(star);
    const stages = HeroConfig.getAllStage();
    return (stages.find((row) => row.level >= limit) ?? stages.at(-1))?.stage ?? 0;
  }
  /** Skills whose level a star raises. */
  static getRaisedSkills(heroId: number, star: number): SkillInfo[] {
    const levelsAt = (at: number): Map<number, number> =>
      new Map(HeroConfig.getStarInfo(heroId, at)?.skillsList.map(({ slot, level }) => [slot, level]));
    const before = levelsAt(star - 1);
    const slots = SkillConfig.getSkillInfos(HeroConfig.getById(heroId)?.skills);
    return [...levelsAt(star)]
      .filter(([slot, level]) => level > (before.get(slot) ?? level))
      .map(([slot, level]) => SkillConfig.getSkillByLevel(slots[slot - 1]?.skillCfg?.series ?? 0, level))
      .filter((row) => !!row)
      .map((row) => new SkillInfo(row));
  }
  /** The highest level, limited by star and stage. */
  static getMaxLevel(star: number, stage: number): number {
    return Math.min(HeroConfig.getLevelLimit(star), HeroConfig.getStageInfo(stage)?.level || Number.POSITIVE_INFINITY);
  }
}
