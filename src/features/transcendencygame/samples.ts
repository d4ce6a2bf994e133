/*
 * Sample opening data for the emoticon window, a different number per side.
 */
import type { Samples } from '#ui/samples';

export default {
  EmotionWIndow: () => ({ my: 2, his: 9 }),
} satisfies Samples;
