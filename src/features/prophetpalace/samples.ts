/*
 * Gives each palace window that needs an argument a sample one, taken from the pool table, the
 * player's heroes or a fixed list of winnings.
 */
import type { PrephetTempleCardPoolRow } from '#core/tables/t_prephet_temple_card_pool';
import type { SampleGame, Samples } from '#ui/samples';

const pool = ({ ConfigMgr }: SampleGame): PrephetTempleCardPoolRow =>
  ConfigMgr.getAllConfig('t_prephet_temple_card_pool')[0] as unknown as PrephetTempleCardPoolRow;

export default {
  ProphetPalaceResultPanel: () => ({ 110210001: 20, 301001: 1, 318001: 2 }),
  ProphetRewardShowPanel: pool,
  ProphePalaceEvocationPanel: pool,
  ProphePalaceExchangeSurePanel: ({ Cache }) => Cache.player.getMaxFightRole()!,
} satisfies Samples;
