/*
 * Lists the experience missions behind a row of filters and lets the player claim or share them.
 * The chosen filter is the view's only state of its own: a click changes it and refills the list,
 * while mission events refill it with the filter unchanged. Each cell shows progress, a claim
 * button or a share button by the mission's state, and sharing opens the menu of channels near the
 * row.
 */
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { MissionRow } from '#core/tables/t_mission';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { StageState } from '#rules/activities/stages';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  DailyExperienceTypeButton as ButtonFields,
  DailyExperienceCell as CellFields,
  DailyExperienceView as Fields,
} from '#ui/fields/DailyTasks';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { DailyTasksUtil } from '../DailyTasksUtil';
import { showProgress } from './DailyTasksCell';

/**
 * Lies below the types of the experience missions, which getTrainCfgByType takes as a request for
 * all of them.
 */
const ALL = 2;
/**
 * The keys serve as mission types for the query and as picture numbers, so 3 loads type3.png.
 * Objects list such whole-number keys in rising order, which puts the overview at index 0.
 */
const FILTERS: Record<number, string> = { [ALL]: '总览', 3: '竞技历练', 4: '战斗历练', 5: '特殊历练' };
/** Where the menu of channels opens, beside one of the visible rows. */
const MENU = { x: 480, y: 210, step: 40, rows: 4 };

export class DailyExperienceTypeButton extends ListRenderer<number, ButtonFields> {
  override setData(type: number): void {
    super.setData(type);
    this.view.txt_filterName.text = Lang.get(FILTERS[type]!);
    this.view.loader_type.url = URLManager.getImgUrl(`type${type}.png`, PackNameEnum.DailyTasks);
  }
}

/** One experience task; a claimed one can be shared. */
export class DailyExperienceCell extends ListRenderer<MissionRow, CellFields> {
  override initOptUI(): void {
    // Claims directly through the mission proxy, without the slide and the extra event that daily
    // tasks use; the view refills on CommitMission.
    this.view.btn_claim.onClick(this, () => GameProxy.mission.commitMission(this.getData()!.id));
    this.view.btn_share.onClick(this, this.share);
  }
  override setData(row: MissionRow): void {
    const { view } = this;
    // the bar may still tell of another task
    if (row !== this.getData()) view.bar_progress.title = '';
    // Must follow the comparison above, which needs the row that the cell held until now.
    super.setData(row);
    const state = DailyTasksUtil.getMissonStates(row.id);
    view.txt_task.text = row.text;
    view.list_rewards.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    view.bar_progress.visible = state === StageState.Going;
    view.btn_claim.visible = state === StageState.Claimable;
    view.img_finishedMark.visible = state === StageState.Claimed;
    view.btn_share.visible = state === StageState.Claimed;
    // The bar is hidden in the other states, so there is no progress left to draw.
    if (state !== StageState.Going) return;
    // A bar left higher by earlier data starts again at 0, so that it grows instead of shrinking.
    // From 8 with a new count of 3 it runs from 0 to 3; from 2 it goes on to 3.
    if (DailyTasksUtil.missonProess(row.id)[0] < view.bar_progress.value) view.bar_progress.value = 0;
    showProgress(view.bar_progress, row.id, true);
  }
  private share(): void {
    // Takes the index within a group of four as the row's place on the screen: index 6 gives 6 % 4
    // = 2, so y = 210 + 2 * 40 = 290.
    const y = MENU.y + (this.itemIndex % MENU.rows) * MENU.step;
    const data = { cfg: this.getData()!, x: MENU.x, y };
    ViewManager.showView(ModuleType.DailyTasks, PanelType.DaillyTasksShareView, data);
  }
}

/** The experience tasks, by their kind. */
export class DailyExperienceView extends BaseTabView<Fields> {
  private chosen = ALL;

  override initOptUI(): void {
    const { experieneTypeList, dilyExperienceList } = this.view;
    experieneTypeList.data = Object.keys(FILTERS).map(Number);
    experieneTypeList.on('clickItem', this, this.onClickItem);
    dilyExperienceList.animateType = ListAnimation.ScaleIn;
    dilyExperienceList.foldInvisibleItems = true;
  }
  override addListenerOnShow(): void {
    for (const event of [NetEventName.PlayerMissionList, NetEventName.CommitMission])
      this.addAutoNetEvent(event, this, this.fillList);
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, () => timer.callLater(this, this.fillList));
  }
  override updateAll(): void {
    this.view.experieneTypeList.selectedIndex = 0;
    this.view.dilyExperienceList.doAnimateShow();
    this.view.dilyExperienceList.scrollToView(0);
  }
  private onClickItem(): void {
    // Kept in a field because a refill by an event has no click to read the type from.
    this.chosen = this.view.experieneTypeList.selectedData as number;
    this.fillList();
  }
  private fillList(): void {
    const rows = DailyTasksUtil.getTrainCfgByType(this.chosen);
    // The rows arrive kind by kind, so the ordering here runs across all the chosen kinds at once.
    this.view.dilyExperienceList.setVirtualData(DailyTasksUtil.sortHasFinish(rows));
  }
}
