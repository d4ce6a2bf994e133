/*
 * Builds the argument each window is opened with, reading the cache only when called.
 */
import type { Samples } from '#ui/samples';

export default {
  SteleHeroUpLevelWindow: ({ Cache }) => Cache.player.getMaxFightRole()!,
  SteleTalentWindow: () => ({ done: () => {} }),
} satisfies Samples;
