/*
 * Supplies the arguments with which the Story screen is opened as a sample.
 */
import type { Samples } from '#ui/samples';

export default {
  Story: () => ({ plot: 10051 }),
} satisfies Samples;
