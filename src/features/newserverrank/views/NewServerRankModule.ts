/*
 * Builds a tabbed screen in which each race owns two tabs, one for its ranking and one for its
 * targets. The panel type of a tab decides both the view class that opens and the emblem on its
 * button. When the server adds or removes an activity, the tabs are refreshed first, and a
 * deferred check then closes the screen if the race on display is no longer open.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PanelTypeName } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GComponent } from '#engine/interface/GComponent';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import type { NewServerRankTabButton as ButtonFields, Main } from '#ui/fields/NewServerRank';
import { redDots } from '#ui/hooks/redDots';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { NewServerCommonRankView } from './NewServerCommonRankView';
import { NewServerCommonTargetView } from './NewServerCommonTargetView';

/** The tab of a race, with its emblem. */
export class NewServerRankTabButton extends ListRenderer<PanelType, ButtonFields> {
  /**
   * An empty type still reaches the base class, but the title and emblem are then left as they
   * were.
   */
  override setData(type: PanelType): void {
    super.setData(type);
    if (!type) return;
    this.view.txt_tabTitle.text = PanelTypeName.getTabName(type);
    // Indexing the enum by its value gives the member's name, so the combat ranking loads
    // icon_NewServerRankCombatView.png. Renaming a member therefore means renaming its image as
    // well.
    this.view.itemImg.url = URLManager.getImgUrl(`icon_${PanelType[type]}.png`, PackNameEnum.NewServerRank);
  }
}

const DOT = { x: 110, y: 115 };
const RANKING = ['NewServerCommonRankView', NewServerCommonRankView] as const;
const TARGETS = ['NewServerCommonTargetView', NewServerCommonTargetView] as const;

/** The races of a new server, each with a ranking and with targets. */
export class NewServerRankModule extends BaseTabModule<Main> {
  /**
   * Rankings share one view class and targets another, so a new race takes two entries here and no
   * new class. The panel type is what tells the races apart.
   */
  protected override className = {
    [PanelType.NewServerRankCombatView]: RANKING,
    [PanelType.NewServerRankCombatTargetView]: TARGETS,
    [PanelType.NewServerRankHeroStarView]: RANKING,
    [PanelType.NewServerRankHeroStarTargetView]: TARGETS,
    [PanelType.NewServerRankIllustrateView]: RANKING,
    [PanelType.NewServerRankIllustrateTargetView]: TARGETS,
    [PanelType.NewServerRankConsumeView]: RANKING,
    [PanelType.NewServerRankConsumeTargetView]: TARGETS,
  } as unknown as BaseTabModule['className'];
  /**
   * Names the same button field that setData fills with the race's image.
   */
  protected override readonly emblem = 'itemImg';

  constructor() {
    super(ModuleType.NewServerRank, PackNameEnum.NewServerRank);
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.loader_bg.url = URLManager.getImgUrl('moduleBg.jpg', PackNameEnum.DailyTasks);
    this.view.loader_limitactivitieTop.url = URLManager.getImgUrl('top.jpg', PackNameEnum.LimitActivitie);
  }
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.NewServerRank, 'NewServerRankTabButton');
  }
  /** Dots stand beside the names, clear of the emblems. */
  override regComp(type: PanelType, component: GComponent): void {
    redDots.attach(type, component, DOT.x, DOT.y);
  }
  override addListenerOnShow(): void {
    for (const event of [NetEventName.AddActivity, NetEventName.DelActivity])
      this.addAutoNetEvent(event, this, this.setViewVisible);
  }
  private setViewVisible(): void {
    this.updateTabVisible();
    // races end together, and this may be called while the module is still opening
    timer.callLater(this, this.closeEnded);
  }
  /** Closes the screen when the race that it shows has ended. */
  private closeEnded(): void {
    // A null type means that no tab has been chosen yet, so there is nothing to close.
    if (this.curType === null || this.isOpenPanelType(this.curType)) return;
    notices.roll(Lang.get('该活动已结束！'));
    ViewManager.hideView(ModuleType.NewServerRank);
  }
}
