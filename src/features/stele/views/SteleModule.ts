/*
 * Holds the stele's three tabs and the button for the magic window. The base class gets the panels
 * as a map from panel type to view name and class, and each panel then does its own drawing and
 * listening.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { Main } from '#ui/fields/Stele';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { SteleAwarenessPanel } from './SteleAwarenessPanel';
import { SteleMatrixPanel } from './SteleMatrixPanel';
import { StelePotentialPanel } from './StelePotentialPanel';

/** The stele: the five best heroes raise the level of others. */
export class SteleModule extends BaseTabModule<Main> {
  /**
   * The keys are the panel types by which a tab is asked for, as stele.ts does with tabType. Each
   * pair gives the view's name and the class for it.
   */
  protected override className = {
    [PanelType.SteleMatrixPanel]: ['SteleMatrixPanel', SteleMatrixPanel],
    [PanelType.SteleAwarenessPanel]: ['SteleAwarenessPanel', SteleAwarenessPanel],
    [PanelType.StelePotentialPanel]: ['StelePotentialPanel', StelePotentialPanel],
  } as BaseTabModule['className'];

  constructor() {
    super(ModuleType.Stele, PackNameEnum.Stele);
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.btn_magic.onClick(this, () => ViewManager.showView(ModuleType.Stele, PanelType.SteleMagicWindow));
  }
  /**
   * Depends on the current tab: the magic button is hidden on the potential panel and shown on the
   * other two.
   */
  override updateSubView(): void {
    this.view.btn_magic.visible = this.curType !== PanelType.StelePotentialPanel;
  }
}
