import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { GameProxy } from '#net/GameProxy';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { SpiritGodTempleCache } from './SpiritGodTempleCache';
import { SpiritGodTempleController } from './SpiritGodTempleController';
import { SpiritGodTempleProxy } from './SpiritGodTempleProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    spiritGodTemple: SpiritGodTempleCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    spiritGodTemple: SpiritGodTempleProxy;
  }
}

interface Entry {
  floor: number;
  challengerType: number;
}
enterBy(CopyType.Valhalla, (_copy, { floor, challengerType }: Entry) =>
  GameProxy.spiritGodTemple.challengeCopy(floor, challengerType),
);
contribute({
  // between its activities there are no floors
  gates: { SpiritGodTemple: () => !!Cache.spiritGodTemple.spiritGodTempleInfo || Lang.get('活动未开启') },
  caches: { spiritGodTemple: SpiritGodTempleCache },
  proxies: { spiritGodTemple: SpiritGodTempleProxy },
  controllers: { SpiritGodTemple: SpiritGodTempleController },
  screens: { SpiritGodTemple: () => import('./screens') },
});
