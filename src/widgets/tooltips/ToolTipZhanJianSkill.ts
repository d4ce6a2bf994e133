/*
 * Lets ToolTipSkill fill the whole tip, then replaces the description with one worked out for the
 * player's ship and clears the condition. The order is needed, as the base class would overwrite
 * both texts.
 */
import { Cache } from '#core/cache/Cache';
import type { SkillInfo } from '#rules/heroes/SkillConfig';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import type { ToolTipData } from './ToolTipManager';
import { ToolTipSkill } from './ToolTipSkill';

/** About a warship's skill, with the damage that the player's own ship does. */
export class ToolTipZhanJianSkill extends ToolTipSkill {
  override setToolTipData(request: ToolTipData): void {
    super.setToolTipData(request);
    this.updateSkillInfo(request.data as SkillInfo);
  }
  private updateSkillInfo({ tSkill }: SkillInfo): void {
    const type = tSkill && ZhanJianConfig.getSkillBySkillId(tSkill.id)?.type;
    // A missing cache or a level of 0 counts as level 1.
    const row = type && ZhanJianConfig.getSkillCfg(type, Cache.zhanjian?.getSkillLevel(type) || 1);
    if (!row) return;
    this.view.txt_desc.text = ZhanJianUtil.getSkillText(row, Cache.zhanjian?.getJingLianLevel(type));
    this.view.txt_levelUp.text = '';
  }
}
