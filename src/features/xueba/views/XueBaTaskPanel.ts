/*
 * Shows the missions of the current pass for one period, with progress, a way to their place in
 * the game and a claim button. The shared panel filters the mission table by the pass's mission
 * type and its own period, and the two subclasses differ in that period alone. Mission events fill
 * the list again, and each item derives its state anew from MissionUtil.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { StringUtil } from '#core/values/StringUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { StageState } from '#rules/activities/stages';
import { Period } from '#rules/missions/conditions';
import { MissionUtil } from '#rules/missions/MissionUtil';
import type { XueBaTaskItem as CellFields, XueBaDayTaskPanel as Fields } from '#ui/fields/XueBa';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { goToWhere, leadsSomewhere } from '#widgets/goToWhere';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { passKinds } from '../passKinds';

/**
 * Translates a mission's state into the page of c_state; the literal names also let setData
 * compare against them.
 */
const PAGES = {
  [StageState.Going]: 'locked',
  [StageState.Claimable]: 'claimable',
  [StageState.Claimed]: 'claimed',
} as const;

export class XueBaTaskItem extends ListRenderer<MissionRow, CellFields> {
  override initOptUI(): void {
    // The row is fetched at the tap, not captured here, because initOptUI runs before the item has
    // its data.
    this.view.btn_go.onClick(this, () => goToWhere(this.getData()!.id));
    this.view.btn_claim.onClick(this, () => GameProxy.mission.commitMission(this.getData()!.id));
  }
  override setData(row: MissionRow): void {
    super.setData(row);
    const { view } = this;
    const state = PAGES[MissionUtil.stateOf(row.id)];
    const current = StringUtil.formatNumber(MissionUtil.getShownCount(row.id));
    const target = StringUtil.formatNumber(MissionUtil.getTargetCompleteCount(row.id));
    // Colours just the current count, red while the mission is going on and green from the moment
    // it can be claimed.
    const color = state === 'locked' ? '#ff4f4f' : '#58e03d';
    view.c_state.selectedPage = state;
    // Missions that lead nowhere lose their button whatever their state.
    view.btn_go.visible = leadsSomewhere(row.id);
    view.txt_count.text = String(row.points);
    view.txt_desc.text = `${row.text}(<font color='${color}'>${current}</font>/${target})`;
    RedTipUtil.setCompRedTip(view.btn_claim, state === 'claimable');
  }
}

/** The daily and weekly missions of a pass. */
class XueBaTaskPanel extends BaseTabView<Fields> {
  protected period = Period.Daily;

  override initOptUI(): void {
    this.view.list_missions.animateType = ListAnimation.FlyUp;
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, () => timer.callLater(this, this.fillList));
    this.addAutoLocalEvent(LocalEventName.FriendSendGiftLeftUpdate, this, this.fillList);
  }
  /**
   * The entry animation is played here only; updates through fillList swap the rows without it.
   */
  override updateAll(): void {
    this.fillList();
    this.view.list_missions.doAnimateShow();
  }
  /**
   * Looks up the mission type each time, so the list follows the pass that is currently shown.
   * Rows of other periods are left to the sibling tab.
   */
  private fillList(): void {
    const type = passKinds[Cache.xueba.currType]!.missions;
    const rows = missionTable.where({ type }).filter(({ period }) => period === this.period);
    this.view.list_missions.data = MissionUtil.inOrder(rows);
  }
}
/**
 * Adds nothing, but gives the daily tab a class of its own next to the weekly one.
 */
export class XueBaDayTaskPanel extends XueBaTaskPanel {}
export class XueBaWeekTaskPanel extends XueBaTaskPanel {
  /**
   * Replaces the base value once the base constructor is done, which is early enough because
   * fillList reads it later.
   */
  protected override period = Period.Weekly;
}
