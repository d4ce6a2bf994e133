/*
 * Ties the stele to the rest of the client while the module is being imported. It extends the
 * shared proxy and window types, adds an entry to the hero additions and one to the hero places,
 * and registers cache, proxy, controller and screens. The screens are given as a function, so the
 * views load when it is called.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Paramas } from '#core/run/Paramas';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { GameProxy } from '#net/GameProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { heroAdditions } from '#rules/heroes/heroAdditions';
import { heroPlaces } from '#rules/heroes/heroPlaces';
import { SteleCache } from '#rules/heroes/SteleCache';
import { Oper, restHours } from '#rules/heroes/stele';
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
/**
 * Gives the type of the argument that showView takes for each of these windows.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.SteleHeroUpLevelWindow]: TPlayerRole;
    [PanelType.SteleTalentWindow]: TalentChoice;
  }
}

heroAdditions.stele = () => {
  const { steleAttr } = Cache.stele;
  // There is no entry until the attributes have arrived, nor while isBanShu is set.
  if (!steleAttr || Paramas.getParam('isBanShu')) return undefined;
  return {
    name: Lang.get('晶碑增幅等级'),
    level: `Lv.${steleAttr.level}`,
    open() {
      const tabType = PanelType.SteleAwarenessPanel;
      if (ModuleUtil.isModuleOpen(ModuleType.Stele, tabType))
        ModuleUtil.goTo(ModuleType.Stele, null, { tabType, viewIndex: ViewIndex.One });
    },
  };
};

heroPlaces.push({
  why: '英雄正在意识网络中',
  has: (roleId) => Cache.stele.isRoleInSlot(roleId),
  // The slot is looked up when the player agrees, not when he is asked, and the hero must still be
  // in one then. Without consent nothing is sent and free isn't passed on.
  recall(roleId, free) {
    const question = Lang.get('该英雄在意识网络中，是否强制下阵并选中？槽位将休息{0}小时。', restHours());
    const agreed = (): void =>
      GameProxy.stele.operSteleSquad(roleId, Cache.stele.getSlotByRoleId(roleId)!.slot, Oper.TakeOut, free);
    notices.ask(question, Lang.get('强制下阵'), agreed, Lang.get('再考虑下'));
  },
});

contribute({
  caches: { stele: SteleCache },
  proxies: { stele: SteleProxy },
  controllers: { Stele: SteleController },
  screens: { Stele: () => import('./screens') },
});
