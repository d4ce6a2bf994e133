/*
 * Holds the forge's two tabs, one for equipment and one for runes. The base module is given a page
 * name and a class per panel type, and each tab button gets a red dot.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GComponent } from '#engine/interface/GComponent';
import type { Main } from '#ui/fields/Forge';
import { redDots } from '#ui/hooks/redDots';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { ForgeEquipPanel } from './ForgeEquipPanel';
import { ForgeRunePanel } from './ForgeRunePanel';

/** Where the red dots stand on the tabs. */
const DOT = { x: 198, y: 0 };

/** The tabs for equipment and for runes. */
export class ForgeModule extends BaseTabModule<Main> {
  /**
   * The first entry is the page's name in the interface package, the second the class that runs
   * it.
   */
  protected override className = {
    [PanelType.ForgeEquip]: ['ForgeEquipPanel', ForgeEquipPanel],
    [PanelType.ForgeRune]: ['ForgeRunePanelUI', ForgeRunePanel],
  } as BaseTabModule['className'];

  constructor() {
    super(ModuleType.Forge, PackNameEnum.Forge);
  }
  override regComp(type: PanelType, button: GComponent): void {
    // The panel type itself serves as the number of the dot, so a tab shows the dot registered
    // under the same value.
    redDots.attach(type, button, DOT.x, DOT.y);
  }
  override getTabItemUrls(): string[] {
    return ['TabButtonItem3', 'TabButtonItem4'].map((name) => URLManager.getCommonRes(name));
  }
}
