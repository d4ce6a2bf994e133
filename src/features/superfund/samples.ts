import type { Samples } from '#ui/samples';

export default {
  SuperFundRewardDecView: () => 100,
} satisfies Samples;
