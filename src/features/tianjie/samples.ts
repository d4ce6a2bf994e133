/*
 * Supplies chapter 1, the right half of the last pair, as the window's sample data.
 */
import type { Samples } from '#ui/samples';

export default {
  TianJieChapterRewardWindow: ({ Cache }) => Cache.tianJie.getChapterListData().at(-1)![1]!,
} satisfies Samples;
