import { enterBy } from '#battle/copies/entries';
import type { LocalEventName } from '#core/events/LocalEventName';
import type { CopyElementPalaceRow } from '#core/tables/t_copy_element_palace';
import { GameProxy } from '#net/GameProxy';
import type { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { ElementTempleCache } from './ElementTempleCache';
import { ElementTempleController } from './ElementTempleController';
import { ElementTempleProxy } from './ElementTempleProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    elementTemple: ElementTempleCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    elementTemple: ElementTempleProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.ElementPalaceOpenFormation]: [floor: CopyElementPalaceRow];
    [NetEventName.ElementPalaceInfo]: [isChanged: boolean];
  }
}

interface Entry {
  elementType: number;
  layer: number;
}
enterBy(CopyType.RaceTemple, (_copy, { elementType, layer }: Entry) =>
  GameProxy.elementTemple.challenge(elementType, layer),
);
contribute({
  caches: { elementTemple: ElementTempleCache },
  proxies: { elementTemple: ElementTempleProxy },
  controllers: { ElementTemple: ElementTempleController },
  screens: { ElementTemple: () => import('./screens') },
});
