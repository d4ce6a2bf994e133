/*
 * Fills the tip of a robot with its header, its skill and the skill's buffs, and lets three
 * buttons lead to the screens for resolving, raising and using robots. setToolTipData builds the
 * skill from the item's effectEx and stores the robot. The buttons are wired once in initOptUI and
 * pass on the robot stored last.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { type BuffRow, buffTable } from '#core/tables/t_buff';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import type { ItemData } from '#rules/items/ItemData';
import { readRewards } from '#rules/items/rewardText';
import { nextStar } from '#rules/robots/robotRules';
import type { ToolTipRobot as Fields, ToolTipRobotItem as ItemFields } from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ToolTipBase2 } from './ToolTipBase';
import type { ToolTipData } from './ToolTipManager';

/** Room for four of them. */
const BUFFS = 392;

/** What one of the skill's buffs does. */
export class ToolTipRobotItem extends ListRenderer<BuffRow, ItemFields> {
  override setData(buff: BuffRow): void {
    super.setData(buff);
    this.view.txt_name.text = buff.name;
    this.view.txt_desc.text = buff.desc;
  }
}

/** About a robot: its skill, and the way to the screens that deal with robots. */
export class ToolTipRobot extends ToolTipBase2<Fields> {
  private robot!: ItemData;

  constructor() {
    super('ToolTipRobot');
  }
  /**
   * The handlers read this.robot only when pressed, so one registration serves whichever robot is
   * shown later.
   */
  override initOptUI(): void {
    super.initOptUI();
    const { btn_fangsheng, btn_linghe, btn_futi } = this.view;
    this.closeAfter(btn_fangsheng, () => ViewManager.showView(null, PanelType.ResolveWindow, this.robot));
    this.closeAfter(btn_linghe, () =>
      ViewManager.showView(ModuleType.Robot, PanelType.RobotStarWindow, { item: this.robot }),
    );
    this.closeAfter(btn_futi, () => ViewManager.showView(ModuleType.Player, PanelType.Robot, { index: 1 }));
  }

  override setToolTipData({ data }: ToolTipData): void {
    const robot = data as ItemData;
    const { view } = this;
    const skill = new SkillInfo(robot.effectEx);
    const row = skill.tSkill;
    this.robot = robot;
    this.showHeader(robot, '');
    view.c_isPack.selectedIndex = Cache.pack.isOpenPack ? 1 : 0;
    // A bagType of 0 means that the robot lies in no bag of the player, as when it is shown in the
    // collection.
    view.isOwned.selectedPage = robot.bagType ? 'yes' : 'no';
    // A robot without a next star has nothing to be raised to, so the button disappears.
    view.btn_linghe.visible = !!nextStar(robot);
    view.skillItem.skillInfo = skill;
    view.txt_skillName.text = row?.name ?? '';
    view.txt_skillDesc.text = row?.desc ?? '';
    view.txt_skillType.text = row ? Lang.get('类型：') + Lang.get(row.passive ? '被动技能' : '主动技能') : '';
    // The row holds milliseconds: 8000 is shown as 8 seconds. Without a row the text is emptied,
    // or that of the previous robot would stay.
    view.txt_cool.text = row ? Lang.get('冷却时间{0}秒', row.cooldown / 1000) : '';
    // The ids are written in the format of rewards, of which only the id is used here. Ids without
    // a row in the buff table are dropped.
    const buffs = readRewards(row?.buffIds)
      .map(({ id }) => buffTable.get(id))
      .filter((buff) => !!buff);
    this.fill(view.buffList, buffs, BUFFS);
    view.buffTitle.visible = buffs.length > 0;
  }
}
