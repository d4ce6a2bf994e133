import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { record } from '#net/records';
import { SHeroBag } from '#protocol/player';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { carry, openWidgets, owned } from '../../../test/openWidgets';
import { ItemUtil } from './ItemUtil';
import { RewardUtil } from './RewardUtil';

const TICKET = 301001;
beforeAll(openWidgets);

test('who has just as much as it takes has enough', () => {
  carry(owned(TICKET, 5));
  Cache.role.money.sMoney = { [MoneyId.coin]: 700 };
  Cache.player.heroBag = record(SHeroBag, { bagSize: 5 });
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
