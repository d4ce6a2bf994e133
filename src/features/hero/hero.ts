import type { PanelType } from '#core/screens/PanelType';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroCache } from '#rules/heroes/HeroCache';
import { SkillCache } from '#rules/heroes/SkillCache';
import type { SkillInfo } from '#rules/heroes/SkillConfig';
import { contribute } from '#ui/contribute';
import { HeroController } from './HeroController';
import type { HeroEquipReplaceWindow } from './views/HeroEquipPanel';
import { HeroStageList } from './views/HeroStageList';
import type { HeroStarSelectWindow, HeroStarSucceedWindow } from './views/HeroStarPanel';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.HeroStarSucceedWindow]: Parameters<HeroStarSucceedWindow['updateAll']>[0];
    [PanelType.HeroUpgradeWindow]: { role: TPlayerRole };
    [PanelType.HeroUpStageSuccessWindow]: { role: TPlayerRole };
    [PanelType.HeroAttrWindow]: { role: TPlayerRole };
    [PanelType.HeroOpenSkillWindow]: { skill: SkillInfo };
    [PanelType.HeroEquipReplaceWindow]: Parameters<HeroEquipReplaceWindow['updateAll']>[0];
    [PanelType.HeroStarSelectWindow]: Parameters<HeroStarSelectWindow['updateAll']>[0];
  }
}

contribute({
  caches: { hero: HeroCache, skill: SkillCache },
  controllers: { Hero: HeroController },
  screens: { Hero: () => import('./screens') },
  components: { Common: [HeroStageList] },
});
