import type { Samples } from '#ui/samples';

export default {
  FastFightReward: () => ({ nots2c: true, handupMinute: 60, reward: { 110030001: 100 } }),
  HandupOffline: () => ({ detail: true }),
} satisfies Samples;
