/*
 * Hosts the four palace tabs by mapping each panel type to a name and the class that runs it.
 * BaseTabModule does the work with that map; this subclass adds the argument for the help text and
 * the screen that follows on closing.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { Main } from '#ui/fields/HeroPalace';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { showHelp } from '#ui/views/help';
import { HeroDecomposPanel } from './HeroDecomposPanel';
import { HeroExchangePanel } from './HeroExchangePanel';
import { HeroFsionPanel } from './HeroFsionPanel';
import { HeroRetrunPanel } from './HeroRetrunPanel';

/** The tabs for fusing, taking apart, exchanging and returning heroes. */
export class HeroPalaceModuleView extends BaseTabModule<Main> {
  /**
   * A panel type without an entry here has no class in this module, as the panels are not
   * registered in screens.ts.
   */
  protected override className = {
    [PanelType.HeroFsionPanel]: ['HeroFsionPanel', HeroFsionPanel],
    [PanelType.HeroDecomposPanel]: ['HeroDecomposPanel', HeroDecomposPanel],
    [PanelType.HeroExchangePanel]: ['HeroExchangePanel', HeroExchangePanel],
    [PanelType.HeroRetrunPanel]: ['HeroRetrunPanel', HeroRetrunPanel],
  } as BaseTabModule['className'];

  constructor() {
    super(ModuleType.HeroPalaceModuleView, PackNameEnum.HeroPalace);
  }
  override clickDesc(): void {
    // Fusing and taking apart pass 400 to the help, exchanging and returning pass 600.
    const isShort = this.curType === PanelType.HeroFsionPanel || this.curType === PanelType.HeroDecomposPanel;
    showHelp(this.helpCfg, isShort ? 400 : 600);
  }
  /** Closes to the temple's screen, from wherever it was opened. */
  protected override goBack(): void {
    // The base class goes back first, so the temple's screen is requested last.
    super.goBack();
    ViewManager.showView(ModuleType.Home, PanelType.HomeTempleEntranceModule);
  }
}
