import { summonPoolTable } from '#core/tables/t_summon_pool';
import { AT_ONCE } from '#rules/heroes/decomposed';
import { MoneyId } from '#rules/player/MoneyId';
import { Draw, priceOf } from '#rules/summon/draws';
import { owned } from '../../../sandbox/game/goods/bag';
import { heroes } from '../../../sandbox/game/people/heroes';
import { evocation } from '../../../sandbox/game/rules/evocation';
import { placesOf } from '../../../sandbox/game/rules/hero/growth';
import { party } from './growth';
import type { SensiblePlayer } from './SensiblePlayer';

/** Diamonds that are saved for quick battles and weekly tickets. */
const SAVED = 300;
const BEST_POOL = 200;
/** Free places in the hero bag: heroes of low quality are taken apart for them, then the bag is extended. */
const PLACES = 30;
const PLAIN = 4;

/** Uses free draws, tickets and points; the remaining diamonds go into the best pool. */
export function summon(player: SensiblePlayer): void {
  const { session } = player;
  const has = (id: number): number => owned(session, id);
  makeRoom(player);
  for (const pool of summonPoolTable.all()) {
    if (pool.freeDraws) player.tries('RPC_Summon_Proxy.async_lottery', pool.id, Draw.Free);
    for (const draw of [Draw.Ten, Draw.Once])
      for (let price = priceOf(pool, draw, has); price; price = priceOf(pool, draw, has)) {
        if (price.id === MoneyId.diamond || has(price.id) < price.count) break;
        if (!player.tries('RPC_Summon_Proxy.async_lottery', pool.id, draw)) break;
      }
    if (pool.id === BEST_POOL)
      while (has(MoneyId.diamond) >= (priceOf(pool, Draw.Once, has)?.count ?? Infinity) + SAVED)
        if (!player.tries('RPC_Summon_Proxy.async_lottery', BEST_POOL, Draw.Once)) break;
    const { total, opened } = session.of(evocation);
    for (const [i, { draws }] of pool.stageRewardsList.entries())
      if ((total[pool.id] ?? 0) >= draws && !opened?.[pool.id]?.includes(i + 1))
        player.tries('RPC_Summon_Proxy.async_getSummonReward', pool.id, i + 1);
  }
}
function makeRoom(player: SensiblePlayer): void {
  const { session } = player;
  const all = session.of(heroes).heroes;
  // copies of the party's heroes are material for their stars
  const own = new Set(party(session).map(({ heroId }) => heroId));
  const plain = all
    .filter((hero) => hero.star <= PLAIN && !own.has(hero.heroId))
    .sort((a, b) => a.star - b.star)
    .slice(0, Math.max(0, all.length + PLACES - placesOf(session).bagSize));
  for (let from = 0; from < plain.length; from += AT_ONCE)
    player.tries(
      'RPC_Role_Proxy.async_sacrificeHero',
      plain.slice(from, from + AT_ONCE).map(({ roleId }) => roleId),
    );
  while (placesOf(session).bagSize - session.of(heroes).heroes.length < PLACES)
    if (!player.tries('RPC_Role_Proxy.async_extendHeroBag')) break;
}
