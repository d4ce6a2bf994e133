/*
 * Lists rune skills by grade. The three tabs take their labels from GRADES, and a click on one
 * queries the skill table and refills the virtual list.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { skillTable } from '#core/tables/t_skill';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import type { RuneLookupSkillViewUI as Fields } from '#ui/fields/Rune';
import { BaseWindow } from '#ui/views/BaseWindow';

const GRADES = ['初级技能', '中级技能', '高级技能'];
const OF_RUNES = 1;

/** All skills that runes can have. */
export class RuneLookupSkillView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Rune, 'RuneLookupSkillViewUI');
  }
  override initOptUI(): void {
    const { list_tab, skillList } = this.view;
    list_tab.data = GRADES.map((text) => ({ text: Lang.get(text) }));
    list_tab.on('clickItem', this, () => {
      // Tabs count from 0 and levels from 1, so the third tab asks for level 3. Of the rows found,
      // those with grade 1 become entries.
      const skills = skillTable.where({ typeEx: OF_RUNES, level: list_tab.selectedIndex + 1 });
      skillList.setVirtualData(skills.filter(({ grade }) => grade === 1).map(({ id }) => new SkillInfo(id)));
      skillList.scrollToView(0);
    });
  }
  override updateAll(): void {
    this.view.list_tab.selectedIndex = 0;
  }
}
