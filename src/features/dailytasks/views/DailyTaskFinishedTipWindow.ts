/*
 * Slides a banner in from the top edge, lets it stay and slides it out again. The parts form a
 * chain: a tween in, a timer, and a tween out whose end closes the window. A press or the showing
 * of a line-up screen cuts this short. Hiding clears the timer and the tweens, so that no later
 * link acts on a window already closed.
 */
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { MissionRow } from '#core/tables/t_mission';
import { root } from '#engine/interface/GRoot';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { MissionType } from '#rules/missions/MissionType';
import type { DailyTaskFinishedTipWindow as Fields } from '#ui/fields/DailyTasks';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { DailyTasksUtil } from '../DailyTasksUtil';

const SLIDE = 700;
/**
 * Counted from the start of the slide in, so the banner rests for 4000 - 700 = 3300 ms before it
 * leaves.
 */
const STAY = 4000;
/** They have their tabs where it lies. */
const LINE_UPS: readonly number[] = [ModuleType.Formation, PanelType.FormationTeamView];
/**
 * Types without an entry, daily missions among them, lead to the tab of daily tasks.
 */
const TABS: Partial<Record<number, PanelType>> = {
  [MissionType.Achievement]: PanelType.DailyAchieveView,
  [MissionType.Arena]: PanelType.DailyExperienceView,
  [MissionType.Battle]: PanelType.DailyExperienceView,
  [MissionType.Special]: PanelType.DailyExperienceView,
};

/** Slides in from above and shows a mission that was just finished; a press opens the page with its reward. */
export class DailyTaskFinishedTipWindow extends BaseWindow<Fields> {
  private row?: MissionRow;

  constructor() {
    super(PackNameEnum.DailyTasks, 'DailyTaskFinishedTipWindow', null, LayerManager.UI_Tips);
    // The window isn't centred or animated by its base class because updateAll sets its place and
    // moves it.
    Object.assign(this, { modal: false, isCenter: false, isPopup: false, isAnimateShow: false });
  }
  override initOptUI(): void {
    this.view.on('click', this, this.lead);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.ModuleShowed, this, (screen) => {
      if (LINE_UPS.includes(screen)) this.dismiss();
    });
  }
  override updateAll(row?: MissionRow): void {
    if (!row) return;
    this.row = row;
    this.view.txt_taskKind.text = DailyTasksUtil.getDailyMissionName(row.type) + Lang.get('完成');
    this.view.txt_task.text = row.text;
    // The window may still be open from an earlier mission. Dropping its tweens keeps a slide out
    // under way from closing it on the new text.
    Tween.clearAll(this);
    // Starts centred across the screen and just above its edge: a banner 90 high begins at y = -90
    // and slides to 0.
    this.setXY(Math.round((root.width - this.width) / 2), -this.height);
    Tween.to<DailyTaskFinishedTipWindow>(this, { y: 0 }, SLIDE, 'quadOut');
    timer.once(STAY, this, this.leave);
  }
  private leave(): void {
    Tween.to<DailyTaskFinishedTipWindow>(this, { y: -this.height }, SLIDE, 'quadIn', () => this.close());
  }
  private lead(): void {
    const tabType = TABS[this.row?.type ?? MissionType.Daily] ?? PanelType.DailyActivityView;
    this.close();
    ModuleUtil.goTo(ModuleType.DailyTasks, null, { tabType });
  }
  override onHide(): void {
    timer.clear(this, this.leave);
    Tween.clearAll(this);
    super.onHide();
  }
}
