/*
 * Builds sample arguments for two ladder windows from rivalInfos, which must already be loaded.
 */
import type { Samples } from '#ui/samples';

export default {
  CrossLadderRankWindow: ({ Cache }) => ({ rankList: [...Cache.crossLadder.rivalInfos!], rank: 12 }),
  CrossLadderChallengeWindow: ({ Cache }) => ({ rank: 1, data: Cache.crossLadder.rivalInfos![0]! }),
} satisfies Samples;
