import { FormationCache } from '#rules/formation/FormationCache';
import { contribute } from '#ui/contribute';
import { FormationController } from './FormationController';
import { FormationProxy } from './FormationProxy';
import { FormationGrid2, FormationItem2 } from './views/FormationGrid2';
import {
  FormationCampAttrItem,
  FormationRestraintItem,
  FormationRestraintWindow,
} from './views/FormationRestraintWindow';

declare module '#net/GameProxy' {
  interface Proxies {
    formation: FormationProxy;
  }
}

contribute({
  caches: { formation: FormationCache },
  proxies: { formation: FormationProxy },
  controllers: { Formation: FormationController },
  views: { FormationRestraintWindow },
  components: { Formation: [FormationGrid2, FormationItem2, FormationCampAttrItem, FormationRestraintItem] },
});
