import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { Main } from '#ui/fields/Robot';
import { BaseTabView } from '#ui/views/BaseTabView';
import { openHelp } from '#ui/views/help';
import { RobotCorePanel } from './RobotCorePanel';
import { RobotFactoryPanel } from './RobotFactoryPanel';

const TABS = [PanelType.RobotCorePanel, PanelType.RobotFactoryPanel];

/** The tabs for the core, which hatches robots, and for the factory, in which they form a team. */
export class RobotModule extends BaseTabView<Main> {
  protected override className = {
    [PanelType.RobotCorePanel]: ['RobotCorePanel', RobotCorePanel],
    [PanelType.RobotFactoryPanel]: ['RobotFactoryPanel', RobotFactoryPanel],
  } as BaseTabView['className'];

  override initOptUI(): void {
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
  }
  override getTabTypes(): PanelType[] {
    return TABS;
  }
  /** `index` is the tab to open. */
  override updateAll(data?: { index?: number } | null): void {
    this.setIndex(TABS[data?.index ?? 0] ?? TABS[0]!);
  }
  override clickDesc(): void {
    openHelp(ModuleType.Robot);
  }
}
