/*
 * Wires Valhalla into the program with its cache, proxy, controller, screens and opening
 * condition. The merged declarations give the shared cache and proxy objects their typed entries.
 * Entering a battle of this type sends the challenge request, and the screens come through a
 * dynamic import.
 */
import { enterBy } from '#battle/copies/entries';
import { Lang } from '#core/config/Lang';
import { GameProxy } from '#net/GameProxy';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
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

/**
 * Has to match the object a floor's cell passes on entering.
 */
interface Entry {
  floor: number;
  challengerType: number;
}
enterBy(CopyType.Valhalla, (_copy, { floor, challengerType }: Entry) =>
  GameProxy.spiritGodTemple.challengeCopy(floor, challengerType),
);
contribute({
  // between its activities there are no floors
  gates: {
    // Gives a truthy value while the activity is open and the reason as a text otherwise, so the
    // result isn't a plain boolean.
    SpiritGodTemple: () => ActiveTemplateUtil.isOpenActiveTemplate(ActivityType.Valhalla) || Lang.get('活动未开启'),
  },
  caches: { spiritGodTemple: SpiritGodTempleCache },
  proxies: { spiritGodTemple: SpiritGodTempleProxy },
  controllers: { SpiritGodTemple: SpiritGodTempleController },
  screens: { SpiritGodTemple: () => import('./screens') },
});
