/*
 * Holds the palace's two tabs, drawing and exchanging, and decides which screen follows when the
 * player goes back. The base class does the tab handling from the table of panel classes and the
 * icon addresses given here.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { ProphetPalaceModuleView as Fields } from '#ui/fields/ProphetPalace';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { ProphetExchangePanel } from './ProphetExchangePanel';
import { ProphetPalacePanel } from './ProphetPalacePanel';

/** The tabs for drawing cards and for exchanging heroes. */
export class ProphetPalaceModuleView extends BaseTabModule<Fields> {
  /**
   * Each panel type leads to the name of its view and the class to create for it.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.ProphetPalacePanel]: ['ProphetPalacePanel', ProphetPalacePanel],
    [PanelType.ProphetExchangePanel]: ['ProphetExchangePanel', ProphetExchangePanel],
  };

  constructor() {
    super(ModuleType.ProphetPalaceModuleView, PackNameEnum.ProphetPalace, 'ProphetPalaceModuleView');
  }
  /**
   * One icon for each of the two tabs, so a further tab needs a name here too.
   */
  override getTabItemUrls(): string[] {
    return ['TabButtonItem3', 'TabButtonItem4'].map((name) => URLManager.getCommonRes(name));
  }
  /** Always closes to the temple's screen. */
  protected override goBack(): void {
    // The base class goes back first, so the temple's entrance is opened last.
    super.goBack();
    ViewManager.showView(ModuleType.Home, PanelType.HomeTempleEntranceModule);
  }
}
