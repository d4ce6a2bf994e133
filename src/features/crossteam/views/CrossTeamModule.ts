/*
 * Holds the three pages of the feature as tabs of one module. The module maps each panel type to
 * its view and supplies its own tab item, which shows pictures instead of text. Leaving it leads
 * to the exploration entrance on the home screen.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { Main, CrossTeamTabItem as TabFields } from '#ui/fields/CrossTeam';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { CrossTeamLobbyView } from './CrossTeamLobbyView';
import { CrossTeamMyView } from './CrossTeamMyView';
import { CrossTeamTaskView } from './CrossTeamTaskView';

const { CrossTeam } = PackNameEnum;

/** A tab whose name is a picture, one for the chosen state and one for the other. */
export class CrossTeamTabItem extends ListRenderer<PanelType, TabFields> {
  override setData(tab: PanelType, index = 0): void {
    super.setData(tab);
    // The pictures are found by the tab's position, so their numbers in the package must follow
    // the order of the tabs: the second tab takes Tab_1_0 and Tab_1_1.
    this.view.loader_up.url = URLManager.getPkgResUrl(CrossTeam, `Tab_${index}_0`);
    this.view.loader_down.url = URLManager.getPkgResUrl(CrossTeam, `Tab_${index}_1`);
  }
}

/** The tower, the player's team, and the team's tasks. */
export class CrossTeamModule extends BaseTabModule<Main> {
  /**
   * Each entry pairs the name of a view with its class, under the panel type that callers pass as
   * tabType.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.CrossTeamLobbyView]: ['CrossTeamLobbyView', CrossTeamLobbyView],
    [PanelType.CrossTeamMyView]: ['CrossTeamMyView', CrossTeamMyView],
    [PanelType.CrossTeamTaskView]: ['CrossTeamTaskView', CrossTeamTaskView],
  };

  constructor() {
    super(ModuleType.CrossTeam, CrossTeam, 'Main');
  }
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(CrossTeam, 'CrossTeamTabItem');
  }
  /**
   * The module's own way back runs first; only then is the home screen opened at the entrance the
   * player is led to.
   */
  protected override goBack(): void {
    super.goBack();
    ViewManager.showView(ModuleType.Home, PanelType.HomeExploreEntranceModule);
  }
}
