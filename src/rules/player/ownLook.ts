import { Cache } from '#core/cache/Cache';
import { DressType } from './DressType';
import { usualLook } from './usualLook';

/** What others see the player wear, by kind of dress. */
export function ownLook(): Record<number, number> {
  const worn = Cache.playerZone?.playerDressShow?.equipMap ?? {};
  const usual = usualLook(Cache.player.roles);
  return { ...usual, ...worn, [DressType.Avatar]: worn[DressType.Avatar] || usual[DressType.Avatar]! };
}
