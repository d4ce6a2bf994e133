/*
 * Compares a robot with its next star, lists what the step costs and carries it out. The robot on
 * show is the shared state: opening sets it, a saved plan may replace it by the one now at the
 * position, and a successful rise swaps in its updated data. After each of these, and on pack
 * updates, refresh redraws the window. If the rise isn't possible, the first need that is short is
 * named and its sources are shown.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { showSources } from '#rules/items/showSources';
import { nextStar } from '#rules/robots/robotRules';
import type { RobotStarWindow as Fields } from '#ui/fields/Robot';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { skillLine } from './cells';

/** A robot with the effects and the price of its next star. */
export class RobotStarWindow extends BaseWindow<Fields> {
  private robot!: ItemData;
  /**
   * Undefined when the window is opened for a robot alone; then a saved plan leaves the robot on
   * show as it is.
   */
  private pos?: number;

  constructor() {
    super(PackNameEnum.Robot, 'RobotStarWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.currentRobot.equip = false;
    view.robotNextStar.equip = false;
    view.btn_replaceRobotPosition.onClick(this, () =>
      ViewManager.showView(ModuleType.Robot, PanelType.RobotSelectWindow, { pos: this.pos!, isWear: false }),
    );
    view.btn_star.onClick(this, this.rise);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.RobotSavePlanSucceed, this, this.replaced);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.refresh);
  }
  override updateAll({ item, pos }: { item: ItemData; pos?: number }): void {
    this.robot = item;
    this.pos = pos;
    this.refresh();
  }
  /** Called when another robot has taken the position. */
  private replaced(): void {
    const { robot } = Cache;
    // Falls back to the robot already shown if there is no position or nobody stands there, so the
    // field is never left empty.
    this.robot = (this.pos && robot.robotAt(robot.mainPlan, this.pos)) || this.robot;
    this.refresh();
  }

  private refresh(): void {
    const { view, robot } = this;
    const rise = nextStar(robot);
    const skill = new SkillInfo(robot.effectEx);
    view.c_state.selectedPage = this.pos ? 'openedPosition' : 'openedWithout';
    view.c_max.selectedPage = rise ? 'nextStar' : 'highestStar';
    // Built from the id with a count of 1, so the cell doesn't depend on the piece's own amount.
    view.currentRobot.setData(new ItemData(robot.id, 1));
    view.currentSkillItem.skillInfo = skill;
    view.txt_currentSkillName.text = skillLine(skill);
    view.txt_currentSkillDesc.text = skill.tSkill?.desc ?? '';
    // The owned number comes from spare, the same measure that tellMissing compares with the need,
    // so list and notice agree. At the highest star there are no needs and the data is undefined.
    view.list_materials.data = rise?.needs.map(({ id, count }) => ({
      item: new ItemData(id, count),
      owned: Cache.robot.spare(robot, id),
    }));
    // At the highest star the part for the next one isn't filled; c_max has been switched above
    // already.
    if (!rise) return;
    const next = new SkillInfo(rise.next.effectEx);
    view.robotNextStar.setData(new ItemData(rise.next.id));
    view.nextSkillItem.skillInfo = next;
    view.txt_nextSkillName.text = skillLine(next);
    view.txt_nextSkillDesc.text = next.tSkill?.desc ?? '';
  }

  private rise(): void {
    // Keeps the robot of this press for the callback, as the field may point to another one when
    // the answer comes. The uids are compared there, so a late answer doesn't replace what the
    // player is looking at.
    const { robot } = this;
    if (Cache.robot.isUpStar(robot))
      GameProxy.robot.reqUpStar(robot.uid, () => {
        // the player may look at another one by now
        if (this.robot.uid !== robot.uid) return;
        // of free robots the next piece can be raised
        this.robot = Cache.pack.robotPack.getItemByUid(robot.uid) ?? robot;
        this.refresh();
      });
    else this.tellMissing();
  }
  /** Of several things that are missing, materials are named before robots. */
  private tellMissing(): void {
    const { robot } = this;
    const isRobot = ({ id }: { id: number }): boolean => ItemUtil.isRobot(new ItemData(id));
    // Sorting by 0 for materials and 1 for robots turns robot, material into material, robot. The
    // sort is stable, so the order within each group remains, and toSorted leaves the original
    // needs untouched.
    const needs = nextStar(robot)?.needs.toSorted((a, b) => Number(isRobot(a)) - Number(isRobot(b)));
    // Takes the first need with fewer spare pieces than required: 3 spare of 5 is short, 5 of 5 is
    // not.
    const short = needs?.find(({ id, count }) => Cache.robot.spare(robot, id) < count);
    // Also reached when there is no next star, as needs is undefined then; the press ends without
    // a notice.
    if (!short) return;
    notices.roll(new ItemData(short.id).name + Lang.get('不足'));
    showSources(short.id);
  }
}
