/*
 * Draws a daily mission or an achievement with its rewards, its progress and the button that fits
 * its state, and carries out the claim. The claim runs in a fixed order: the cell slides out, its
 * row leaves the list, and then the request is sent. The progress helper stands apart from the
 * class because the experience cells use it too.
 */
import type { MissionRow } from '#core/tables/t_mission';
import { StringUtil } from '#core/values/StringUtil';
import type { GProgressBar } from '#engine/interface/GProgressBar';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { StageState } from '#rules/activities/stages';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { DailyTasksCell as Fields, DailyTasksReworldCell as RewardFields } from '#ui/fields/DailyTasks';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { goToWhere, leadsSomewhere } from '#widgets/goToWhere';
import { DailyTasksUtil } from '../DailyTasksUtil';

const GROWTH = 800;
const SLIDE = 200;

export class DailyTasksReworldCell extends ListRenderer<ItemData, RewardFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.baseItem.setData(item);
  }
}

/** Shows a mission's progress; the first time the bar grows to it. */
export function showProgress(bar: GProgressBar, id: number, grows: boolean): void {
  const [current, target] = DailyTasksUtil.missonProess(id);
  const text = `${StringUtil.formatNumber3(current)}/${StringUtil.formatNumber3(target)}`;
  const write = (): void => {
    bar.title = text;
  };
  // Set before the value, so that the count is measured against this mission's goal and not
  // against that of a row shown earlier.
  bar.max = target;
  if (grows) bar.tweenValue(current, GROWTH, write);
  else {
    bar.value = current;
    write();
  }
}

/** One daily task or achievement. */
export class DailyTasksCell extends ListRenderer<MissionRow, Fields> {
  private wasShown = false;
  private isSliding = false;

  override initOptUI(): void {
    this.view.btn_go.onClick(this, () => goToWhere(this.getData()!.id));
    this.view.btn_claim.onClick(this, this.claim);
  }
  override setData(row: MissionRow): void {
    super.setData(row);
    const { view } = this;
    const state = DailyTasksUtil.getMissonStates(row.id);
    view.txt_task.text = row.text;
    view.list_rewards.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    view.bar_progress.visible = state !== StageState.Claimed;
    // A mission under way gets the button only if there is a place to lead the player to.
    view.btn_go.visible = state === StageState.Going && leadsSomewhere(row.id);
    view.btn_claim.visible = state === StageState.Claimable;
    view.img_finishedMark.visible = state === StageState.Claimed;
    // The flag belongs to the cell, not to the row: only the first setData lets the bar grow, and
    // later ones set it at once, even for another mission.
    if (state !== StageState.Claimed) showProgress(view.bar_progress, row.id, !this.wasShown);
    this.wasShown = true;
  }

  /** The row slides out, and the others close up. The list's next news bring it back in its new place. */
  private claim(): void {
    // A second press during the slide would start from a shifted x and claim the same mission
    // twice.
    if (this.isSliding) return;
    // Row, list and x are taken before the slide, since a refill may give the cell another row
    // before it ends.
    const row = this.getData()!;
    const list = this.benloneList;
    const { x } = this;
    this.isSliding = true;
    Tween.to<DailyTasksCell>(this, { x: x - this.width }, SLIDE, 'linear', () => {
      this.isSliding = false;
      // Put back before the list is refilled, because the same cell may then show the next row.
      this.x = x;
      // Removes the row by identity. Without a list this step is skipped, but the claim still goes
      // out.
      list?.setVirtualData(list.data?.filter((each) => each !== row) ?? null);
      GameProxy.daily.claimTask(row.id);
    });
  }
}
