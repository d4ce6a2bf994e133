import { FormationCache } from '#rules/formation/FormationCache';
import { contribute } from '#ui/contribute';
import { FormationController } from './FormationController';
import { FormationProxy } from './FormationProxy';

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
