import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { TPlayerRole } from '#protocol/playerrows';
import { heroAdditions } from '#rules/heroes/heroAdditions';
import { SteleCache } from '#rules/heroes/SteleCache';
import { contribute } from '#ui/contribute';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { SteleController } from './SteleController';
import { SteleProxy } from './SteleProxy';
import type { TalentChoice } from './views/SteleTalentWindow';

declare module '#net/GameProxy' {
  interface Proxies {
    stele: SteleProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.SteleHeroUpLevelWindow]: { role: TPlayerRole; before: number };
    [PanelType.SteleTalentWindow]: TalentChoice;
  }
}

heroAdditions.stele = () => ({
  name: Lang.get('晶碑增幅等级'),
  level: `Lv.${Cache.stele.steleAttr?.level ?? 0}`,
  open() {
    const tabType = PanelType.SteleAwarenessPanel;
    if (ModuleUtil.isModuleOpen(ModuleType.Stele, tabType))
      ModuleUtil.goTo(ModuleType.Stele, null, { tabType, viewIndex: ViewIndex.One });
  },
});

contribute({
  caches: { stele: SteleCache },
  proxies: { stele: SteleProxy },
  controllers: { Stele: SteleController },
  screens: { Stele: () => import('./screens') },
});
