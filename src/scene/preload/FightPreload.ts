import { Cache } from '#core/cache/Cache';
import { URLManager } from '#core/screens/URLManager';
import { buffTable } from '#core/tables/t_buff';
import { skillTable } from '#core/tables/t_skill';
import { skillModelTable } from '#core/tables/t_skill_model';
import { PreloadBase } from './PreloadBase';

/** Collects what skills and buffs will show. */
export class FightPreload extends PreloadBase {
  static readonly ins = new FightPreload(false);
  /** The battle that starts once all is there. */
  key = '';
  private readonly skills = new Set<number>();

  clear(): void {
    this.skills.clear();
  }
  addSkillRes(skillId: number): void {
    if (this.skills.has(skillId)) return;
    this.skills.add(skillId);
    const look = skillModelTable.get(skillTable.get(skillId)?.modelId ?? 0);
    if (!look) return;
    // an effect on the caster may name a bone
    const own = look.selfEffectsList.map(({ name }) => name);
    this.addEffects([...own, look.flyEffect, ...look.targetEffectsList, look.hitEffect]);
    if (!look.warshipModel) return;
    const skin = Cache.zhanjian?.skinModel;
    for (const model of [look.warshipModel, skin]) if (model) this.addRes(URLManager.getZhanJian3dUrl(model));
  }
  addBuffRes(buffId: number): void {
    this.addEffects(buffTable.get(buffId)?.effectsList ?? []);
  }
  private addEffects(names: readonly string[]): void {
    for (const name of names) if (name) this.addRes(URLManager.getEffect3dUrl(name));
  }
}
