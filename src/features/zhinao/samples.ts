/*
 * Gives sample opening arguments for two of the brain windows.
 */
import type { Samples } from '#ui/samples';

export default {
  ZhiNaoAdvanceTipWindow: () => 1,
  ZhiNaoSelectedWindow: () => ({ type: 1, extend: '4#1' }),
} satisfies Samples;
