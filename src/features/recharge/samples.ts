/*
 * Supplies sample opening arguments for the gift window: the table's third row and slot 1.
 */
import type { GrowUpGiftRow } from '#core/tables/t_grow_up_gift';
import type { Samples } from '#ui/samples';

export default {
  CustomGIftSelectWindow: ({ ConfigMgr }) => [ConfigMgr.getAllConfig('t_grow_up_gift')[2] as GrowUpGiftRow, 1],
} satisfies Samples;
