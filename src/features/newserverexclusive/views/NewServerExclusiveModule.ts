/*
 * Builds the window that holds the offers of a new server as tabs. A table maps each panel type to
 * a component and the view class that drives it, and the base module does the switching. This
 * class adds the tab buttons and backgrounds, chooses the first tab during a lesson, and has the
 * open tab checked again when activities or the player's level change.
 */
import { PanelTypeName } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GComponent } from '#engine/interface/GComponent';
import { NetEventName } from '#net/NetEventName';
import type { Main, NewServerExclusiveTabButton as TabFields } from '#ui/fields/NewServerExclusive';
import { guide } from '#ui/hooks/guide';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { NewServerExclusiveCustomGiftView } from './customGifts';
import { NewServerExclusiveDailyView } from './dailyGifts';
import { NewServerExclusiveView } from './exclusivePacks';
import { NewServerExclusiveMonthView, NewServerExclusiveWeekView } from './periodGifts';

export class NewServerExclusiveTabButton extends ListRenderer<PanelType, TabFields> {
  override setData(type: PanelType): void {
    super.setData(type);
    this.view.txt_tabTitle.text = PanelTypeName.getTabName(type);
    // The file name comes from the name of the enum member, for example
    // icon_NewServerExclusiveWeekView.png, so renaming a member also needs a renamed image.
    this.view.loader_icon.url = URLManager.getImgUrl(`icon_${PanelType[type]}.png`, PackNameEnum.NewServerExclusive);
  }
}

/** The packs of a new server, and the daily, weekly and monthly gifts. */
export class NewServerExclusiveModule extends BaseTabModule<Main> {
  /**
   * The weekly and monthly tabs use the same component, NewServerExclusiveWeekView, with different
   * classes, so a change to its layout shows in both.
   */
  protected override className = {
    [PanelType.NewServerExclusiveView]: ['NewServerExclusiveView', NewServerExclusiveView],
    [PanelType.NewServerExclusiveDailyView]: ['NewServerExclusiveDailyView', NewServerExclusiveDailyView],
    [PanelType.NewServerExclusiveWeekView]: ['NewServerExclusiveWeekView', NewServerExclusiveWeekView],
    [PanelType.NewServerExclusiveMonthView]: ['NewServerExclusiveWeekView', NewServerExclusiveMonthView],
    [PanelType.NewServerExclusiveCustomGiftView]: [
      'NewServerExclusiveCustomGiftView',
      NewServerExclusiveCustomGiftView,
    ],
  } as BaseTabModule['className'];
  protected override readonly emblem = 'loader_icon';

  constructor() {
    super(ModuleType.NewServerExclusive, PackNameEnum.NewServerExclusive);
  }
  override initOptUI(): void {
    super.initOptUI();
    this.loadBg('top.jpg', 'topImg', PackNameEnum.LimitActivitie);
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.DailyTasks);
  }
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.NewServerExclusive, 'NewServerExclusiveTabButton');
  }
  override regComp(type: PanelType, button: GComponent): void {
    // these packs all cost money, so no red dot is needed
    if (type !== PanelType.NewServerExclusiveView) super.regComp(type, button);
  }
  /** During a lesson the daily gifts come first: one of them is free. */
  override openTab(data: TabData | null): void {
    const daily = PanelType.NewServerExclusiveDailyView;
    // A tab named by the caller wins even during a lesson, and the daily tab is chosen only while
    // it is open. With null as data in a lesson, the base class receives just the daily tab type.
    const isLesson = !data?.tabType && guide.isPointing() && this.isOpenPanelType(daily);
    super.openTab(isLesson ? { ...data, tabType: daily } : data);
  }
  override addListenerOnShow(): void {
    const { AddActivity, DelActivity, PlayerLevelUpdate } = NetEventName;
    // An activity may end while its tab is open, so the player must not be left on a tab whose
    // offer is gone.
    for (const event of [AddActivity, DelActivity, PlayerLevelUpdate])
      this.addAutoNetEvent(event, this, this.leaveEndedTab);
  }
}
