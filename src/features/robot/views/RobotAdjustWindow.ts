/*
 * Edits the order of robot skills in a plan and saves it as robots by position. The window keeps a
 * working copy in Cache.robot.robotPosDic, from position to skill id. Slots and robot cells don't
 * touch it: they raise RobotSkillItemChange, the window applies the change and redraws everything.
 * Saving translates skills back into robot uids, and the window closes when the success event
 * arrives.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { Drag } from '#engine/interface/Drag';
import type { GObject } from '#engine/interface/GObject';
import { GameProxy } from '#net/GameProxy';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemUtil } from '#rules/items/ItemUtil';
import { POSITIONS } from '#rules/robots/robotRules';
import type { RobotAdjustWindow as Fields, RobotSkillDropItem as SlotFields } from '#ui/fields/Robot';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { DROP, DragDropManager } from '#ui/parts/DragDropManager';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { SkillItem } from '#widgets/cells/SkillItem';
import type { RobotItem } from './cells';

declare module '#core/events/Dispatcher' {
  interface Events {
    /**
     * The meaning of the numbers depends on the change: Remove and Add take a skill id as first,
     * Swap takes two positions.
     */
    [LocalEventName.RobotSkillItemChange]: [change: Change, first: number, second?: number];
  }
}
/** Changes of a plan: a skill is removed, added, or two positions are swapped. */
enum Change {
  Remove,
  Add,
  Swap,
}

/** A position in the order of turns: its skill can be dragged to another one. */
export class RobotSkillDropItem extends BaseComponent<SlotFields> {
  private position = 0;
  private skillId = 0;
  /**
   * Created at the first drag and reused for later ones.
   */
  private carried?: SkillItem;

  override initOptUI(): void {
    const { skillItem } = this.view;
    skillItem.hideTip = true;
    Drag.enable(skillItem);
    skillItem.on('dragStart', this, this.carry);
    // The target must hold a skill, and an empty source can't be dragged, so a swap has a skill on
    // both sides. Dropping a slot on itself swaps a position with itself and changes nothing.
    this.on(DROP, this, (source: GObject) => {
      if (!(source instanceof RobotSkillDropItem)) return;
      if (!this.isTaken) notices.roll(Lang.get('放置位置未解锁！'));
      else Dispatcher.raise(LocalEventName.RobotSkillItemChange, Change.Swap, source.position, this.position);
    });
    this.on('click', this, () => {
      if (!this.isTaken) notices.roll(Lang.get('该槽位暂无技能'));
      else Dispatcher.raise(LocalEventName.RobotSkillItemChange, Change.Remove, this.skillId);
    });
  }
  private get isTaken(): boolean {
    return !!this.skillId && Cache.robot.isPosUnLock(this.position);
  }
  /**
   * A skillId of 0 stands for an empty position. Such a slot gets no skill info and its cell isn't
   * touchable, which also keeps it from being dragged.
   */
  show(position: number, skillId: number): void {
    const { skillItem, txt_position, c_state, c_lock } = this.view;
    this.position = position;
    this.skillId = skillId;
    txt_position.text = String(position);
    c_state.selectedPage = skillId ? 'filled' : 'empty';
    c_lock.selectedPage = Cache.robot.isPosUnLock(position) ? 'unlocked' : 'locked';
    skillItem.touchable = !!skillId;
    skillItem.skillInfo = skillId ? new SkillInfo(skillId) : undefined;
  }
  /**
   * A second cell travels with the pointer while the slot's own is hidden. The slot itself is
   * given as the source, because the drop handler accepts just this class and reads its position.
   */
  private carry(): void {
    this.carried ??= FuiUtil.createComponent<SkillItem>(PackNameEnum.Common, 'SkillItem')!;
    this.carried.skillInfo = new SkillInfo(this.skillId);
    const { skillItem } = this.view;
    skillItem.visible = false;
    // Registered for one drag end, so that handlers don't pile up from drag to drag; without it
    // the slot's skill would stay hidden.
    DragDropManager.inst.dragAgent.once('dragEnd', this, () => (skillItem.visible = true));
    DragDropManager.inst.startDrag(this, this.carried, this.skillId);
  }
}

/** Chooses the robots of a plan and their order. Nothing is sent until the player saves. */
export class RobotAdjustWindow extends BaseWindow<Fields> {
  private plan = 0;

  constructor() {
    super(PackNameEnum.Robot, 'RobotAdjustWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    const drag = HtmlUtil.addColor(Lang.get('拖动'), Color.Color_16);
    view.txt_tip.text = Lang.get('按住精灵技能进行') + drag + Lang.get('，调整施法顺序');
    view.list_robots.on('clickItem', this, (cell: RobotItem) => this.press(cell));
    view.btn_save.onClick(this, this.save);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.RobotSavePlanSucceed, this, this.close);
    this.addAutoLocalEvent(LocalEventName.RobotSkillItemChange, this, this.change);
  }
  /**
   * Returns the cached dictionary itself, creating it if needed, so writes through it change the
   * cache directly.
   */
  private get order(): Record<number, number> {
    return (Cache.robot.robotPosDic ??= {});
  }
  override updateAll(plan: number): void {
    this.plan = plan;
    const { robot } = Cache;
    const places = POSITIONS.map((position) => [position, robot.robotAt(plan, position)?.effectEx]);
    // Positions without a skill are dropped rather than stored as empty: skill 11 at position 1
    // and nothing at 2 gives {1: 11}. The change method relies on this to find free places.
    robot.robotPosDic = Object.fromEntries(places.filter(([, skill]) => skill));
    const placed = Cache.pack.robotPack.itemDatas;
    this.view.list_robots.data = [...placed, ...Cache.robot.getWearRobots()];
    this.refresh();
  }
  private refresh(): void {
    const { view, order } = this;
    for (const position of POSITIONS) view[`skillItem${position}` as 'skillItem1'].show(position, order[position] ?? 0);
    // Cells are marked by skill id, not by uid, so all robots that share a placed skill appear as
    // equipped.
    const placed = Object.values(order);
    for (const cell of view.list_robots.children as RobotItem[]) {
      cell.equip = placed.includes(cell.getData()!.effectEx);
      cell.toolTip = false;
    }
  }

  private press(cell: RobotItem): void {
    // The removal runs synchronously before the check for a free slot, so the place it frees
    // already counts. Going through change also refreshes the equip marks that the last line
    // reads.
    const { effect: kind, effectEx: skill } = cell.getData()!;
    // another star of its kind makes room: with equal stars they would be one and the same in a plan
    if (!cell.equip)
      for (const each of this.view.list_robots.children as RobotItem[])
        if (each.equip && each.getData()!.effect === kind) this.change(Change.Remove, each.getData()!.effectEx);
    if (!cell.equip && !Cache.robot.isEquipRobotSkill()) notices.roll(Lang.get('槽位技能未解锁'));
    else Dispatcher.raise(LocalEventName.RobotSkillItemChange, cell.equip ? Change.Remove : Change.Add, skill);
  }
  private change(change: Change, first: number, second = 0): void {
    const { order } = this;
    // Finds the first position holding the given skill; undefined therefore finds the first free
    // one. The result 0 means none, which makes removing an unplaced skill harmless.
    const placeOf = (skill: number | undefined): number => POSITIONS.find((each) => order[each] === skill) ?? 0;
    // With {1: 11, 3: 12}, adding 13 fills position 2. Swapping 1 and 3 instead gives {1: 12, 3:
    // 11}; both old values are read before either is written.
    if (change === Change.Remove) delete order[placeOf(first)];
    else if (change === Change.Add) order[placeOf(undefined)] = first;
    else [order[first], order[second]] = [order[second]!, order[first]!];
    this.refresh();
  }
  private save(): void {
    const { robotPack, itemPack } = Cache.pack;
    const robots = [...robotPack.itemDatas, ...itemPack.getItemsByFun(ItemUtil.isRobot)];
    const places: Record<number, number> = {};
    // Each skill takes the first matching robot whose uid isn't used yet, with those in robotPack
    // tried before those in itemPack. Skill 11 at positions 1 and 2 thus gets two different
    // robots. A position whose skill no robot has is left out.
    for (const [position, skill] of Object.entries(this.order)) {
      // older plans may hold two of a kind
      const robot = robots.find(({ uid, effectEx }) => effectEx === skill && !Object.values(places).includes(uid));
      if (robot) places[Number(position)] = robot.uid;
    }
    GameProxy.robot.reqSaveMachinePosPlan(this.plan, places);
  }
}
