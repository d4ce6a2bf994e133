/*
 * Loading this module registers the battle bench's module, windows and list rows with the UI.
 */
import { contribute } from '#ui/contribute';
import { FightTestFormationItem, FightTestFormatView } from './FightTestFormatView';
import { FightTestModule } from './FightTestModule';
import {
  FightTestAddItem,
  FightTestHeroAttrItem,
  FightTestHeroInfo,
  FightTestSelectHeroItem,
  FightTestSelectHeroView,
  FightTestSkillItem,
  FightTestSkillView,
} from './heroWindows';
import { FightTestAtkInfoItem, FightTestAttackInfo, FightTestEditRoleView, FightTestZhanJianView } from './sideWindows';

// The shorthand keys make each class name the key of its window, so renaming a class also changes
// the name it is registered under. The row classes are grouped under their package.
contribute({
  modules: { FightTest: FightTestModule },
  views: {
    FightTestFormatView,
    FightTestSelectHeroView,
    FightTestHeroInfo,
    FightTestSkillView,
    FightTestEditRoleView,
    FightTestAttackInfo,
    FightTestZhanJianView,
  },
  components: {
    FightTest: [
      FightTestFormationItem,
      FightTestSelectHeroItem,
      FightTestHeroAttrItem,
      FightTestAddItem,
      FightTestSkillItem,
      FightTestAtkInfoItem,
    ],
  },
});
