/*
 * Supplies two voyage windows with sample data for opening them.
 */
import type { Samples } from '#ui/samples';

export default {
  VoyageGetWindow: ({ Cache }) => Cache.voyage.getShowTasks()[0]!,
  VoyageHeroSelectWindow: () => ({ count: 2, isIncludeBattle: true }),
} satisfies Samples;
