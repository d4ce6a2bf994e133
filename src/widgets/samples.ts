/*
 * Supplies sample opening data for four windows, by window name, built anew on each call.
 */
import type { Samples } from '#ui/samples';

export default {
  ItemGetWindow: () => ({ itemId: 301001, needed: 20 }),
  ModuleDescWindow: () => ({ desc: '每日 5:00 重置挑战次数。' }),
  RewardViewWindow: () => '301001#2',
  UpgradeSucceedWindow: () => ({ name: '人族智脑', currLv: 58, nextLv: 59, attrList: [] }),
} satisfies Samples;
