/*
 * Gives sample arguments for the ranking window, with one entry, and the reward window.
 */
import { SMagicFieldRankNode } from '#protocol/magicfield';
import type { Samples } from '#ui/samples';

export default {
  MagicBossRankWindow: () => [[Object.assign(new SMagicFieldRankNode(), { hurt: 1_286_500 })], 1],
  MagicBossRewardWindow: () => 1,
} satisfies Samples;
