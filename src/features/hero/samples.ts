import type { SampleGame, Samples } from '#ui/samples';

const first = ({ Cache }: SampleGame) => ({ role: Cache.player.roles[0]! });

export default {
  Hero: first,
  HeroUpgradeWindow: first,
  HeroUpStageSuccessWindow: first,
  HeroAttrWindow: first,
} satisfies Samples;
