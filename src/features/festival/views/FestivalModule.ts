/*
 * Switches between a grid of cards and the page of one festival event. The visibility of the grid
 * is the state that tells the two apart: opening a page hides it, showGrid brings it back, and
 * goBack reads it to decide whether to leave the page or the whole module. When activities are
 * added or removed, a page whose event has ended gives way to the grid, and the module hides
 * itself once none of its tabs is open.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PanelTypeName } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import type { FestivalBtnItem as ButtonFields, Main } from '#ui/fields/Festival';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { FestivalEvocationWindow } from './FestivalEvocationWindow';
import { FestivalLuckDogGiftWindow, FestivalPartGiftWindow } from './packPages';
import {
  FestivalEvocationTargetWindow,
  FestivalHeroWindow,
  FestivalRechargeWindow,
  FestivalSignWindow,
} from './stepPages';

/** A card of the hall, with picture and name of its page. */
export class FestivalBtnItem extends ListRenderer<PanelType, ButtonFields> {
  override setData(type: PanelType): void {
    super.setData(type);
    // A card may be set without a type; the base class still takes note of it, but nothing is
    // drawn.
    if (!type) return;
    // the only page whose tab has no name
    const isTarget = type === PanelType.FestivalEvocationTargetWindow;
    this.title = isTarget ? Lang.get('召唤目标') : PanelTypeName.getTabName(type);
    // Looking up the enum by its value gives the page's name, so the picture for the login page is
    // icon_FestivalSignWindow.png. A new page needs a picture named in the same way.
    this.view.loader_icon.url = URLManager.getImgUrl(`icon_${PanelType[type]}.png`, PackNameEnum.Festival);
  }
}

/** The festival's hall: a grid of cards. The page of a chosen card covers the grid until it is closed. */
export class FestivalModule extends BaseTabModule<Main> {
  /**
   * Pairs each page with the name and the class of its view. The names are also the keys of
   * festivalPages, which supplies the gates, so a page that is renamed or added has to be changed
   * in both places.
   */
  protected override className = {
    [PanelType.FestivalPartGiftWindow]: ['FestivalPartGiftWindow', FestivalPartGiftWindow],
    [PanelType.FestivalLuckDogGiftWindow]: ['FestivalLuckDogGiftWindow', FestivalLuckDogGiftWindow],
    [PanelType.FestivalRechargeWindow]: ['FestivalRechargeWindow', FestivalRechargeWindow],
    [PanelType.FestivalSignWindow]: ['FestivalSignWindow', FestivalSignWindow],
    [PanelType.FestivalHeroWindow]: ['FestivalHeroWindow', FestivalHeroWindow],
    [PanelType.FestivalEvocationWindow]: ['FestivalEvocationWindow', FestivalEvocationWindow],
    [PanelType.FestivalEvocationTargetWindow]: ['FestivalEvocationTargetWindow', FestivalEvocationTargetWindow],
  } as BaseTabModule['className'];

  constructor() {
    super(ModuleType.Festival, PackNameEnum.Festival);
  }
  override initOptUI(): void {
    super.initOptUI();
    // The background is taken from the package of the daily tasks, not from the festival's own.
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.DailyTasks);
  }
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.Festival, 'FestivalBtnItem');
  }
  override addListenerOnShow(): void {
    for (const event of [NetEventName.AddActivity, NetEventName.DelActivity])
      this.addAutoNetEvent(event, this, this.setViewVisible);
  }
  override updateAll(): void {
    this.view.c_festival.selectedPage = Cache.festival.isRunning ? 'running' : 'none';
  }

  // ---- grid and page

  override openTab(data: TabData | null): void {
    const asked = data?.tabType;
    // A request for a page that isn't open ends in the grid, so the player still lands in the hall
    // when the event is over.
    if (asked && this.isOpenPanelType(asked, true)) this.setIndex(asked, data);
    else this.showGrid();
  }
  override updateSubView(): void {
    // The chosen page takes the grid's place. Without this line goBack would believe that the grid
    // is showing and leave the module.
    this.view.viewGroup.visible = false;
  }
  private showGrid(): void {
    // The page is left before the grid appears, and index -1 then clears the selection, so no card
    // stays marked.
    this.tabs.leave();
    this.tabs.buttons.setSelectedIndex(-1);
    this.view.viewGroup.visible = true;
  }
  protected override goBack(): void {
    // From a page the first step back leads to the grid; only from there does the base class take
    // over.
    if (this.view.viewGroup.visible) super.goBack();
    else this.showGrid();
  }

  /** When the running events change: a page whose event is over says so and closes. */
  private setViewVisible(): void {
    this.updateAll();
    this.updateTabVisible();
    // Without a current page there is nothing to close, so the notice appears only to a player
    // whose own page has ended, not to one looking at the grid.
    if (this.curType !== null && !this.isOpenPanelType(this.curType)) {
      notices.roll(Lang.get('该活动已结束！'));
      this.showGrid();
    }
    // this may be called while the module is still opening
    if (!this.tabs.types.some((type) => this.isOpenPanelType(type)))
      timer.callLater(this, () => ViewManager.hideView(ModuleType.Festival));
  }
}
