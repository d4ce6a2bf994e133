/*
 * Shows a skill's name, kind, cooldown and buff, and for a hero's skill the condition for its next
 * step. setToolTipData writes the common texts, then conditionOf picks the condition and, if the
 * skill can still rise, also opens the preview of the next level. The role has to be stored before
 * that, since getUpSkillStar reads it.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { URLManager } from '#core/screens/URLManager';
import { Color } from '#core/values/Color';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { SkillConfig, type SkillInfo } from '#rules/heroes/SkillConfig';
import type { ToolTipSkill as Fields } from '#ui/fields/Common';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ToolTipBase } from './ToolTipBase';
import type { ToolTipData } from './ToolTipManager';

const green = (text: string): string => HtmlUtil.addColor(text, Color.Green);

/** About a skill: what it does, and for a hero's skill what the next level needs. */
export class ToolTipSkill extends ToolTipBase<Fields> {
  constructor() {
    super('ToolTipSkill');
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.skillItem.touchable = false;
  }

  override setToolTipData({ data, extData }: ToolTipData): void {
    const info = data as SkillInfo;
    const { view } = this;
    this.role = extData as TPlayerRole | undefined;
    const row = info.tSkill;
    // Goes back to the page without a preview first, because only updateSkillNext opens it and the
    // view is used again for other skills.
    view.c_next.selectedIndex = 0;
    view.skillItem.skillInfo = info;
    view.skillItem.cStatus = 1;
    if (!row) return;
    const cooldown = row.cooldown > 0 ? Lang.get('冷却时间：{0}秒', row.cooldown / 1000) : Lang.get('无冷却时间');
    // The frame rises with the level and stops at 7: level 1 gives color_4, level 4 and above
    // color_7.
    view.loader_color.url = URLManager.getTipColorUrl(`color_${Math.min(7, 3 + row.level)}`);
    view.txt_name.text = `${row.name} LV.${row.level}`;
    view.txt_type.text = Lang.get(row.passive ? '被动技能' : '主动技能');
    view.txt_desc.text = `${row.desc}\n\n${cooldown}`;
    view.txt_buff.text = SkillConfig.buffText(row.buffId);
    view.txt_levelUp.text = this.role ? this.conditionOf(this.role, info) : '';
  }

  /**
   * The order of the checks matters: a skill not learned yet gets its activation stage, a finished
   * one has no next level, and only what remains may open the preview. So this does more than
   * return a text.
   */
  private conditionOf(role: TPlayerRole, info: SkillInfo): string {
    if (!Cache.skill.isLearnedSkill(role.roleId, info.skillId)) {
      const stage = Cache.skill.openConditions.get(info.index) ?? 1;
      return Lang.get('激活条件：英雄到达{0}自动激活', green(Lang.get('{0}阶', stage)));
    }
    if (Cache.skill.isMaxLevel(info.skillId, role.heroId)) return Lang.get('技能已满级');
    this.updateSkillNext(info.skillId);
    return Lang.get('升级条件：英雄到达{0}自动升级', green(Lang.get('{0}星', this.getUpSkillStar(info.skillId))));
  }
  /** The star that raises the hero's skill to its next level, or -1. */
  getUpSkillStar(skillId: number): number {
    const next = SkillConfig.getNextSkill(skillId)?.id ?? 0;
    const stars = HeroConfig.getSkillUpStars(this.role?.heroId ?? 0);
    // Each entry pairs a star with the skill ids it brings. If star 4 lists the next skill's id,
    // the result is 4.
    return [...stars].find(([, ids]) => ids.includes(next))?.[0] ?? -1;
  }
  /** Shows what the next level brings. */
  updateSkillNext(skillId: number): void {
    // Without a next skill the texts are emptied, yet the page is opened all the same.
    const next = SkillConfig.getNextSkill(skillId);
    const { com_next, c_next } = this.view;
    com_next.txt_desc.text = next?.desc ?? '';
    com_next.txt_buff.text = SkillConfig.buffText(next?.buffId ?? 0);
    c_next.selectedIndex = 1;
  }
}
