import { fundRewards } from '#rules/recharge/superFunds';
import type { Samples } from '#ui/samples';

export default {
  SuperFundRewardDecView: () => fundRewards(100).slice(1),
} satisfies Samples;
