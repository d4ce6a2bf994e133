/*
 * Holds example opening arguments for two windows, type-checked against Samples.
 */
import { CopyType } from '#rules/copies/CopyType';
import type { Samples } from '#ui/samples';

export default {
  VideoDetailWindow: () => ({ videoId: 1, copyType: CopyType.Arena }),
  FightRecordView: () => ({ copyType: CopyType.SkyLadder }),
} satisfies Samples;
