/*
 * Joins the formation feature to the rest of the program. The declare blocks add its events,
 * screens and proxy to shared interfaces, so callers elsewhere get checked arguments; they leave
 * nothing at run time. contribute then registers the classes that do the work.
 */
import type { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import type { NetEventName } from '#net/NetEventName';
import { FormationCache } from '#rules/formation/FormationCache';
import type { FormationPhyleAttrInfo } from '#rules/formation/FormationPhyleAttrInfo';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { contribute } from '#ui/contribute';
import { FormationController } from './FormationController';
import { FormationProxy } from './FormationProxy';
import type { TeamViewData } from './views/FormationTeamView';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** The kind of battle whose party has changed. */
    [NetEventName.FormationUpdate]: [copyType?: number];
    [LocalEventName.FormationSelect]: [layout: number];
  }
}

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.FormationRestraintWindow]: readonly FormationPhyleAttrInfo[];
    /** The layout that is chosen now. */
    [PanelType.FormationSelectWindow]: number;
    [ModuleType.Formation]: FormationSelectInfo;
    [PanelType.FormationTeamView]: TeamViewData;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    formation: FormationProxy;
  }
}

// The keys are the names callers use, as in Cache.formation and GameProxy.formation. The screens
// are given as a dynamic import, so their code loads when the function is called.
contribute({
  caches: { formation: FormationCache },
  proxies: { formation: FormationProxy },
  controllers: { Formation: FormationController },
  screens: { Formation: () => import('./screens') },
});
