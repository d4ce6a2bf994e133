/*
 * Registers the robot feature with the UI as a side effect of being loaded. One call to contribute
 * hands over the tab with its module, the windows, and the smaller components that the windows and
 * panels are built from. Nothing is exported, so the module has to be imported for its effect
 * alone.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { contribute } from '#ui/contribute';
import { RobotEggItem, RobotFactoryItem, RobotItem, RobotSkillItem, RobotStarItem } from './views/cells';
import { RobotCoreFastTipItem, RobotCoreFastTipWindow, RobotCoreSucceedWindow } from './views/hatchingWindows';
import {
  RobotPlanItem,
  RobotPlanSelectItem,
  RobotPlanSelectWindow,
  RobotPlanWindow,
  RobotRenameWindow,
} from './views/planWindows';
import { RobotCoreRatioTipItem, RobotCoreRatioTipWindow, RobotCoreUpTipWindow } from './views/productionWindows';
import { RobotAdjustWindow, RobotSkillDropItem } from './views/RobotAdjustWindow';
import { RobotHatchWindow } from './views/RobotHatchWindow';
import { RobotModule } from './views/RobotModule';
import { RobotSelectWindow } from './views/RobotSelectWindow';
import { RobotStarWindow } from './views/RobotStarWindow';
import { RobotJianJieWindow, RobotTuJianItem, RobotTuJianTabItem, RobotTuJianWindow } from './views/RobotTuJianWindow';

// The views use shorthand properties, so the key of each window is its imported class name, and
// renaming a class renames its entry too. The components are a bare list under Robot and have no
// keys of their own.
contribute({
  tabs: { Robot: ['Main', RobotModule, PackNameEnum.Robot] },
  views: {
    RobotHatchWindow,
    RobotCoreUpTipWindow,
    RobotCoreRatioTipWindow,
    RobotCoreFastTipWindow,
    RobotCoreSucceedWindow,
    RobotTuJianWindow,
    RobotJianJieWindow,
    RobotStarWindow,
    RobotSelectWindow,
    RobotPlanWindow,
    RobotPlanSelectWindow,
    RobotRenameWindow,
    RobotAdjustWindow,
  },
  components: {
    Robot: [
      RobotEggItem,
      RobotItem,
      RobotFactoryItem,
      RobotSkillItem,
      RobotStarItem,
      RobotCoreFastTipItem,
      RobotCoreRatioTipItem,
      RobotTuJianItem,
      RobotTuJianTabItem,
      RobotPlanItem,
      RobotPlanSelectItem,
      RobotSkillDropItem,
    ],
  },
});
