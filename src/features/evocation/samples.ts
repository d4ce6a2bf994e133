/*
 * Supplies an example argument for each panel of the feature that takes one, built from the
 * running game's pools and pack.
 */
import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import type { SampleGame, Samples } from '#ui/samples';

const pool = ({ Cache }: SampleGame, kind: number): SummonPoolRow =>
  Cache.evocation.pools.find((each) => each.kind === kind)!;
/**
 * The star is the hundreds digit of the id: 10505 gives 105, and 105 % 10 is 5. The first four are
 * of five stars and marked as new.
 */
const heroes = [10505, 20508, 30510, 40501, 10301, 20301, 30301, 10401, 20401, 30401].map((heroId, i) => ({
  heroId,
  star: Math.floor(heroId / 100) % 10,
  isNew: i < 4,
}));

export default {
  EvocationDescWindow: ({ Cache }) => ({ desc: Cache.evocation.pools.map(({ name }) => name).join('\n') }),
  EvocationNewHeroShowView: (game) => ({ worth: heroes.slice(0, 1), heroes, pool: pool(game, 2) }),
  EvocationRewardEndShowView: (game) => ({ heroes, pool: pool(game, 2) }),
  EvocationRewardShowView: (game) => pool(game, 3),
  EvocationRewardBoxView: (game) => ({
    id: pool(game, 2).id,
    index: 5,
    stage: 10,
    item: game.Cache.pack.itemPack.getItemsByFun(() => true)[0]!,
  }),
  EvocationUseTipView: () => ({ id: 200, evocationType: 3 }),
} satisfies Samples;
