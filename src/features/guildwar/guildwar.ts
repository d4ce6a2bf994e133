/*
 * Joins the guild war to the rest of the program when it is imported. The declarations add its
 * cache, proxy, event and window arguments to the shared types, and contribute registers the
 * matching classes at run time. The handler given to enterBy sends the challenge that the
 * controller passed to enterCopy.
 */
import { enterBy } from '#battle/copies/entries';
import type { LocalEventName } from '#core/events/LocalEventName';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SGuildBattleNodeInfo } from '#protocol/guildbattle';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { GuildWarCache } from './GuildWarCache';
import { GuildWarController } from './GuildWarController';
import { GuildWarProxy } from './GuildWarProxy';

/**
 * Declarations add types alone; the key must also appear in contribute below, or Cache.guildWar
 * would type-check and yet be missing.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    guildWar: GuildWarCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    guildWar: GuildWarProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.GuildWarChallenge]: [challenge: Challenge];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.GuildWarChallengeWindow]: SGuildBattleNodeInfo;
    [PanelType.GuildWarDefanseLogWindow]: { nodeInfo: SGuildBattleNodeInfo; isMy: boolean };
  }
}
/** A stronghold, and how many stars to fight for; 0 for a destroyed one. */
export interface Challenge {
  index: number;
  star: number;
}

enterBy(CopyType.GuildWar, (_copy, { index, star }: Challenge) => GameProxy.guildWar.challenge(index, star));
// The views come through a dynamic import, so they are loaded when first asked for. A static
// import would pull them in at once.
contribute({
  caches: { guildWar: GuildWarCache },
  proxies: { guildWar: GuildWarProxy },
  controllers: { GuildWar: GuildWarController },
  screens: { GuildWar: () => import('./screens') },
});
