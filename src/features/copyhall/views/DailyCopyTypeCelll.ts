/*
 * Draws one kind of daily copy as a row with a header and a list of floors that can be unfolded. A
 * press on the header goes through the callback of the page, which decides which row unfolds and
 * then calls expand on it. Expanding changes the row's height, fetches the combat limits if they
 * are missing and fills the floors. A later setData refreshes the floors as well, but only while
 * the row is expanded.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { CopyRow } from '#core/tables/t_copy';
import { copyDailyTable } from '#core/tables/t_copy_daily';
import type { GObject } from '#engine/interface/GObject';
import type { DailyCopyTypeCelll as Fields } from '#ui/fields/CopyHall';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { isHarmless } from '#ui/parts/offers';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import type { DailyCopyLvCell } from './DailyCopyLvCell';

const FLOORS_HEIGHT = 535;
const DOT = { x: 650, y: 30 };
/**
 * Opening days by copy group, told to a player whose level suffices while the kind is closed.
 */
const DAYS = new Map([
  [204, '周一三五开放'],
  [205, '周二四六开放'],
]);

const picture = (name: string): string => URLManager.getImgUrl(`${name}.png`, PackNameEnum.CopyHall);

/** A kind of daily copy; a press on its header shows or hides the floors. */
export class DailyCopyTypeCelll extends ListRenderer<CopyRow, Fields> {
  private toggle?: (cell: DailyCopyTypeCelll) => void;

  override initOptUI(): void {
    isHarmless(this.view.clickBtn);
    this.view.clickBtn.onClick(this, this.onClickType);
    this.view.btn_add.onClick(this, this.onAddVip);
  }
  override setData(
    copy: CopyRow,
    index?: number,
    length?: number,
    page?: { toggle: DailyCopyTypeCelll['toggle'] },
  ): void {
    super.setData(copy, index, length, page);
    // Without this callback a press on an open kind unfolds nothing.
    this.toggle = page?.toggle;
    const { typeImg, loader_banner, loader_Icon, clickBtn } = this.view;
    typeImg.url = picture(`itemBg${copy.group}`);
    loader_banner.url = picture(`itemBanner${copy.group}`);
    loader_Icon.url = picture('itemIcon');
    // Only the level greys the row; a kind that is closed for another reason keeps its colours.
    this.grayed = Cache.role.level < copy.openLevel;
    RedTipUtil.setCompRedTip(clickBtn, Cache.dailyCopy.isKindRed(copy), DOT);
    if (this.isExpanded) this.setItemLvlist();
  }
  get isOpen(): boolean {
    return Cache.dailyCopy.copyTypeSelectCheck(this.getData()!);
  }
  private get isExpanded(): boolean {
    return this.view.c_select.selectedPage === 'expanded';
  }

  expand(isExpanded: boolean): void {
    // The height moves only when the state really switches. Otherwise a second expand(true) in a
    // row would add another 535 to it.
    if (isExpanded !== this.isExpanded) {
      this.view.c_select.selectedPage = isExpanded ? 'expanded' : 'collapsed';
      this.height += isExpanded ? FLOORS_HEIGHT : -FLOORS_HEIGHT;
    }
    if (!isExpanded) return;
    const { group } = this.getData()!;
    // Limits already held for this group are not asked for again here. They have to be there
    // before the floors are drawn, since each floor is judged by the combat it asks for.
    if (!Cache.dailyCopy.limitCombats.has(group)) Cache.dailyCopy.updateLimitCombat(group);
    this.setItemLvlist();
  }
  /** The fight button of a floor, for the tutorial. */
  floorButton(index: number): GObject | null {
    // Gives null when the list has no such row, and also when the floor is already passed or asks
    // for more combat than the player has.
    const floor = this.view.copyLvList.itemAt(index) as DailyCopyLvCell | null;
    return floor?.view.btnStatusCtrl.selectedPage === 'hasNotPass' ? floor.view.fightBtn : null;
  }
  private setItemLvlist(): void {
    const copy = this.getData()!;
    const { copyLvList, txt_refreshTimes, btn_add } = this.view;
    const floors = copyDailyTable.where({ copyGroup: copy.group });
    // The arrays are compared by identity: if the list already holds this very one, it is only
    // drawn again.
    if (copyLvList.data === floors) copyLvList.redraw();
    else copyLvList.data = floors;
    // the last passed floor stays visible above the next one
    const next = floors.findIndex((row) => !Cache.dailyCopy.getDailyCopyPassCost(row));
    // If rows 0 to 3 are passed, next is 4 and the list scrolls to row 3. With nothing passed,
    // next is 0 and the lower bound keeps it at row 0; with everything passed, next is -1 and the
    // last row is shown.
    copyLvList.scrollToView(next < 0 ? floors.length - 1 : Math.max(0, next - 1), false, true);
    const left = Cache.dailyCopy.haveCountNum(copy.group);
    txt_refreshTimes.text = `${Lang.get('扫荡次数：')}<font color='#58e03d'>${left}</font>`;
    // no higher level brings more
    btn_add.visible = Cache.role.vipLevel < Cache.recharge.vipMaxNum - 1;
  }

  private onClickType(): void {
    const { openLevel, group } = this.getData()!;
    // Stored before any check, so a press on a closed kind is remembered too. The page reads this
    // index when it decides which kind to unfold.
    Cache.dailyCopy.typeIndex = this.itemIndex;
    if (this.isOpen) this.toggle?.(this);
    else if (Cache.role.level < openLevel) notices.roll(`${openLevel}${Lang.get('级开启')}`);
    else notices.roll(Lang.get(DAYS.get(group) ?? ''));
  }
  private onAddVip(): void {
    ask(
      Lang.get('提升vip等级，每日都可获得免费扫荡次数（提示：vip等级越高，扫荡次数越多）'),
      () => ViewManager.showView(ModuleType.Recharge, PanelType.RechargeVipView),
      { yesLabel: Lang.get('前往查看') },
    );
  }
}
