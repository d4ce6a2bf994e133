/*
 * Two windows that tell of a success: one compares levels and attributes, the other presents a
 * skill. Both load their background once in initOptUI and fill the rest in updateAll. In the
 * first, the attribute list makes one row per AttrInfo, and the window is then fitted to it.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import type {
  AdvanceSucceedWindow as AdvanceFields,
  UpgradeSucceedWindow as Fields,
  UpgradeSucceedItem as ItemFields,
} from '#ui/fields/AdvanceSucceed';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { fitToList } from '#ui/views/fitToList';

export class UpgradeSucceedItem extends ListRenderer<AttrInfo, ItemFields> {
  /**
   * The row shows the value before and after side by side; both come ready in the info, so nothing
   * is reckoned here.
   */
  override setData(info: AttrInfo): void {
    super.setData(info);
    this.view.txt_name.text = info.name;
    this.view.txt_value.text = String(info.value);
    this.view.txt_valueNext.text = String(info.nextValue);
  }
}

const MOST = 456;

interface Upgrade {
  name: string;
  currLv: number;
  nextLv: number;
  attrList: AttrInfo[];
}

/** Old level, new level, and what it brought. */
export class UpgradeSucceedWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.AdvanceSucceed, 'UpgradeSucceedWindow');
  }
  override initOptUI(): void {
    this.loadBg('succeedBg.png', 'load_bg', PackNameEnum.Common);
  }
  override updateAll({ name, currLv, nextLv, attrList }: Upgrade): void {
    const { view } = this;
    view.txt_name.text = name;
    view.txt_currLv.text = Lang.get('{0}级', currLv);
    view.txt_nextLv.text = Lang.get('{0}级', nextLv);
    view.attrList.data = attrList;
    // The height follows from the rows, so the list must have its data first.
    fitToList(this, view.attrList, MOST);
  }
}

/** The skill that an advance brought; other advances bring none. */
export class AdvanceSucceedWindow extends BaseWindow<AdvanceFields> {
  constructor() {
    super(PackNameEnum.AdvanceSucceed, 'AdvanceSucceedWindow');
  }
  override initOptUI(): void {
    this.loadBg('skill_bg.png', 'load_bg', PackNameEnum.Common);
  }
  /**
   * The argument may be anything: an advance without a skill can pass nothing or another value,
   * and the page without a skill is shown.
   */
  override updateAll(skill: unknown): void {
    const { view } = this;
    // A SkillInfo whose tSkill is missing counts as no skill, too.
    const row = skill instanceof SkillInfo ? skill.tSkill : undefined;
    view.c_show.selectedIndex = row ? 0 : 1;
    // The page is already switched here; name, description and icon of an earlier skill stay as
    // they were.
    if (!row) return;
    view.txt_name.text = row.name;
    view.txt_desc.text = row.desc;
    // The cast holds because a row is found just for a SkillInfo; the compiler does not carry that
    // check over from row.
    view.skillItem.skillInfo = skill as SkillInfo;
  }
}
