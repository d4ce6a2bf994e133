/*
 * Supplies example arguments for opening four of the player's windows; being functions, they read
 * `Cache` only when called.
 */
import type { Samples } from '#ui/samples';

export default {
  PlayerLevelUpWindow: () => ({ preLevel: 29, level: 30 }),
  PlayerOtherWindow: ({ Cache }) => Cache.role.entityId!,
  PlayerOtherZoneWindow: ({ Cache }) => Cache.role.entityId!,
  PlayerHeroWindow: ({ Cache }) => ({ entityId: Cache.role.entityId!, roleId: Cache.player.getMaxFightRole()!.roleId }),
} satisfies Samples;
