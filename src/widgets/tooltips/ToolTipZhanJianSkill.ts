import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { zhanJianJingLianTable } from '#core/tables/t_zhan_jian_jing_lian';
import { zhanJianSkillTable } from '#core/tables/t_zhan_jian_skill';
import type { SkillInfo } from '#rules/heroes/SkillConfig';
import type { ToolTipData } from './ToolTipManager';
import { ToolTipSkill } from './ToolTipSkill';

/** About a warship's skill, with the damage that the player's own ship does. */
export class ToolTipZhanJianSkill extends ToolTipSkill {
  override setToolTipData(request: ToolTipData): void {
    super.setToolTipData(request);
    const { skillCfg } = request.data as SkillInfo;
    const [ship] = skillCfg ? zhanJianSkillTable.where({ skillId: skillCfg.id }) : [];
    if (!ship) return;
    const { type } = ship;
    const level = Cache.zhanjian?.getSkillLevel(type) || 1;
    const refined = Cache.zhanjian?.getJingLianLevel(type) ?? 0;
    const damage = zhanJianSkillTable.where({ type, level })[0]?.damage ?? 0;
    const bonus = (refined && zhanJianJingLianTable.where({ type, level: refined })[0]?.skillDamage) || 0;
    this.view.txt_desc.text = Lang.get(skillCfg!.desc, damage + bonus, bonus);
    this.view.txt_levelUp.text = '';
  }
}
