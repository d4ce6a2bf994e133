import type { Samples } from '#ui/samples';

export default {
  PlayerOtherWindow: ({ Cache }) => Cache.role.entityId!,
  PlayerOtherZoneWindow: ({ Cache }) => Cache.role.entityId!,
  PlayerHeroWindow: ({ Cache }) => ({ entityId: Cache.role.entityId!, roleId: Cache.player.getMaxFightRole()!.roleId }),
} satisfies Samples;
