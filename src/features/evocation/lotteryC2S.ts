import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { summonLotteryTable } from '#core/tables/t_summon_lottery';
import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import { GameProxy } from '#net/GameProxy';
import { type Draw, goodsOf } from '#rules/summon/draws';
import { summonFilm } from '#scene/summonFilm';
import { ViewManager } from '#ui/ViewManager';
import { tellGoods } from './views/EvocationAlertView';

export interface Reveal {
  heroId: number;
  star: number;
  isNew: boolean;
}
/** Heroes who have come: from a pool of the altar, or by another feature, which may have words for the end. */
export interface Arrival {
  /** Who has a moment alone. */
  worth?: readonly Reveal[];
  heroes: readonly Reveal[];
  pool?: SummonPoolRow;
  condition?: string;
  /** Opens what gave way to the heroes, once they have gone. */
  after?: () => void;
}

/** One whole draw: the server draws, the heroes present themselves, then all stand together. */
export function lotteryC2S(pool: SummonPoolRow, draw: Draw, answered: () => void): void {
  const { evocation, player } = Cache;
  evocation.knownBefore = { ...player.activeHeros };
  GameProxy.evocation.lottery(pool.id, draw, (gain) => {
    answered();
    evocation.evocationGainInfo = gain;
    const seen = new Set<number>();
    const heroes = gain.lotteryIds.flatMap((id): Reveal[] => {
      const heroId = summonLotteryTable.get(id)?.heroId ?? 0;
      const hero = heroTable.get(heroId);
      if (!hero) return [];
      const isNew = !evocation.knownBefore[heroId] && !seen.has(heroId);
      seen.add(heroId);
      return [{ heroId, star: hero.star, isNew }];
    });
    // the rare and the new ones have a moment of their own
    const worth = heroes.filter(({ star, isNew }) => isNew || star >= 5).sort((a, b) => b.star - a.star);
    const panel = worth.length ? PanelType.EvocationNewHeroShowView : PanelType.EvocationRewardEndShowView;
    void summonFilm(heroes.map(({ star }) => star))
      .finally(() => {
        evocation.canTouch = true;
      })
      .then(() => {
        ViewManager.showView(ModuleType.EvocationMainView, panel, { worth, heroes, pool });
        const points = goodsOf(pool, draw)[1];
        if (points) tellGoods(points);
      });
  });
}
