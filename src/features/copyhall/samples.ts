import type { CopyRow } from '#core/tables/t_copy';
import type { Samples } from '#ui/samples';

export default {
  DailyCopyAlert: ({ ConfigMgr }) => ({
    copy: ConfigMgr.getAllConfig('t_copy').find((row) => row[0] === 201) as unknown as CopyRow,
    num: 1,
  }),
} satisfies Samples;
