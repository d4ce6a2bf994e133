import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { PointerEvent2D } from '#engine/stage/Stage';
import type { ArenaEntranceView as Fields } from '#ui/fields/Arena';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { helpOf } from '#ui/views/help';
import { ArenaEntence1Panel } from './ArenaEntence1Panel';

/** The server's arena; the tournament of its best has the second tab. */
export class ArenaEntranceView extends BaseTabModule<Fields> {
  protected override className: BaseTabModule['className'] = {
    [PanelType.ArenaEntence1Panel]: ['ArenaEntence1Panel', ArenaEntence1Panel],
  };

  constructor() {
    super(ModuleType.Arena, PackNameEnum.Arena, 'ArenaEntranceView');
  }
  override getTabItemUrls(): string[] {
    return ['TabArenaItem', 'TabChampionItem'].map((name) => URLManager.getPkgResUrl(PackNameEnum.Arena, name));
  }
  /** Each tab is a contest with rules of its own. */
  override updateHelpCfg(): void {
    this.helpCfg = helpOf(this.curType === PanelType.ArenaEntence2Panel ? ModuleType.Champion : ModuleType.Arena);
  }
  override onClickCloseObj(event: PointerEvent2D): void {
    // opened over another screen, it leads back there
    const leadsHome = ViewManager.isOneIndexView(ModuleType.Arena);
    super.onClickCloseObj(event);
    if (leadsHome) ViewManager.showView(ModuleType.Home);
  }
}
