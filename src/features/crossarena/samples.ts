/*
 * Supplies example data for two windows: the first cached rival, which must exist, and a won match
 * whose cards are put into the cache beforehand.
 */
import type { Samples } from '#ui/samples';

export default {
  CrossArenaChallengeWindow: ({ Cache }) => Cache.crossArena.crossArenaRivals[0]!,
  CrossArenaResultWindow({ Cache }) {
    Cache.crossArena.chooseCardMap = { 0: 5, 1: 8, 2: 11 };
    const points = { myIntegral: 1021, myIntegralChange: 21, enemyIntegral: 1230, enemyIntegralChange: -10 };
    const rival = { enemyName: '星河旅人', enemyIcon: Cache.crossArena.crossArenaRivals[0]!.icon };
    return { isSuccess: true, forceStatistics: [], sCompleteCopy: { ...points, ...rival } } as never;
  },
} satisfies Samples;
