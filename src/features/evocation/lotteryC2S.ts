import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { summonLotteryTable } from '#core/tables/t_summon_lottery';
import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import { GameProxy } from '#net/GameProxy';
import type { Reward } from '#rules/items/rewardText';
import { type Draw, goodsOf } from '#rules/summon/draws';
import { EvocationUtil } from '#rules/summon/EvocationUtil';
import { fetchHeroes, summonFilm } from '#scene/summonFilm';
import { ViewManager } from '#ui/ViewManager';
import { keepDrawn } from './drawn';

export interface Reveal {
  heroId: number;
  star: number;
  isNew: boolean;
}
/** Heroes to show: drawn from a pool, or given by another feature, which may add a text of its own. */
export interface Arrival {
  /** The heroes that are first shown alone. */
  worth?: readonly Reveal[];
  heroes: readonly Reveal[];
  pool?: SummonPoolRow;
  condition?: string;
  /** What came with the draw. It is shown once all heroes stand together. */
  goods?: Reward;
  /** Opens the screen again that was closed for the heroes. */
  after?: () => void;
}

/** A whole draw: asks the server, shows the special heroes one by one, then all results together. */
export function lotteryC2S(pool: SummonPoolRow, draw: Draw, answered: () => void): void {
  const { evocation, player } = Cache;
  EvocationUtil.activeHerosBeforeLotty = { ...player.activeHeros };
  GameProxy.evocation.lottery(pool.id, draw, (gain) => {
    answered();
    evocation.evocationGainInfo = gain;
    const heroIds = gain.lotteryIds.map((id) => summonLotteryTable.get(id)?.heroId ?? 0);
    reveal(heroIds, pool, draw);
  });
}
/** Presents what was drawn. */
export function reveal(heroIds: readonly number[], pool: SummonPoolRow, draw: Draw): void {
  const { evocation } = Cache;
  keepDrawn(heroIds);
  const heroes = heroIds.flatMap((heroId): Reveal[] => {
    const star = heroTable.get(heroId)?.star;
    return star ? [{ heroId, star, isNew: !EvocationUtil.isActivedHero(heroId, star) }] : [];
  });
  // rare and new heroes are first shown alone
  const worth = heroes.filter(({ star, isNew }) => isNew || star >= 5).sort((a, b) => b.star - a.star);
  const panel = worth.length ? PanelType.EvocationNewHeroShowView : PanelType.EvocationRewardEndShowView;
  fetchHeroes(heroTable.pick(heroIds), heroTable.pick(worth.map(({ heroId }) => heroId)));
  void summonFilm(heroes.map(({ star }) => star))
    .finally(() => {
      evocation.canTouch = true;
    })
    .then(() => {
      ViewManager.showView(ModuleType.EvocationMainView, panel, {
        worth,
        heroes,
        pool,
        goods: goodsOf(pool, draw)[1],
      });
    });
}
