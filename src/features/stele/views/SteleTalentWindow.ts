/*
 * Lists the hero talents of one level at a time and hands the chosen skill id back to whoever
 * opened the window. The opener passes a TalentChoice to updateAll, which copies its id into the
 * window's own field; presses change only that copy until OK passes it to done. Changing the tab
 * redraws the list but keeps the choice, so it can belong to a level that isn't on view.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type HeroTalentRow, heroTalentTable } from '#core/tables/t_hero_talent';
import { skillTable } from '#core/tables/t_skill';
import { SkillConfig, SkillInfo } from '#rules/heroes/SkillConfig';
import type { SteleTalentWindow as Fields, SteleTalentItem as ItemFields } from '#ui/fields/Stele';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

export interface TalentChoice {
  chosen?: number;
  /**
   * Gets undefined when OK is pressed with nothing chosen; cancelling doesn't call it.
   */
  done(skillId?: number): void;
}
const LEVELS = [1, 2, 3, 4, 5];
/**
 * A series without a skill at this level gives 0.
 */
const skillIdOf = ({ series, level }: HeroTalentRow): number => SkillConfig.getSkillByLevel(series, level)?.id ?? 0;
const isKnown = (row: HeroTalentRow): boolean => Cache.skill.isHasLearnedSkill(skillIdOf(row));

export class SteleTalentItem extends ListRenderer<HeroTalentRow, ItemFields> {
  override initOptUI(): void {
    this.view.skillItem.touchable = false;
  }
  override setData(row: HeroTalentRow, _index?: number, _length?: number, chosen?: unknown): void {
    super.setData(row);
    const { skillItem, txt_name, c_enable, c_select } = this.view;
    const skill = new SkillInfo(skillIdOf(row));
    skill.isOpen = true;
    skillItem.skillInfo = skill;
    txt_name.text = skill.tSkill?.name ?? '';
    c_enable.selectedPage = isKnown(row) ? 'learned' : 'notLearned';
    c_select.selectedPage = skill.skillId === chosen ? 'marked' : 'notMarked';
  }
}

/** Chooses a talent for a created hero: any that one of the player's heroes has learned. */
export class SteleTalentWindow extends BaseWindow<Fields> {
  private choice!: TalentChoice;
  private chosen?: number;

  constructor() {
    super(PackNameEnum.Stele, 'SteleTalentWindow');
  }
  override initOptUI(): void {
    const { list_tab, list_talent, btn_cancel, btn_ok } = this.view;
    // The order matters: showLevel takes the tab's index plus one as the level, so the first tab,
    // 0, stands for level 1.
    list_tab.data = LEVELS.map((level) => ({ text: Lang.get('{0}级', level) }));
    list_tab.on('clickItem', this, this.showLevel);
    list_talent.on('clickItem', this, () => this.mark(list_talent.selectedData as HeroTalentRow));
    btn_cancel.onClick(this, () => this.close());
    btn_ok.onClick(this, () => {
      this.choice.done(this.chosen);
      this.close();
    });
  }
  override updateAll(choice: TalentChoice): void {
    this.choice = choice;
    this.chosen = choice.chosen;
    this.view.list_tab.setSelectedIndex(0);
    this.showLevel();
    this.tellOf(choice.chosen);
  }
  private showLevel(): void {
    const { list_tab, list_talent } = this.view;
    const rows = heroTalentTable.where({ level: list_tab.selectedIndex + 1 });
    const known = new Set(rows.filter(isKnown));
    // Set before the data, so that the choice is already there when the rows are replaced.
    list_talent.extData = this.chosen;
    // Learned talents come first, each group by rising skill id: if only a is learned, 0 - 1 puts
    // it before b. The sorted copy leaves the table's result as it was.
    list_talent.data = rows.toSorted(
      (a, b) => Number(known.has(b)) - Number(known.has(a)) || skillIdOf(a) - skillIdOf(b),
    );
  }
  /** A name alone doesn't say what a talent does. */
  private tellOf(id = 0): void {
    const skill = skillTable.get(id);
    this.view.txt_about.text = skill ? `${skill.name}：${skill.desc}` : Lang.get('点选天赋可以看到它的效果');
  }
  /**
   * Any talent can be read about, but only a learned one changes the choice. Pressing the chosen
   * one again clears it: with 7 chosen, 7 gives undefined and 8 gives 8.
   */
  private mark(row: HeroTalentRow): void {
    const id = skillIdOf(row);
    this.tellOf(id);
    if (!isKnown(row)) notices.roll(Lang.get('此技能尚未拥有'));
    else this.chosen = id === this.chosen ? undefined : id;
    this.showLevel();
  }
}
