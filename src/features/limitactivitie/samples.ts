/*
 * Supplies the activity id with which the two windows open as samples.
 */
import type { Samples } from '#ui/samples';

export default {
  LimitMidasTouchRank: () => 19601,
  LimitMidasTouchReworld: () => 19601,
} satisfies Samples;
