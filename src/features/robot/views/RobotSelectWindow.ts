/*
 * Offers the robots that may stand at one position, shows the details of the one pressed and puts
 * it there on confirmation. The position comes with the opening, and the robot now standing there
 * is looked up anew from the main plan whenever it is needed. Confirming either saves the whole
 * plan with one entry replaced or moves a single robot, depending on whether a default plan
 * exists.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import type { ItemData } from '#rules/items/ItemData';
import type { RobotSelectWindow as Fields } from '#ui/fields/Robot';
import { BaseWindow } from '#ui/views/BaseWindow';
import { skillLine } from './cells';

/** Chooses the robot for a position of the campaign's plan. */
export class RobotSelectWindow extends BaseWindow<Fields> {
  private pos = 0;
  /**
   * Set by a press in the list alone. The robot in place is shown at the start without counting as
   * chosen.
   */
  private chosen?: ItemData;

  constructor() {
    super(PackNameEnum.Robot, 'RobotSelectWindow');
  }
  override initOptUI(): void {
    const { list_robotsOffered: list, btn_select, robotDetails } = this.view;
    robotDetails.equip = false;
    list.on('clickItem', this, () => {
      this.chosen = list.selectedData as ItemData;
      this.showDetails(this.chosen);
    });
    btn_select.onClick(this, this.select);
  }
  override addListenerOnShow(): void {
    // the details of the chosen one lead to its end, too
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, () => {
      const { chosen, pos } = this;
      // Compared by item id. The window starts over for the same position if the chosen kind is no
      // longer offered; otherwise the choice and its details stay as they are.
      const isOffered = Cache.robot.getReplaceRobots(pos).some(({ id }) => id === chosen?.id);
      if (chosen && !isOffered) this.updateAll({ pos });
    });
  }
  private get worn(): ItemData | undefined {
    return Cache.robot.robotAt(Cache.robot.mainPlan, this.pos);
  }
  override updateAll({ pos }: { pos: number }): void {
    const { list_robotsOffered: list } = this.view;
    // Must be set before worn is read below, because worn looks up the robot at this position.
    this.pos = pos;
    this.chosen = undefined;
    list.data = Cache.robot.getReplaceRobots(pos);
    // the robot that stands there is the first in the list
    if (this.worn) list.setSelectedIndex(0);
    this.showDetails(this.worn);
  }
  private showDetails(robot?: ItemData): void {
    const { view } = this;
    view.c_state.selectedPage = robot ? 'filled' : 'empty';
    // The button is hidden while the details show the same kind as the robot in place, since
    // choosing it would change nothing. Without details it stays visible, and a press then gives
    // the notice in select.
    view.btn_select.visible = !robot || robot.id !== this.worn?.id;
    if (!robot) return;
    const skill = new SkillInfo(robot.effectEx);
    view.robotDetails.setData(robot);
    view.skillItem.skillInfo = skill;
    view.txt_skillNameLevel.text = skillLine(skill);
    view.txt_activePassive.text = Lang.get('类型：') + Lang.get(skill.tSkill?.passive ? '被动技能' : '主动技能');
    view.txt_skillDesc.text = skill.tSkill?.desc ?? '';
  }
  private select(): void {
    const { chosen, pos } = this;
    if (!chosen) {
      notices.roll(Lang.get('未选择机器人！'));
      return;
    }
    const { mainPlan } = Cache.robot;
    const places = Cache.robot.getDefaultPlan();
    // A piece of the same kind in robotPack is preferred to the chosen entry, whose uid is used if
    // there is none.
    const { uid } = Cache.pack.robotPack.getItemByItemId(chosen.id) ?? chosen;
    // The new entry comes after the spread so that it wins: {1: a, 2: b} with c at position 2
    // becomes {1: a, 2: c}, and the other positions are sent unchanged.
    if (places) GameProxy.robot.reqSaveMachinePosPlan(mainPlan, { ...places, [pos]: uid }, true);
    else GameProxy.robot.reqMoveRobot(uid, pos);
    this.close();
  }
}
