/*
 * Supplies sample opening arguments for the ranking window, with the other rankings shown too.
 */
import type { Samples } from '#ui/samples';

export default {
  GuildCopyRankRewardWindow: () => ({ show: true }),
} satisfies Samples;
