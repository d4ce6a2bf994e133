import { contribute } from '#ui/contribute';
import { FormationGrid2, FormationItem2 } from './views/FormationGrid2';
import { FormationModule } from './views/FormationModule';
import {
  FormationCampAttrItem,
  FormationRestraintItem,
  FormationRestraintWindow,
} from './views/FormationRestraintWindow';

contribute({
  modules: { Formation: FormationModule },
  views: { FormationRestraintWindow },
  components: { Formation: [FormationGrid2, FormationItem2, FormationCampAttrItem, FormationRestraintItem] },
});
