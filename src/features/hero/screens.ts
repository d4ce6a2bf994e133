import { contribute } from '#ui/contribute';
import { HeroAttrItem, HeroAttrWindow } from './views/HeroAttrWindow';
import { HeroEquipItem, HeroEquipReplaceItem, HeroEquipReplaceWindow } from './views/HeroEquipPanel';
import { HeroModule } from './views/HeroModule';
import { HeroStarItem, HeroStarSelectWindow, HeroStarSucceedItem, HeroStarSucceedWindow } from './views/HeroStarPanel';
import {
  HeroOpenSkillWindow,
  HeroUpgradeWindow,
  HeroUpStageAttrItem,
  HeroUpStageSuccessWindow,
} from './views/stageWindows';

contribute({
  modules: { Hero: HeroModule },
  views: {
    HeroUpgradeWindow,
    HeroUpStageSuccessWindow,
    HeroOpenSkillWindow,
    HeroAttrWindow,
    HeroEquipReplaceWindow,
    HeroStarSelectWindow,
    HeroStarSucceedWindow,
  },
  components: {
    Hero: [HeroUpStageAttrItem, HeroAttrItem, HeroEquipItem, HeroEquipReplaceItem, HeroStarItem, HeroStarSucceedItem],
  },
});
