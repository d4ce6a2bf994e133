/*
 * Checks shops through the player's calls and the messages that come back: limits and their
 * periods, free and paid refreshes, and which equipment is laid out. `refusal` gives 0 for a call
 * that went through and the refusal's code otherwise. Where a new day is needed, the tests call
 * `shops.day` themselves.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_PLAYER_SHOP, CMD_SHOPS_INFO } from '#protocol/shop';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { DAY, HOUR } from '../time/calendar';
import { give, owned } from './bag';
import { shops } from './shops';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());
const rich = (name: string): Caller => {
  const caller = place.join(name);
  caller.session.player.level = 60;
  place.world.act(() => give(caller.session, '110010001#100000&110030001#90000000&110080001#9000'));
  return caller;
};

test('a shop sells up to its limit, which begins anew with its period', () => {
  const anna = rich('anna');
  // More than one piece is needed to reach the limit in steps, and period 1 is the day, which the
  // test can step over.
  const row = ShopConfig.getSellsByCode(ShopCode.Items).find(
    ({ limit, limitPeriod }) => limit > 1 && limitPeriod === 1,
  )!;
  const before = owned(anna.session, row.itemId);
  const buy = (num: number): number => anna.refusal('RPC_Shop_Proxy.async_buyItem', 0, row.sellId, num);
  // With a limit of 5: six at once are refused, 1 and 4 fill it, and one more is refused. 0 and -1
  // fail as numbers before the limit is looked at.
  expect([buy(row.limit + 1), buy(1), buy(row.limit - 1), buy(1), buy(0), buy(-1)]).toEqual([
    1018, 0, 0, 1018, 1010, 1010,
  ]);
  expect(owned(anna.session, row.itemId) - before).toBe(row.limit * row.count);
  // A fixed shop lists only what was bought, so the single product stands in slot 1.
  expect(anna.last(CMD_PLAYER_SHOP)?.goods).toEqual({ 1: { itemId: row.sellId, bought: row.limit } });

  place.conditions.clockAhead += DAY;
  place.world.act(() => shops.day!(anna.session));
  // The entry stays after its day is over, but its count belongs to an earlier day and is told as
  // 0.
  expect(anna.last(CMD_SHOPS_INFO)?.shops[ShopCode.Items]?.goods[1]?.bought).toBe(0);
  expect(buy(1)).toBe(0);
});

test('free refreshes go first and come back; goods that have gone can’t be bought', () => {
  const ben = rich('ben');
  const refresh = (): number => ben.refusal('RPC_Shop_Proxy.async_refresh', ShopCode.Lucky);
  const diamonds = (): number => owned(ben.session, MoneyId.diamond);
  const before = diamonds();
  expect([refresh(), refresh(), refresh(), diamonds() - before]).toEqual([0, 0, 0, 0]);
  const shop = ben.last(CMD_PLAYER_SHOP)!;
  expect([Object.keys(shop.goods).length, shop.refresh_free, shop.refresh_times]).toEqual([9, 0, 3]);
  expect([refresh(), diamonds() - before]).toEqual([0, -20]);

  // Read after the fourth refresh, since each refresh lays out other goods.
  const laid = Object.values(ben.last(CMD_PLAYER_SHOP)!.goods).map(({ itemId }) => itemId);
  const gone = ShopConfig.getSellsByCode(ShopCode.Lucky).find(({ sellId }) => !laid.includes(sellId))!;
  const buy = (slot: number, id: number): number => ben.refusal('RPC_Shop_Proxy.async_buyItem', slot, id, 1);
  // In turn: goods that aren't laid out, the right goods under a wrong slot, a purchase that
  // works, and the same again with its limit used up.
  expect([buy(1, gone.sellId), buy(2, laid[0]!), buy(1, laid[0]!), buy(1, laid[0]!)]).toEqual([1604, 1604, 0, 1018]);

  place.conditions.clockAhead += 8 * HOUR;
  // One free refresh has come back by now. `refresh_times` stays at 4, because it counts refreshes
  // made and only a new day clears it.
  place.world.pass(1);
  expect(ben.last(CMD_PLAYER_SHOP)).toMatchObject({ refresh_free: 1, refresh_times: 4 });
});

// The second number is the best equipment level that the first can wear: at 45 the next step up
// from 30 is still out of reach.
test.each([
  [8, 8],
  [45, 30],
  [100, 50],
])('at level %i the lucky shop has equipment for level %i', (level, needed) => {
  const eve = rich(`eve${level}`);
  const laidOut = (): Set<number> => {
    const goods = Object.values(eve.last(CMD_SHOPS_INFO)!.shops[ShopCode.Lucky]!.goods);
    const items = goods.map(({ itemId }) => new ItemData(ShopConfig.getShopSellById(itemId)!.itemId));
    return new Set(items.filter(ItemUtil.isEquip).map((item) => item.level));
  };
  // Setting the level lays out nothing by itself; `day` does so when it finds goods that no longer
  // suit the player.
  eve.session.player.level = level;
  place.world.act(() => shops.day!(eve.session));
  // A set of exactly one level: lower equipment left among the goods would add a second, and no
  // equipment at all would leave it empty.
  expect(laidOut()).toEqual(new Set([needed]));
});
