import { readGroups } from '#core/config/lists';
import { buffTable } from '#core/tables/t_buff';
import { type SkillRow, skillTable } from '#core/tables/t_skill';

const TALENT = 1;

/** A skill with its row, and its place among a hero's skills. */
export class SkillInfo {
  tSkill?: SkillRow;
  index = 1;

  constructor(
    given: number | SkillRow,
    public isOpen = true,
  ) {
    this.tSkill = typeof given === 'number' ? skillTable.get(given) : given;
  }
  get skillId(): number {
    return this.tSkill?.id ?? 0;
  }
  get isTalent(): boolean {
    return this.tSkill?.talent === TALENT;
  }
}

/** What the tables say about skills. */
export class SkillConfig {
  static getSkillById(id: number): SkillRow | undefined {
    return skillTable.get(id);
  }
  static getSkillByLevel(series: number, level: number): SkillRow | undefined {
    return skillTable.where({ series, level })[0];
  }
  static getNextSkill(id: number): SkillRow | undefined {
    const row = skillTable.get(id);
    return row && SkillConfig.getSkillByLevel(row.series, row.level + 1);
  }
  static getSkillInfos(text?: string): SkillInfo[] {
    return readGroups(text).map(([id = 0], i) => Object.assign(new SkillInfo(id), { index: i + 1 }));
  }
  static getSkillInfosByIds(ids: readonly number[] = []): SkillInfo[] {
    return ids.map((id) => new SkillInfo(id));
  }
  static buffText(id: number): string {
    return buffTable.get(id)?.desc ?? '';
  }
}

/** So many robots fight along at any rank of the factory. */
const FIRST_ROBOTS = 2;
const ROBOTS = 4;
/** The skills of up to four robots; the frames of the others are empty, or locked as long as the rank is too low. */
export const getMachineSkillInfos = (skills: readonly SkillInfo[], rank: number): SkillInfo[] =>
  Array.from({ length: ROBOTS }, (_, i) => new SkillInfo(skills[i]?.tSkill ?? 0, i < Math.max(FIRST_ROBOTS, rank)));
