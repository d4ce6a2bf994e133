/*
 * Supplies a sample argument for the chapter view, as at a chapter's beginning.
 */
import type { Samples } from '#ui/samples';

export default {
  HeroPlotChapterView: () => ({ open: true }),
} satisfies Samples;
