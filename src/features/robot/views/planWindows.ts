/*
 * Shows the robot plans of a team and lets the player assign, copy, rename or adjust them.
 * RobotPlanWindow receives a team, looks up the plan it uses and writes that to
 * Cache.robot.robotMainPlanId, which the rows, the save check and the copy window read later.
 * Lists hand the team or plan id down to their rows through extData. Changes go out through
 * GameProxy.robot and come back as events that redraw or close the windows.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { NAME_LENGTH, PLANS, POSITIONS } from '#rules/robots/robotRules';
import type {
  RobotPlanWindow as Fields,
  RobotPlanItem as ItemFields,
  RobotRenameWindow as RenameFields,
  RobotPlanSelectWindow as SelectFields,
  RobotPlanSelectItem as SlotFields,
} from '#ui/fields/Robot';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { SkillPlace } from './cells';

/**
 * An empty name falls back to the default just as a missing one does, hence || and not ??. Plan 2
 * without a name reads 方案 followed by the Chinese numeral for 2.
 */
const nameOf = (plan: number): string =>
  Cache.robot.getRobotPlanName(plan) || Lang.get('方案') + StringUtil.getChineseNum(plan);

interface Team {
  copyType: number;
  teamId: number;
}
const adjust = (plan: number): void => ViewManager.showView(ModuleType.Robot, PanelType.RobotAdjustWindow, plan);

/** A plan with its robots, and whether the team uses it. */
export class RobotPlanItem extends ListRenderer<number, ItemFields> {
  /**
   * Comes from the extData of the list on each setData, so it is set before a press can reach
   * take.
   */
  private team?: Team;

  override initOptUI(): void {
    const { list_position, btn_rename, btn_fit } = this.view;
    list_position.on('clickItem', this, () => adjust(this.getData()!));
    btn_rename.onClick(this, () =>
      ViewManager.showView(ModuleType.Robot, PanelType.RobotRenameWindow, this.getData()!),
    );
    btn_fit.onClick(this, this.take);
  }
  override setData(plan: number, _index?: number, _length?: number, team?: Team): void {
    super.setData(plan);
    const { list_position, txt_planName, btn_fit } = this.view;
    this.team = team;
    // Set before the data, so that the rows find their plan when they are drawn. The tool-tips are
    // hidden because a press on a position opens the adjust window here.
    list_position.extData = { planId: plan, hideTip: true } satisfies SkillPlace;
    list_position.data = POSITIONS;
    txt_planName.text = nameOf(plan);
    // A plan for which the cache holds no order can't be assigned.
    btn_fit.enabled = !!Cache.robot.getRobotPlanOrder(plan);
  }
  /**
   * Assigns this row's plan to the team. If it is the plan already in use, the player gets a
   * notice and no request is sent.
   */
  private take(): void {
    const { copyType, teamId } = this.team!;
    const plan = this.getData()!;
    if (plan === Cache.robot.robotMainPlanId) notices.roll(Lang.get('装配方案一致'));
    else GameProxy.robot.reqAssembleMachinePos(copyType, plan, teamId);
  }
}

/** The plan of a team, and the others that it could use. */
export class RobotPlanWindow extends BaseWindow<Fields> {
  private team!: Team;
  /**
   * The plan that the adjust button opens: the one in use at first, then the one last pressed.
   */
  private chosen = 0;

  constructor() {
    super(PackNameEnum.Robot, 'RobotPlanWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.list_threePlans.on('clickItem', this, () => (this.chosen = view.list_threePlans.selectedData as number));
    view.btn_adjustSkillOrder.onClick(this, () => adjust(this.chosen));
    view.btn_savePlanUse.onClick(this, this.save);
  }
  override addListenerOnShow(): void {
    // The event doesn't bring the team, so the one kept from the last opening is passed again.
    // This also sets the chosen plan back to the one in use.
    this.addAutoNetEvent(NetEventName.RobotFactoryInfoUpdate, this, () => this.updateAll(this.team));
  }
  override updateAll(team: Team): void {
    const { list_main, list_threePlans } = this.view;
    this.team = team;
    const used = Cache.robot.getRobotCopyPlanId(team.copyType, team.teamId);
    this.chosen = used;
    // Shared state: take compares with it and the copy window reads its source plan from it, so it
    // has to follow the team shown here.
    Cache.robot.robotMainPlanId = used;
    list_main.extData = { planId: used } satisfies SkillPlace;
    list_main.data = POSITIONS;
    list_threePlans.extData = team;
    list_threePlans.data = PLANS;
  }
  /**
   * One robot on any position is enough to save; a plan with none is refused before the window for
   * choosing a target opens.
   */
  private save(): void {
    const { robot } = Cache;
    if (POSITIONS.some((position) => robot.robotAt(robot.robotMainPlanId, position)))
      ViewManager.showView(ModuleType.Robot, PanelType.RobotPlanSelectWindow);
    else notices.roll(Lang.get('抱歉，列表为空不允许保存方案'));
  }
}

/** A plan that can be overwritten with a copy of the one in use. */
export class RobotPlanSelectItem extends ListRenderer<number, SlotFields> {
  override initOptUI(): void {
    this.view.btn_select.onClick(this, () => {
      const { robot } = Cache;
      // The source is read at the press, not when the row is drawn, so the copy has the latest
      // order. A missing order is sent as an empty object.
      const places = robot.getRobotPlanOrder(robot.robotMainPlanId);
      GameProxy.robot.reqSaveMachinePosPlan(this.getData()!, places ?? {});
    });
  }
  override setData(plan: number): void {
    super.setData(plan);
    this.view.txt_text.text = String(plan);
    this.view.txt_planName.text = nameOf(plan);
  }
}
export class RobotPlanSelectWindow extends BaseWindow<SelectFields> {
  constructor() {
    super(PackNameEnum.Robot, 'RobotPlanSelectWindow');
  }
  override addListenerOnShow(): void {
    // Closes on the event of a successful save and not on the press, so the window stays open if
    // the save doesn't succeed.
    this.addAutoLocalEvent(LocalEventName.RobotSavePlanSucceed, this, this.close);
  }
  override updateAll(): void {
    this.view.list_threeSlots.data = PLANS;
  }
}

export class RobotRenameWindow extends BaseWindow<RenameFields> {
  private plan = 0;

  constructor() {
    super(PackNameEnum.Robot, 'RobotRenameWindow');
  }
  override initOptUI(): void {
    this.view.input_newName.promptText = Lang.get('方案名最多6个字');
    this.view.btn_confirm.onClick(this, this.rename);
  }
  override updateAll(plan: number): void {
    this.plan = plan;
    // Clears what was typed for another plan, since the same window serves all of them.
    this.view.input_newName.text = '';
  }
  /**
   * Checks the trimmed name, so one of spaces alone counts as empty. A name that checkBlackWord
   * doesn't accept is not sent and leaves the window open. The 6 in the notice is plain text,
   * apart from NAME_LENGTH, and both have to change together.
   */
  private rename(): void {
    const name = this.view.input_newName.text.trim();
    if (!name) notices.roll(Lang.get('请输入方案名'));
    else if (name.length > NAME_LENGTH) notices.roll(Lang.get('方案名最多6个字'));
    else if (StringUtil.checkBlackWord(name)) {
      GameProxy.robot.reqNamedPlan(this.plan, name);
      this.close();
    }
  }
}
