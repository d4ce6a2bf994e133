/*
 * Gives sample arguments for DailyCopyAlert: the t_copy row 201 and one entry.
 */
import type { CopyRow } from '#core/tables/t_copy';
import type { Samples } from '#ui/samples';

export default {
  DailyCopyAlert: ({ ConfigMgr }) => [
    ConfigMgr.getAllConfig('t_copy').find((row) => row[0] === 201) as unknown as CopyRow,
    1,
  ],
} satisfies Samples;
