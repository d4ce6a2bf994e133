/*
 * Ties the boss feature into the program: its cache, proxy, controller and screens, the types of
 * their arguments, and the way into the battle. Loading the module is enough, since enterBy and
 * contribute run at once, while the views wait behind a dynamic import.
 */
import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SMagicFieldRankNode } from '#protocol/magicfield';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { MagicBossCache } from './MagicBossCache';
import { MagicBossController } from './MagicBossController';
import { MagicBossProxy } from './MagicBossProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    magic: MagicBossCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    magic: MagicBossProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /**
     * A tuple, so the ranking has to come first and the boss's number second.
     */
    [PanelType.MagicBossRankWindow]: [ranking: SMagicFieldRankNode[], type: number];
    /** The number of the boss. */
    [PanelType.MagicBossRewardWindow]: number;
    /** `isBack`: after a battle the screen opens as it was left. */
    [ModuleType.MagicBoss]: { isBack?: boolean };
  }
}

// The boss is read when the battle is entered, not at registration. The module keeps currMagicType
// at the boss on display.
enterBy(CopyType.MagicField, () => GameProxy.magic.challengeCopy(Cache.magic.currMagicType));
contribute({
  caches: { magic: MagicBossCache },
  proxies: { magic: MagicBossProxy },
  controllers: { MagicBoss: MagicBossController },
  screens: { MagicBoss: () => import('./screens') },
});
