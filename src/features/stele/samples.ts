import type { Samples } from '#ui/samples';

export default {
  SteleHeroUpLevelWindow: ({ Cache }) => ({ role: Cache.player.getMaxFightRole()!, before: 1 }),
  SteleTalentWindow: () => ({ done: () => {} }),
} satisfies Samples;
