/*
 * Gives day 2 as the sample data for the tip window.
 */
import type { Samples } from '#ui/samples';

export default {
  SevenDayLoginTipWindow: () => 2,
} satisfies Samples;
