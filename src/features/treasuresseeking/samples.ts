import { prizesOf, Seeking } from '#rules/treasures/lottery';
import type { Samples } from '#ui/samples';

const rewards = (): never[] =>
  prizesOf(Seeking.Luck).map(({ id, count }, i) => ({ pos: i + 1, id, num: count }) as never);

export default {
  TresuresSeekRewardWindow: () => ({ rewards: rewards(), again: () => undefined }),
  TresuresSeekRewardListWindow: () => ({ type: Seeking.Luck }),
} satisfies Samples;
