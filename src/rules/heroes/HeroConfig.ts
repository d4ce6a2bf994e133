import { LogUtil } from '#core/device/LogUtil';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { heroLevelTable } from '#core/tables/t_hero_level';
import { heroLevelLimitTable } from '#core/tables/t_hero_level_limit';
import { type HeroStageRow, heroStageTable } from '#core/tables/t_hero_stage';
import { type HeroStarRow, heroStarTable } from '#core/tables/t_hero_star';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { canReach } from './canReach';
import { SkillConfig } from './SkillConfig';
import { type HeroSelectInfo, starNeeds } from './starNeeds';

/** From these stars on heroes have another ground. */
const LOOKS = [6, 11];

/** What the tables say about heroes, their stars, levels and stages. */
export class HeroConfig {
  static getById(id: number): HeroRow | undefined {
    return heroTable.get(id);
  }
  /** Heroes of a race, or all, and each again as it is at the stars that change its looks. */
  static getHerosByPhyle(phyle = 0): HeroRow[] {
    const at = (row: HeroRow, star: number): HeroRow => Object.create(row, { 4: { value: star } });
    return heroTable
      .all()
      .filter((row) => !phyle || row.phyle === phyle)
      .flatMap((row) => {
        const most = HeroConfig.getMaxStar(row.id);
        return [row, ...LOOKS.filter((star) => star <= most).map((star) => at(row, star))];
      });
  }
  /** Heroes with an animated 2D figure. */
  static getBonesHeros(): HeroRow[] {
    return heroTable.all().filter(({ skeleton }) => skeleton);
  }
  /** Heroes of a race for the collection book, the rarest first. */
  static getIlluHeros(phyle: number, rarity = 0): HeroRow[] {
    return heroTable
      .all()
      .filter((row) => row.phyle === phyle && (!rarity || row.rarity === rarity))
      .sort((a, b) => b.rarity - a.rarity || b.id - a.id);
  }

  static getStarInfo(heroId: number, star: number): HeroStarRow | undefined {
    return canReach(heroId, star) ? heroStarTable.get(heroId * 100 + star) : undefined;
  }
  static getHeroStarCfgByHeroStar(star: number): readonly HeroStarRow[] {
    return heroStarTable.where({ star }).filter(({ heroId }) => canReach(heroId, star));
  }
  /** What the hero is at each star that players can give him. */
  private static starsOf(heroId: number): HeroStarRow[] {
    return heroStarTable.where({ heroId }).filter(({ star }) => canReach(heroId, star));
  }
  static getMaxStar(heroId: number): number {
    const stars = HeroConfig.starsOf(heroId).map((row) => row.star);
    return Math.max(heroTable.get(heroId)?.star ?? 0, ...stars);
  }
  /** Heroes that the raise from a star consumes, beside its items. */
  static getStarConsumeHeros(heroId: number, star: number): readonly HeroSelectInfo[] {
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
  static getMaxStage(heroId: number, star = 0): number {
    const limit = HeroConfig.getLevelLimit(star || HeroConfig.getMaxStar(heroId));
    const stages = HeroConfig.getAllStage();
    return (stages.find((row) => row.level >= limit) ?? stages.at(-1))?.stage ?? 0;
  }
  /** The skills that each star opens or raises, the lowest star first. */
  static getSkillUpStars(heroId: number): ReadonlyMap<number, readonly number[]> {
    const slots = SkillConfig.getSkillInfos(HeroConfig.getById(heroId)?.skills);
    const granted = new Map<number, number>();
    const grant = ({ slot, level }: { slot: number; level: number }): number[] => {
      if (level <= (granted.get(slot) ?? 0)) return [];
      const skill = SkillConfig.getSkillByLevel(slots[slot - 1]?.tSkill?.series ?? 0, level);
      if (skill) granted.set(slot, level);
      else LogUtil.error(`英雄${heroId}第${slot}个技能不存在，请检查t_hero_star的skills字段配置`);
      return skill ? [skill.id] : [];
    };
    const rows = HeroConfig.starsOf(heroId).filter(({ skills }) => skills);
    return new Map(
      rows.toSorted((a, b) => a.star - b.star).map(({ star, skillsList }) => [star, skillsList.flatMap(grant)]),
    );
  }
  /** The highest level, limited by star and stage. */
  static getMaxLevel(star: number, stage: number): number {
    return Math.min(HeroConfig.getLevelLimit(star), HeroConfig.getStageInfo(stage)?.level || Number.POSITIVE_INFINITY);
  }
}
