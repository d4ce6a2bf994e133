/*
 * Announces the feature to the rest of the program. The declarations add its cache, proxy, event
 * and window arguments to shared interfaces, and the calls at the end register the classes behind
 * them. The views are given as a function with a dynamic import, so their code is loaded only when
 * that function is called.
 */
import { enterBy } from '#battle/copies/entries';
import type { LocalEventName } from '#core/events/LocalEventName';
import type { PanelType } from '#core/screens/PanelType';
import type { CopyStarConquerRow } from '#core/tables/t_copy_star_conquer';
import { GameProxy } from '#net/GameProxy';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { CrossTeamCache, type MemberOptions } from './CrossTeamCache';
import { CrossTeamController } from './CrossTeamController';
import { CrossTeamProxy } from './CrossTeamProxy';

/**
 * Exists for the type checker only and leaves no code behind; without it Cache.crossTeam would not
 * compile elsewhere.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    crossTeam: CrossTeamCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    crossTeam: CrossTeamProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.CrossTeamShowOptPanel]: [options: MemberOptions];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.CrossTeamFloorDetailWindow]: CopyStarConquerRow;
    [PanelType.CrossTeamSweepWindow]: CopyStarConquerRow;
    /** The tab to open. */
    [PanelType.CrossTeamRankWindow]: number;
  }
}

// The challenge takes no arguments, so neither the copy nor the floor is sent along with it.
enterBy(CopyType.TeamExpedition, () => GameProxy.crossTeam.challenge());
contribute({
  caches: { crossTeam: CrossTeamCache },
  proxies: { crossTeam: CrossTeamProxy },
  controllers: { CrossTeam: CrossTeamController },
  screens: { CrossTeam: () => import('./screens') },
});
