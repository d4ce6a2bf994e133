/*
 * Sets up the screen with its three tabs and draws their headings. The module hands its base class
 * a table of tab pages and the address of the cell used for the headings. Each heading cell takes
 * its title from the panel type and carries a glow while it is selected.
 */
import { PanelTypeName } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { ButtonState } from '#engine/interface/GButton';
import type { DailyTasksTypeCell as CellFields, Main } from '#ui/fields/DailyTasks';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { LayerManager } from '#ui/views/LayerManager';
import { DailyAchieveView } from './DailyAchieveView';
import { DailyActivityView } from './DailyActivityView';
import { DailyExperienceView } from './DailyExperienceView';

export class DailyTasksTypeCell extends ListRenderer<PanelType, CellFields> {
  /**
   * Made at the first selection and then kept, so that later selections only attach it again.
   */
  private glow?: UIMovieClip;

  override setData(type: PanelType): void {
    super.setData(type);
    this.view.txt_tabTitle.text = PanelTypeName.getTabName(type);
  }
  override setState(state: ButtonState): void {
    super.setState(state);
    // The base class handles the state first; then `selected`, not the state passed in, decides
    // whether the glow is attached.
    if (!this.selected) this.glow?.removeFromParent();
    else {
      this.glow ??= UIMovieManager.get(PackNameEnum.MCTabSelect);
      this.addChild(this.glow);
    }
  }
}

/** The tabs for daily tasks, achievements and experience tasks. */
export class DailyTasksModule extends BaseTabModule<Main> {
  /**
   * These panel types are also the ones that the finished-mission banner passes as tabType, so a
   * change to the keys concerns its table of tabs too.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.DailyActivityView]: ['DailyActivityView', DailyActivityView],
    [PanelType.DailyAchieveView]: ['DailyAchieveView', DailyAchieveView],
    [PanelType.DailyExperienceView]: ['DailyExperienceView', DailyExperienceView],
  };

  constructor() {
    super(ModuleType.DailyTasks, PackNameEnum.DailyTasks, 'Main', LayerManager.UI_Special2);
  }
  override initOptUI(): void {
    super.initOptUI();
    this.loadBg('moduleBg.jpg');
  }
  /**
   * The name must match the resource of the heading cell, which is registered among the feature's
   * components.
   */
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.DailyTasks, 'DailyTasksTypeCell');
  }
}
