/*
 * Shows the kinds of daily copies as a list and keeps at most one of them unfolded, remembered in
 * lastItem. Header presses come in through the callback in extData, and every change of the
 * unfolded row goes through open, which folds the old row before it unfolds the new one. Presses
 * on floors arrive as ClickEnterDailyCopy events and are checked against the floor before, then
 * passed on to the copy cache. Updates of copies, vip level, combat, red dots or date redraw the
 * list while the page is shown.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GuideRow } from '#core/tables/t_guide';
import type { GObject } from '#engine/interface/GObject';
import { NetEventName } from '#net/NetEventName';
import { CopyConfig } from '#rules/copies/CopyConfig';
import type { DailyCopyViewUI as Fields } from '#ui/fields/CopyHall';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { DailyCopyFightType } from './DailyCopyLvCell';
import type { DailyCopyTypeCelll } from './DailyCopyTypeCelll';

/** The daily copies. Only one kind at a time shows its floors. */
export class DailyCopyView extends BaseModule<Fields> {
  private lastItem?: DailyCopyTypeCelll;

  constructor() {
    super(null, PackNameEnum.CopyHall, 'DailyCopyViewUI');
  }
  override initOptUI(): void {
    const { copyTypeList } = this.view;
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    // Set before the data, so that the callback is there when the rows are drawn.
    copyTypeList.extData = { toggle: (cell: DailyCopyTypeCelll) => this.copyTypeChange(cell) };
    Cache.dailyCopy.updateLimitCombats();
    copyTypeList.data = Cache.dailyCopy.kinds;
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.ClickEnterDailyCopy, this, this.enterDailyCopy);
    this.addAutoNetEvent(NetEventName.CopyDataUpdate, this, this.updateListInfo);
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.updateListInfo);
    this.addAutoNetEvent(NetEventName.PlayerCombatUpdate, this, this.updateListInfo);
    this.addAutoLocalEvent(LocalEventName.UpdateDailyCopyRed, this, this.updateListInfo);
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.dateUpdateInfo);
  }
  override updateAll(data?: { index?: number } | null): void {
    const { dailyCopy } = Cache;
    // An index given by the caller replaces the remembered one, and the remembered one is used
    // otherwise.
    if (data?.index !== undefined) dailyCopy.typeIndex = data.index;
    this.updateListInfo();
    this.open(this.cells[dailyCopy.typeIndex]);
    // The remembered index may be negative; then no row is opened and the list shows its top.
    this.view.copyTypeList.scrollToView(Math.max(0, dailyCopy.typeIndex));
    this.keepStill(this.view.copyTypeList);
  }
  /** The tutorial first points at a kind, then at the button of its floor. */
  override guideTarget({ target, child }: GuideRow): GObject | null | undefined {
    if (target === 'copyTypeList') return this.lastItem ? null : undefined;
    // The tutorial counts floors from 1 and the list from 0, so child 1 asks for row 0.
    return this.lastItem?.floorButton(child - 1) ?? null;
  }
  private get cells(): DailyCopyTypeCelll[] {
    return this.view.copyTypeList.children as unknown as DailyCopyTypeCelll[];
  }

  private open(cell?: DailyCopyTypeCelll): void {
    // A missing or closed kind counts as none, so open() without a cell just folds the present
    // one.
    const next = cell?.isOpen ? cell : undefined;
    // The same row is not folded when it is opened again; expand(true) then only refreshes its
    // floors.
    if (this.lastItem !== next) this.lastItem?.expand(false);
    this.lastItem = next;
    next?.expand(true);
    if (next) this.keepStill(next.view.copyLvList);
    // Folding and unfolding change row heights. Laying out at once lets the callers scroll to the
    // right place straight afterwards.
    this.view.copyTypeList.layoutNow();
  }
  private copyTypeChange(cell: DailyCopyTypeCelll): void {
    // Has to be compared before open, which overwrites lastItem.
    const isClosing = cell === this.lastItem;
    this.open(isClosing ? undefined : cell);
    if (!isClosing) this.view.copyTypeList.scrollToView(cell.itemIndex, true, true);
  }
  /** Only the open kind shows floors. */
  private enterDailyCopy(floor: number, type: DailyCopyFightType): void {
    const { id, group } = this.lastItem!.getData()!;
    // Floor 5 needs floor 4 to have been passed. For a floor with no row before it the check is
    // skipped.
    const before = CopyConfig.getCfgByGroupFloor(group, floor - 1);
    if (before && !Cache.dailyCopy.getDailyCopyPassCost(before)) {
      notices.roll(Lang.get('请先通关上一层副本'));
      return;
    }
    const mapId = CopyConfig.getMapId(CopyConfig.getCfgByGroupFloor(group, floor)!.copyMonsterId) ?? 0;
    const isSweep = type === DailyCopyFightType.Swap;
    // A fight sets only showFormat, a sweep only backgrond and saodan. A monster without a map id
    // is entered with map 0.
    Cache.copy.enterCopy(id, mapId, floor, {
      showFormat: !isSweep,
      backgrond: isSweep,
      isSaveTip: false,
      saodan: isSweep,
    });
  }
  private dateUpdateInfo(): void {
    Cache.dailyCopy.updateLimitCombats();
    this.updateListInfo();
  }
  /** Draws all kinds again: at midnight one may close. */
  private updateListInfo(): void {
    this.view.copyTypeList.redraw();
    // Runs after the redraw, because isOpen judges the copy the row holds by then.
    if (this.lastItem && !this.lastItem.isOpen) this.open();
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.CopyHall);
  }
}
