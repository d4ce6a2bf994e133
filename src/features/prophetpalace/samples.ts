import { drawPools } from '#rules/prophet/pools';
import type { Samples } from '#ui/samples';

export default {
  ProphetPalaceResultPanel: ({ Cache }) => Cache.pack.itemPack.itemDatas.slice(0, 3),
  ProphetRewardShowPanel: () => drawPools()[0]!,
  ProphePalaceEvocationPanel: () => drawPools()[0]!,
  ProphePalaceExchangeSurePanel: ({ Cache }) => Cache.player.getMaxFightRole()!,
} satisfies Samples;
