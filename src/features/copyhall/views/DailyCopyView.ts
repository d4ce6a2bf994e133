import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GuideRow } from '#core/tables/t_guide';
import type { GObject } from '#engine/interface/GObject';
import { NetEventName } from '#net/NetEventName';
import type { DailyCopyViewUI as Fields } from '#ui/fields/CopyHall';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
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
    copyTypeList.extData = { toggle: (cell: DailyCopyTypeCelll) => this.copyTypeChange(cell) };
    copyTypeList.data = Cache.dailyCopy.kinds;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.CopyDataUpdate, this, this.updateListInfo);
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.updateListInfo);
    this.addAutoNetEvent(NetEventName.PlayerCombatUpdate, this, this.updateListInfo);
    this.addAutoLocalEvent(LocalEventName.UpdateDailyCopyRed, this, this.updateListInfo);
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.dateUpdateInfo);
  }
  override updateAll(data?: { index?: number } | null): void {
    const { dailyCopy } = Cache;
    dailyCopy.updateLimitCombats();
    if (data?.index !== undefined) dailyCopy.typeIndex = data.index;
    this.updateListInfo();
    this.open(this.cells[dailyCopy.typeIndex]);
    this.view.copyTypeList.scrollToView(Math.max(0, dailyCopy.typeIndex));
  }
  /** The tutorial first points at a kind, then at the button of its floor. */
  override guideTarget({ target, child }: GuideRow): GObject | null | undefined {
    if (target === 'copyTypeList') return this.lastItem ? null : undefined;
    return this.lastItem?.floorButton(child - 1) ?? null;
  }
  private get cells(): DailyCopyTypeCelll[] {
    return this.view.copyTypeList.children as unknown as DailyCopyTypeCelll[];
  }

  private open(cell?: DailyCopyTypeCelll): void {
    const next = cell?.isOpen ? cell : undefined;
    if (this.lastItem !== next) this.lastItem?.expand(false);
    this.lastItem = next;
    next?.expand(true);
    this.view.copyTypeList.layoutNow();
  }
  private copyTypeChange(cell: DailyCopyTypeCelll): void {
    const isClosing = cell === this.lastItem;
    this.open(isClosing ? undefined : cell);
    Cache.dailyCopy.typeIndex = cell.itemIndex;
    if (!isClosing) this.view.copyTypeList.scrollToView(cell.itemIndex, true, true);
  }
  private dateUpdateInfo(): void {
    Cache.dailyCopy.updateLimitCombats();
    this.updateListInfo();
  }
  /** Draws all kinds again: at midnight one may close. */
  private updateListInfo(): void {
    this.view.copyTypeList.redraw();
    if (this.lastItem && !this.lastItem.isOpen) this.open();
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.CopyHall);
  }
}
