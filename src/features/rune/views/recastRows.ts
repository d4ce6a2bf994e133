/*
 * Draws one side of the recast comparison. The outer cell turns a result into rows for two inner
 * lists, and the attribute and skill cells draw those rows. Missing content is passed on as
 * placeholder rows, so an empty result still has two rows in each list.
 */
import { URLManager } from '#core/screens/URLManager';
import { type AttrInfo, percentText } from '#rules/heroes/AttrInfo';
import type { SkillInfo } from '#rules/heroes/SkillConfig';
import type {
  RuneRecastAttriCell as AttributeFields,
  RuneRecastCell as Fields,
  RuneRecastSkillCell as SkillFields,
} from '#ui/fields/Rune';
import { ListRenderer } from '#ui/parts/ListRenderer';

export interface Result {
  attributes: readonly AttrInfo[];
  skills: readonly SkillInfo[];
  /** Only red runes have a second attribute. */
  isPlain: boolean;
}
type Row = AttrInfo | 'empty' | 'unavailable';

export class RuneRecastAttriCell extends ListRenderer<Row, AttributeFields> {
  /**
   * The index decides how the number is written: row 0 shows the plain value, later rows a
   * percentage. Without an index the value stays plain.
   */
  override setData(row: Row, index = 0): void {
    super.setData(row);
    const { view } = this;
    if (typeof row === 'string') {
      view.isNumll.selectedPage = row === 'empty' ? 'yes' : 'noUse';
      return;
    }
    view.isNumll.selectedPage = 'no';
    view.loader_attr.url = URLManager.getCommonRes(`attr_${row.type}`);
    view.attriTxt.setVar('name', row.name).setVar('value', index ? percentText(row.value) : row.value);
  }
}
export class RuneRecastSkillCell extends ListRenderer<SkillInfo | null, SkillFields> {
  override setData(skill: SkillInfo | null): void {
    super.setData(skill);
    const { view } = this;
    // The page is set before the early return, so a cell that held a skill before switches to its
    // empty look.
    view.isNull.selectedPage = skill ? 'no' : 'yes';
    if (!skill) return;
    view.skillItem.skillInfo = skill;
    view.nameTxt.text = skill.tSkill?.name ?? '';
    view.descTxt.text = skill.tSkill?.desc ?? '';
  }
}
/** An attribute or skill of a rune, present or proposed. */
export class RuneRecastCell extends ListRenderer<Result, Fields> {
  override setData(result: Result): void {
    super.setData(result);
    const { attributes, skills, isPlain } = result;
    // Placeholders appear only when there are no attributes at all. A plain rune then gets one
    // empty row and one unavailable row, a red rune two empty ones. With one attribute or more,
    // the list has just as many rows as attributes.
    const rows: Row[] = attributes.length ? [...attributes] : ['empty', isPlain ? 'unavailable' : 'empty'];
    this.view.attriList.data = rows;
    this.view.skillList.data = skills.length ? skills : [null, null];
  }
}
