import { Cache } from '#core/cache/Cache';
import { CopyConfig } from '#rules/copies/CopyConfig';

/** The copy that stands for every checkpoint of the campaign. */
const CHECKPOINT = 101;

/** The party is chosen, goes to the boss' map, and the fight begins. */
export function fightBoss(): void {
  const map = CopyConfig.getMapId(Cache.handup.tcheckpoint?.copyMonsterId ?? 0);
  if (map) Cache.copy.enterCopy(CHECKPOINT, map, undefined, true, false, false);
}
