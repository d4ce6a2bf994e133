/*
 * Tests the limits at which a cost counts as paid, how many bag cells a sum buys, and how
 * descriptions change in a mini-game. The first test fills the shared cache by hand, and the last
 * replaces a table lookup and a global, which it must put back itself.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { findEnvironment } from '#core/run/environment';
import { type ItemRow, itemTable } from '#core/tables/t_item';
import { record } from '#net/records';
import { SHeroBag } from '#protocol/player';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { carry, openWidgets, owned } from '../../../test/openWidgets';
import { BagConfig } from './BagConfig';
import { ItemConfig } from './ItemConfig';
import { ItemUtil } from './ItemUtil';
import { RewardUtil } from './RewardUtil';

const TICKET = 301001;
beforeAll(openWidgets);

test('who has just as much as it takes has enough', () => {
  carry(owned(TICKET, 5));
  Cache.role.money.sMoney = { [MoneyId.coin]: 700 };
  Cache.player.heroBag = record(SHeroBag, { bagSize: 5 });
  // Four ways to ask the same question. With 5 tickets and 700 coins, a count of 5 needs 695 + 5 =
  // 700 coins and passes, while 6 needs 701 and fails.
  const can = (count: number): boolean[] => [
    ItemUtil.isEnough(TICKET, count),
    RewardUtil.isEnoughConsume(`${TICKET}#${count}&${MoneyId.coin}#700`),
    RewardUtil.isEnoughConsume(`${MoneyId.coin}#${count + 695}`),
    HeroUtil.checkAndShowBagExtend(count),
  ];
  expect([can(5), can(6)]).toEqual([
    [true, true, true, true],
    [false, false, false, false],
  ]);
});

test.each([
  [70, 0, 5],
  [1625, 0, 50],
  [1000, 47, 3],
])('%i diamonds buy cells in lots, or all that are left after %i', (gold, bought, cells) => {
  expect(BagConfig.getGridCanOpen(1, gold, bought)).toBe(cells);
  expect(BagConfig.getGridCost(1, bought, cells)).toBeLessThanOrEqual(gold);
});

test('in a mini-game descriptions name no shop, at least not first', () => {
  // Inherits the getters of a real row but holds its own raw text under 10, so `desc` isn't yet a
  // property of the row itself.
  const row = Object.assign(Object.create(Object.getPrototypeOf(itemTable.get(TICKET)!)) as ItemRow, {
    10: '商城用元宝购买，商城每日刷新',
  });
  const get = vi.spyOn(itemTable, 'get').mockReturnValue(row);
  const read = (): string => ItemConfig.getCfg(TICKET)!.desc;
  const inPage = read();
  vi.stubGlobal('miniGame', {});
  findEnvironment();
  // The third reading shows that the words are replaced once a row. A second pass would also
  // change the 商城 that is left.
  expect([inPage, read(), read()]).toEqual([
    '商城用元宝购买，商城每日刷新',
    '活动用活动购买，商城每日刷新',
    '活动用活动购买，商城每日刷新',
  ]);
  get.mockRestore();
  vi.unstubAllGlobals();
  findEnvironment();
});
