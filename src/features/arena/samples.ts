/*
 * Sample arguments for the chest's window: a position and up to two items.
 */
import type { Samples } from '#ui/samples';

export default {
  ArenaCountRewardView: ({ Cache }) => ({ x: 100, y: 800, rewards: Cache.pack.itemPack.itemDatas.slice(0, 2) }),
} satisfies Samples;
