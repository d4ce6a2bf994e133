/*
 * Draws skills as list cells in two forms. SkillItem takes the skill from setData or straight from
 * skillInfo, remembers it for its tool-tip and finds out, by the owner's role if it has one,
 * whether it is learned. SkillItem1 is a plainer slot whose cool-down page and number are set
 * afterwards, by showTurns for a whole row or through its own two methods.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { URLManager } from '#core/screens/URLManager';
import { TPlayerRole } from '#protocol/playerrows';
import type { SkillInfo } from '#rules/heroes/SkillConfig';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import type { SkillItem as Fields, SkillItem1 as Fields1 } from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ToolTipManager } from '../tooltips/ToolTipManager';

const WARSHIP = 4;

/** A skill's picture and level; grey until it is learned. */
export class SkillItem extends ListRenderer<SkillInfo | undefined, Fields> {
  hideTip = false;
  private info?: SkillInfo;
  private role?: TPlayerRole;

  override initOptUI(): void {
    this.on('click', this, this.showTip);
  }
  /** A list may tell whose skills they are, or that a press on one is meant for the list. */
  override setData(
    info: SkillInfo | undefined,
    _index?: number,
    _length?: number,
    extra?: TPlayerRole | { hideTip: boolean },
  ): void {
    super.setData(info);
    // The role must be known before skillInfo is assigned below, since that setter reads it.
    // Without extra, the role and hideTip of an earlier call stay.
    if (extra instanceof TPlayerRole) this.role = extra;
    else if (extra) this.hideTip = extra.hideTip;
    this.skillInfo = info;
  }
  set skillInfo(info: SkillInfo | undefined) {
    this.info = info;
    const { view, role } = this;
    const row = info?.tSkill;
    // With a role and a row the cache decides; otherwise the skill's own isOpen does, and no info
    // counts as not learned.
    const learned = role && row ? Cache.skill.isLearnedSkill(role.roleId, row.id) : !!info?.isOpen;
    view.loader_icon.url = row ? URLManager.getIconUrl(row.icon, 'skill') : '';
    view.txt_level.text = row ? String(row.level) : '';
    view.c_showLv.selectedIndex = row ? 0 : 1;
    view.c_status.selectedIndex = learned ? 1 : 0;
    view.c_bg.selectedIndex = info?.isTalent ? 1 : 0;
    // an empty place isn't locked
    view.img_lock.visible = !!row;
  }
  /**
   * Replaces the page that skillInfo chose, so it must come after it; the next skillInfo chooses
   * again.
   */
  set cStatus(page: number) {
    this.view.c_status.selectedIndex = page;
  }
  set isRectBg(isRect: boolean) {
    this.view.c_bg.selectedIndex = isRect ? 1 : 0;
  }
  /**
   * Lasts through later skillInfo changes, which don't touch it.
   */
  set grayIcon(grey: boolean) {
    this.view.loader_icon.grayed = grey;
  }
  set showLevel(shown: boolean) {
    this.view.c_showLv.selectedIndex = shown ? 0 : 1;
  }

  private showTip(): void {
    const { info, role } = this;
    if (this.hideTip || !info?.tSkill) return;
    const type = info.tSkill.talent === WARSHIP ? ToolTipTypeEnum.ZhanJianSkill : ToolTipTypeEnum.Skill;
    ToolTipManager.show({ type, data: info, extData: role });
  }
}

/** Pages of a skill that has its turn now and then. */
enum Turn {
  None,
  Waiting,
  Next,
}
/** Marks whose turn it is among the first slots, and how many turns the others wait. */
export function showTurns(slots: readonly SkillItem1[], count: number, next: number): void {
  slots.forEach((slot, i) => {
    // With count 3 and next 1, slots 0, 1 and 2 wait 2, 0 and 1 turns. Adding count keeps the
    // remainder from going negative while next is at most count.
    const waits = i < count ? (i - next + count) % count : 0;
    slot.selectCoolIdx(i >= count ? Turn.None : waits ? Turn.Waiting : Turn.Next);
    // Zero becomes an empty text, so neither the next slot nor an unused one shows a number.
    slot.updateCount(waits || '');
  });
}

/** A skill that can be on cool-down. */
export class SkillItem1 extends ListRenderer<SkillInfo | undefined, Fields1> {
  override initOptUI(): void {
    this.on('click', this, this.showTip);
  }
  override setData(info: SkillInfo | undefined): void {
    super.setData(info);
    const { skillIcon, lockImg, numTxt } = this.view;
    skillIcon.url = info ? URLManager.getIconUrl('default', 'skill') : '';
    lockImg.visible = !info;
    numTxt.text = '';
    // Only an empty slot resets the page; a filled one keeps it until selectCoolIdx is called.
    if (!info) this.selectCoolIdx(0);
  }
  selectCoolIdx(page: number): void {
    this.view.c_cool.selectedIndex = page;
  }
  updateCount(count: number | ''): void {
    this.view.numTxt.text = String(count);
  }
  private showTip(): void {
    const data = this.getData();
    if (data) ToolTipManager.show({ type: ToolTipTypeEnum.Skill, data });
    else notices.roll(Lang.get('技能暂无激活'));
  }
}
