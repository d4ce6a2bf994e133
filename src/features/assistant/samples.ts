/*
 * Supplies sample arguments for the pop window: companion type 1, newly joined.
 */
import type { Samples } from '#ui/samples';

export default {
  AssistantPopWindow: () => ({ type: 1, isUp: false }),
} satisfies Samples;
