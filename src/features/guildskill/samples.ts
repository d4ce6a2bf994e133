/*
 * Supplies sample opening arguments for the reset window: career 1 at level 8.
 */
import type { Samples } from '#ui/samples';

export default {
  ResetSkillWindow: () => ({ career: 1, level: 8 }),
} satisfies Samples;
