/*
 * Registers the Formation module, its three windows and the component classes used inside them, as
 * a side effect of being imported. It exports nothing, so an import without names is enough, as in
 * the team tests.
 */
import { contribute } from '#ui/contribute';
import { FormationGrid, FormationItem } from './views/FormationGrid';
import { FormationGrid2, FormationItem2 } from './views/FormationGrid2';
import { FormationHeroItem } from './views/FormationHeroItem';
import { FormationModule } from './views/FormationModule';
import {
  FormationCampAttrItem,
  FormationRestraintItem,
  FormationRestraintWindow,
} from './views/FormationRestraintWindow';
import { FormationArrangeItem, FormationIcon, FormationSelectWindow } from './views/FormationSelectWindow';
import { FormationTeamGridItem, FormationTeamHeroItem, FormationTeamItem } from './views/FormationTeamItem';
import { FormationTeamView } from './views/FormationTeamView';

// Modules, views and windows are keyed by name, and shorthand properties make a renamed view class
// change its key too. The components are a plain array under one key.
contribute({
  modules: { Formation: FormationModule },
  views: { FormationRestraintWindow, FormationSelectWindow, FormationTeamView },
  components: {
    Formation: [
      FormationGrid,
      FormationItem,
      FormationGrid2,
      FormationItem2,
      FormationHeroItem,
      FormationCampAttrItem,
      FormationRestraintItem,
      FormationIcon,
      FormationArrangeItem,
      FormationTeamGridItem,
      FormationTeamHeroItem,
      FormationTeamItem,
    ],
  },
});
