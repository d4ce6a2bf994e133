import { buffTable } from '#core/tables/t_buff';
import { PreloadBase, PreloadMode } from './PreloadBase';

/** Files of the battle on the screen. Models stay in their pool long enough, so nothing is loaded in advance today. */
export class FightPreload extends PreloadBase {
  static readonly ins = new FightPreload(PreloadMode.Off);
  /** The battle that begins once all is there. */
  key = '';
  private readonly skills = new Set<number>();

  clear(): void {
    this.skills.clear();
  }
  override addSkillRes(skillId: number): void {
    if (this.skills.has(skillId)) return;
    this.skills.add(skillId);
    super.addSkillRes(skillId);
  }
  addBuffRes(buffId: number): void {
    this.addEffects(buffTable.get(buffId)?.effectsList ?? []);
  }
}
