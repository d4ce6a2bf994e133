import { HeroCache } from '#rules/heroes/HeroCache';
import { SkillCache } from '#rules/heroes/SkillCache';
import { contribute } from '#ui/contribute';
import { HeroController } from './HeroController';
import { HeroAttrItem, HeroAttrWindow } from './views/HeroAttrWindow';
import { HeroEquipItem, HeroEquipReplaceItem, HeroEquipReplaceWindow } from './views/HeroEquipPanel';
import { HeroStageList } from './views/HeroStageList';
import { HeroStarItem, HeroStarSelectWindow, HeroStarSucceedItem, HeroStarSucceedWindow } from './views/HeroStarPanel';
import {
  HeroOpenSkillWindow,
  HeroUpgradeWindow,
  HeroUpStageAttrItem,
  HeroUpStageSuccessWindow,
} from './views/stageWindows';

contribute({
  caches: { hero: HeroCache, skill: SkillCache },
  controllers: { Hero: HeroController },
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
    Common: [HeroStageList],
    Hero: [HeroUpStageAttrItem, HeroAttrItem, HeroEquipItem, HeroEquipReplaceItem, HeroStarItem, HeroStarSucceedItem],
  },
});
