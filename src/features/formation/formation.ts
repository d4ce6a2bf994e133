import type { PanelType } from '#core/screens/PanelType';
import { FormationCache } from '#rules/formation/FormationCache';
import { contribute } from '#ui/contribute';
import { FormationController } from './FormationController';
import { FormationProxy } from './FormationProxy';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.FormationRestraintWindow]: { phyles: number[] };
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    formation: FormationProxy;
  }
}

contribute({
  caches: { formation: FormationCache },
  proxies: { formation: FormationProxy },
  controllers: { Formation: FormationController },
  screens: { Formation: () => import('./screens') },
});
