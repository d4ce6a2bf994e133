/*
 * Joins the arena to the program when it is imported. The module declarations give Cache.arena,
 * GameProxy.arena and the arena's panels their types, and contribute registers the classes behind
 * them. The screens stay behind a dynamic import, so the views load only when that function is
 * called.
 */
import { enterBy } from '#battle/copies/entries';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { Identity } from '#net/Identity';
import { CopyType } from '#rules/copies/CopyType';
import type { ItemData } from '#rules/items/ItemData';
import { contribute } from '#ui/contribute';
import type { ModuleData } from '#ui/controllers/BaseController';
import { ArenaCache } from './ArenaCache';
import { ArenaController } from './ArenaController';
import { ArenaProxy } from './ArenaProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    arena: ArenaCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    arena: ArenaProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.ArenaCountRewardView]: { x: number; y: number; rewards: readonly ItemData[] };
    [PanelType.ArenaEntence1Panel]: ModuleData;
  }
}

// Only the rival's identity goes to the server; the full fight info waits in
// Cache.arena.enemyFightInfo until ArenaController.onEnter takes it.
enterBy(CopyType.Arena, (_copy, rival: Identity) => GameProxy.arena.challenge(rival));
contribute({
  caches: { arena: ArenaCache },
  proxies: { arena: ArenaProxy },
  controllers: { Arena: ArenaController },
  screens: { Arena: () => import('./screens') },
});
