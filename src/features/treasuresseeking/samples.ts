/*
 * Sample input for two reward windows: up to nine pack items, and a chosen lottery.
 */
import type { Samples } from '#ui/samples';

export default {
  TresuresSeekRewardWindow: ({ Cache }) => Cache.pack.itemPack.itemDatas.slice(0, 9),
  TresuresSeekRewardListWindow: ({ Cache }) => {
    Cache.treasureSeek.curType = 1;
  },
} satisfies Samples;
