import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { MoneyId } from '#rules/player/MoneyId';
import { carry, openWidgets, owned } from '../../../test/openWidgets';
import { ItemUtil } from './ItemUtil';
import { RewardUtil } from './RewardUtil';

const TICKET = 301001;
beforeAll(openWidgets);

test('who has just as much as it takes has enough', () => {
  carry(owned(TICKET, 5));
  Cache.role.money.sMoney = { [MoneyId.coin]: 700 };
  const can = (count: number): boolean[] => [
    ItemUtil.isEnough(TICKET, count),
    RewardUtil.isEnoughConsume(`${TICKET}#${count}&${MoneyId.coin}#700`),
    RewardUtil.isEnoughConsume(`${MoneyId.coin}#${count + 695}`),
  ];
  expect([can(5), can(6)]).toEqual([
    [true, true, true],
    [false, false, false],
  ]);
});
