import type { Samples } from '#ui/samples';

const PRIZES = [110030001, 110020001, 304201, 301001, 302001, 110010001, 301002, 404005];
const rewards = PRIZES.map((id, i) => ({ pos: i + 1, id, num: 10 }) as never);

export default {
  TresuresSeekRewardWindow: () => ({ rewards, again: () => undefined }),
  TresuresSeekRewardListWindow: () => ({ type: 1 }),
} satisfies Samples;
