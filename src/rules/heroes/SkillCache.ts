import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import type { TPlayerSkill } from '#protocol/playerrows';
import type { SPlayerSkillInfo, SUpdateSkill } from '#protocol/role';
import { HeroConfig } from './HeroConfig';
import { SkillConfig, type SkillInfo } from './SkillConfig';

declare module '#core/cache/Cache' {
  interface Caches {
    skill: SkillCache;
  }
}

enum Change {
  Add,
  Delete,
  /** Takes the place of a lower level. */
  Replace,
}
const seriesOf = (id: number): number | undefined => SkillConfig.getSkillById(id)?.series;

/** Which skills each owned hero has learned. */
export class SkillCache extends CacheBase {
  private readonly skillMap = new Map<number, Map<number, TPlayerSkill>>();
  private stages?: Map<number, number>;

  getRoleSkillMap(roleId: number): Map<number, TPlayerSkill> {
    const known = this.skillMap.get(roleId) ?? new Map<number, TPlayerSkill>();
    this.skillMap.set(roleId, known);
    return known;
  }
  /** The skills of all heroes. One that was lost while the line was down isn't among them. */
  set skillInfo({ skills }: SPlayerSkillInfo) {
    this.skillMap.clear();
    for (const skill of skills as TPlayerSkill[]) this.getRoleSkillMap(skill.roleId).set(skill.skillId, skill);
  }
  set updateSkill({ skills, oper }: SUpdateSkill) {
    for (const skill of skills as TPlayerSkill[]) {
      const known = this.getRoleSkillMap(skill.roleId);
      if (oper === Change.Delete) known.delete(skill.skillId);
      if (oper === Change.Replace)
        for (const id of [...known.keys()]) if (seriesOf(id) === skill.skillSeries) known.delete(id);
      if (oper === Change.Add || oper === Change.Replace) known.set(skill.skillId, skill);
    }
  }

  /** A later hero may get the number of one who has gone. */
  forget(roleIds: readonly number[]): void {
    for (const roleId of roleIds) this.skillMap.delete(roleId);
  }

  getRoleSkills(roleId: number, kind = 0): TPlayerSkill[] {
    const known = [...this.getRoleSkillMap(roleId).values()];
    return known.filter(({ skillId }) => SkillConfig.getSkillById(skillId)?.talent === kind);
  }
  isLearnedSkillSeries(roleId: number, series: number): boolean {
    return [...this.getRoleSkillMap(roleId).keys()].some((id) => seriesOf(id) === series);
  }
  /** The level of a series that a hero has learned; 0 for none. */
  getLearnedSeriesSkillId(roleId: number, skillId: number): number {
    const series = seriesOf(skillId);
    const ids = [...this.getRoleSkillMap(roleId).keys()];
    return series === undefined ? 0 : (ids.find((id) => seriesOf(id) === series) ?? 0);
  }
  isLearnedSkill(roleId: number, skillId: number): boolean {
    return this.getLearnedSeriesSkillId(roleId, skillId) !== 0;
  }
  isHasLearnedSkill(skillId: number): boolean {
    return [...this.skillMap.keys()].some((roleId) => this.isLearnedSkill(roleId, skillId));
  }
  /** A hero's skills at the levels that it has reached. */
  getRoleShowSkills(roleId: number): SkillInfo[] {
    const hero = HeroConfig.getById(Cache.player.getRole(roleId)?.heroId ?? 0);
    const infos = SkillConfig.getSkillInfos(hero?.skills);
    for (const info of infos) {
      const learned = this.getLearnedSeriesSkillId(roleId, info.skillId);
      info.isOpen = learned !== 0;
      if (learned) info.tSkill = SkillConfig.getSkillById(learned);
    }
    return infos;
  }

  /** Whether no further star of the hero raises the skill. */
  isMaxLevel(skillId: number, heroId: number): boolean {
    const now = SkillConfig.getSkillById(skillId);
    const raises = (id: number): boolean => {
      const row = SkillConfig.getSkillById(id);
      return !!now && row?.series === now.series && row.level > now.level;
    };
    return ![...HeroConfig.getSkillUpStars(heroId).values()].flat().some(raises);
  }
  /** The stage that opens each skill slot. */
  get openConditions(): ReadonlyMap<number, number> {
    this.stages ??= new Map(
      HeroConfig.getAllStage()
        .reverse()
        .flatMap(({ stage, skillSlotsList }) =>
          skillSlotsList.filter(({ isOpen }) => isOpen).map(({ slot }) => [slot, stage] as const),
        ),
    );
    return this.stages;
  }
}
