import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemData } from '#rules/items/ItemData';
import { getUnLockPosLv } from '#rules/robots/robotRules';
import type {
  RobotEggItem as EggFields,
  RobotItem as Fields,
  RobotFactoryItem as PlaceFields,
  RobotSkillItem as SkillFields,
  RobotStarItem as StarFields,
} from '#ui/fields/Robot';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';

/** Text like "2/5": red while some are missing. */
export const ofNeeded = (owned: number, needed: number): string =>
  HtmlUtil.color(owned, owned >= needed ? Color.Color_12 : Color.Color_16) +
  HtmlUtil.color(`/${needed}`, Color.Color_12);
/** A skill's name and level as a line of text. */
export const skillLine = ({ tSkill }: SkillInfo): string => (tSkill ? `${tSkill.name}Lv.${tSkill.level}` : '');
/** Shows why a position is locked; returns false when it is open. */
export function tellLocked(position: number, ending: string): boolean {
  if (Cache.robot.isPosUnLock(position)) return false;
  notices.roll(StringUtil.getChineseNum(getUnLockPosLv(position)) + Lang.get(ending));
  return true;
}

/** An egg or a robot that can be chosen. */
export class RobotEggItem extends ListRenderer<ItemData, EggFields> {
  override initOptUI(): void {
    this.view.baseItem.enableToolTip = false;
  }
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.baseItem.itemData = item;
    this.view.txt_name.text = item.name;
  }
}

/** A robot and its name. */
export class RobotItem extends ListRenderer<ItemData, Fields> {
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.baseItem.itemData = item;
    this.view.txt_name.text = item.name;
  }
  get equip(): boolean {
    return this.view.c_rank.selectedPage === 'placed';
  }
  set equip(isPlaced: boolean) {
    this.view.c_rank.selectedPage = isPlaced ? 'placed' : 'notPlaced';
  }
  set toolTip(shown: boolean) {
    this.view.baseItem.enableToolTip = shown;
  }
}

/** Something that a star needs, with how many the player has. */
export class RobotStarItem extends ListRenderer<{ item: ItemData; owned: number }, StarFields> {
  override setData(need: { item: ItemData; owned: number }): void {
    super.setData(need);
    const { item, owned } = need;
    this.view.baseItem.itemData = new ItemData(item.id, 1);
    this.view.txt_itemName.text = item.name;
    this.view.txt_ownedNeeded.text = ofNeeded(owned, item.itemAmount);
  }
}

/** A position of the campaign's plan, with the robot that stands there. */
export class RobotFactoryItem extends ListRenderer<number, PlaceFields> {
  override initOptUI(): void {
    this.view.loader_bg.url = URLManager.getImgUrl('factoryCellBg.png', PackNameEnum.Robot);
  }
  override setData(position: number): void {
    super.setData(position);
    const { loader_robotIcon, img_lock, txt_robotName } = this.view;
    const robot = Cache.robot.robotAt(Cache.robot.mainPlan, position);
    const isOpen = Cache.robot.isPosUnLock(position);
    loader_robotIcon.url = robot?.getIconRes() ?? '';
    img_lock.visible = !isOpen;
    const closed = StringUtil.getChineseNum(getUnLockPosLv(position)) + Lang.get('阶解锁');
    txt_robotName.text = robot?.name ?? (isOpen ? Lang.get('未装配') : closed);
  }
}

export interface SkillPlace {
  planId: number;
  /** The press is meant for the row, so the skill shows no tool-tip. */
  hideTip?: boolean;
}
/** The skill of the robot on a position of a plan. */
export class RobotSkillItem extends ListRenderer<number, SkillFields> {
  override initOptUI(): void {
    this.on('click', this, () => this.view.c_lock.selectedPage === 'locked' && tellLocked(this.getData()!, '阶解锁'));
  }
  override setData(position: number, _index?: number, _length?: number, place?: SkillPlace): void {
    super.setData(position);
    const { skillItem, txt_num, nameTxt, c_equip, c_lock } = this.view;
    const robot = place && Cache.robot.robotAt(place.planId, position);
    const skill = robot && new SkillInfo(robot.effectEx);
    skillItem.hideTip = !!place?.hideTip;
    skillItem.skillInfo = skill;
    txt_num.text = String(position);
    nameTxt.text = skill?.tSkill?.name ?? '';
    c_equip.selectedPage = skill ? 'robotFitted' : 'empty';
    c_lock.selectedPage = Cache.robot.isPosUnLock(position) ? 'open' : 'locked';
  }
}
