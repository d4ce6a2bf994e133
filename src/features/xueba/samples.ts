/*
 * Supplies a sample number for XueBaAdvanceWindow, which opens with a pass type.
 */
import type { Samples } from '#ui/samples';

export default {
  XueBaAdvanceWindow: () => 201,
} satisfies Samples;
