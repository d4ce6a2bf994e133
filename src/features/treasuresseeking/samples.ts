import { ItemData } from '#rules/items/ItemData';
import type { Samples } from '#ui/samples';

const PRIZES = [110030001, 110020001, 304201, 301001, 302001, 110010001, 301002, 404005, 110180001];

export default {
  TresuresSeekRewardWindow: () => PRIZES.map((id) => new ItemData(id, 10)),
  TresuresSeekRewardListWindow: ({ Cache }) => {
    Cache.treasureSeek.curType = 1;
  },
} satisfies Samples;
