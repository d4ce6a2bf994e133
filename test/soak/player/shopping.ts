import { type ShopRow, shopTable } from '#core/tables/t_shop';
import { MoneyId } from '#rules/player/MoneyId';
import { piecesOf, ShopConfig } from '#rules/shops/ShopConfig';
import { owned } from '../../../sandbox/game/goods/bag';
import { shops } from '../../../sandbox/game/goods/shops';
import type { SensiblePlayer } from './SensiblePlayer';

/** The worth of items in diamonds. Others aren't bought. */
const WORTH: Record<number, number> = {
  301001: 15,
  301002: 130,
  301003: 150,
  317001: 50,
  318001: 200,
  336001: 100,
  25904: 15,
  304201: 4,
  304202: 12,
  353001: 250,
  307001: 40,
  302001: 40,
  310001: 10,
  311001: 15,
  316001: 60,
  270001: 1500,
  270002: 1500,
  308001: 1,
  110150001: 1,
  402003: 1,
  402004: 5,
  402005: 40,
  404005: 40,
  504001: 4000,
  356001: 50,
  [MoneyId.heroExp]: 0.002,
};
/** The worth of a fragment of a five-star hero: fifty make one. */
const HERO_FRAGMENT = 40;
const isOfBest = (id: number): boolean => /^4[1-5]05/.test(String(id));
const worthOf = (id: number): number => WORTH[id] ?? (isOfBest(id) ? HERO_FRAGMENT : 0);
/** How much more an item is worth to a player who lacks it. */
const MISSED = 4;
/** Diamonds and coins have better uses than most goods: they are only spent on bargains. */
const BARGAIN: Record<number, number> = { [MoneyId.diamond]: 1.2, [MoneyId.coin]: 0.001 };

/** Spends the coins of single shops, and buys bargains for other currencies; uses all free refreshes. */
export function shop(player: SensiblePlayer): void {
  if (!player.isNew('shops')) return;
  for (const row of shopTable.all()) {
    if (player.level < row.level) continue;
    do buy(player, row);
    while (player.session.of(shops)[row.code]?.free && player.tries('RPC_Shop_Proxy.async_refresh', row.code));
  }
}
function buy(player: SensiblePlayer, { code }: ShopRow): void {
  const { session } = player;
  const goods = session.of(shops)[code]?.goods ?? [];
  const rows = ShopConfig.getSellsByCode(code)
    .filter(({ sellId }) => !goods.length || goods.includes(sellId))
    .map((row) => {
      const worth = worthOf(row.itemId) * (player.ledger.missing.has(row.itemId) ? MISSED : 1);
      return { row, gain: (worth * piecesOf(row)) / row.price };
    })
    .filter(({ row, gain }) => gain > (BARGAIN[row.currency] ?? 0))
    .sort((a, b) => b.gain - a.gain);
  for (const { row } of rows)
    for (let left = row.limit || 1; left && owned(session, row.currency) >= row.price; left--)
      if (!player.tries('RPC_Shop_Proxy.async_buyItem', 0, row.sellId, 1)) break;
}
