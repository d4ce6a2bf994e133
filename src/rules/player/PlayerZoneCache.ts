import { CacheBase } from '#core/cache/CacheBase';
import type { SPlayerDressShow } from '#protocol/player';

declare module '#core/cache/Cache' {
  interface Caches {
    playerZone: PlayerZoneCache;
  }
}

/** Avatars, frames, titles and medals of the player. */
export class PlayerZoneCache extends CacheBase {
  playerDressShow?: SPlayerDressShow;

  isCanDress(id: number): boolean {
    return id in (this.playerDressShow?.activeMap ?? {});
  }
}
