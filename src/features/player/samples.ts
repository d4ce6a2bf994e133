import type { Samples } from '#ui/samples';

export default {
  PlayerOtherWindow: ({ Cache }) => Cache.role.entityId!,
} satisfies Samples;
