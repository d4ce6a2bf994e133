/*
 * Draws one floor of the tower as passed, next or locked by comparing its number with the highest
 * passed floor, and opens the challenge window when clicked. The scroll panel reuses these items
 * for changing floors, so setData has to set or clear whatever an earlier floor left behind.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { CopyTowerRow } from '#core/tables/t_copy_tower';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownLook } from '#rules/player/ownLook';
import type { TrialTowerItem as Fields } from '#ui/fields/TrialTower';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { ViewManager } from '#ui/ViewManager';

const GLOW = 'MovieClip_djjr';
const GLOW_AT = [-86, -41] as const;

/** A floor of the tower. */
export class TrialTowerItem extends ListRenderer<CopyTowerRow | undefined, Fields> {
  /**
   * Built when the item first shows the next floor, then kept and attached again as needed.
   */
  private glow?: UIMovieClip;

  override initOptUI(): void {
    this.on('click', this, this.open);
  }
  override setData(row: CopyTowerRow | undefined): void {
    super.setData(row);
    this.visible = !!row;
    // Taken off before any case is chosen, since the item may have shown the next floor until now;
    // showEntrance puts it back.
    this.glow?.removeFromParent();
    if (!row) return;
    const { c_floor, txt_floor } = this.view;
    const { passLayer } = Cache.trailTower;
    txt_floor.text = `${Lang.get('第')}${row.floor}${Lang.get('层')}`;
    // With 12 as the highest passed floor, 1 to 12 are passed and 12 alone may offer a sweep, 13
    // is next, and 14 upwards are locked.
    if (row.floor <= passLayer) {
      c_floor.selectedPage = 'passed';
      this.showSweep(row.floor === passLayer);
    } else if (row.floor === passLayer + 1) {
      c_floor.selectedPage = 'next';
      this.showEntrance();
    } else {
      c_floor.selectedPage = 'locked';
      this.showReward(row);
    }
  }
  /** Shows at the highest passed floor how often it can still be swept. */
  private showSweep(isBest: boolean): void {
    const { c_show, c_pos, txt_diamondNum, diamondIcon } = this.view;
    const { baseInfo, price } = Cache.trailTower;
    const challenge = baseInfo?.challenge ?? 0;
    // A sweep is offered while entries are left or another can be bought; otherwise the page is
    // 'none' and the price text below does not matter.
    c_show.selectedPage = isBest && (challenge > 0 || price !== undefined) ? 'sweep' : 'none';
    c_pos.selectedPage = challenge > 0 ? 'free' : 'diamonds';
    diamondIcon.visible = challenge <= 0;
    txt_diamondNum.text =
      challenge > 0 ? `${Lang.get('扫荡剩余')}${challenge}${Lang.get('次')}` : `${price}${Lang.get('扫荡')}`;
  }
  private showEntrance(): void {
    const { c_show, avatar, btn_enter2 } = this.view;
    c_show.selectedPage = 'enter';
    avatar.look = ownLook();
    this.glow ??= UIMovieManager.get(PackNameEnum.TrialTower, ...GLOW_AT, 1, 1, GLOW);
    btn_enter2.addChild(this.glow);
  }
  private showReward({ firstRewards }: CopyTowerRow): void {
    // Only the first item of the first-victory rewards is previewed.
    const [first] = RewardUtil.parseConsumeToItemDatas(firstRewards);
    this.view.c_show.selectedPage = first ? 'reward' : 'none';
    if (first) this.view.firstBaseItem.setData(first);
  }
  private open(): void {
    const floor = this.getData()?.floor ?? 0;
    // Floor 0 and empty items do not open, nor does anything before the base info has arrived. The
    // next floor is the highest that can be opened.
    if (!floor || !Cache.trailTower.baseInfo || floor > Cache.trailTower.passLayer + 1) return;
    ViewManager.showView(ModuleType.TrialTower, PanelType.TrialTowerChallengeWindow, floor);
  }
}
