import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GComponent } from '#engine/interface/GComponent';
import type { ArenaEntranceView as Fields } from '#ui/fields/Arena';
import { redDots } from '#ui/hooks/redDots';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { ArenaEntence1Panel } from './ArenaEntence1Panel';

/** Where the red dots stand on the tabs. */
const DOT = { x: 160, y: 0 };

/** The first tab is the server's arena, the second the tournament of its best players. */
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
  override regComp(type: PanelType, button: GComponent): void {
    redDots.attach(type, button, DOT.x, DOT.y);
  }
  /** The tab of the tournament has a help button of its own. */
  override updateSubView(): void {
    this.view.btn_desc.visible = this.curType === PanelType.ArenaEntence1Panel;
  }
}
