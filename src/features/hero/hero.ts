import { HeroCache } from '#rules/heroes/HeroCache';
import { SkillCache } from '#rules/heroes/SkillCache';
import { contribute } from '#ui/contribute';
import { HeroController } from './HeroController';
import { HeroStageList } from './views/HeroStageList';
import {
  HeroOpenSkillWindow,
  HeroUpgradeWindow,
  HeroUpStageAttrItem,
  HeroUpStageSuccessWindow,
} from './views/stageWindows';

contribute({
  caches: { hero: HeroCache, skill: SkillCache },
  controllers: { Hero: HeroController },
  views: { HeroUpgradeWindow, HeroUpStageSuccessWindow, HeroOpenSkillWindow },
  components: { Common: [HeroStageList], Hero: [HeroUpStageAttrItem] },
});
