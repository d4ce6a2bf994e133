/*
 * Fills the cache with two running plays so LimitGamePlayView has rows, and returns an icon
 * position.
 */
import type { Samples } from '#ui/samples';

export default {
  LimitGamePlayView: ({ Cache }) => {
    for (const play of [4, 6]) Cache.home.optLimitGamePlay(play, true);
    return { x: 20, y: 400 };
  },
} satisfies Samples;
