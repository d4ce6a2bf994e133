import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SZhanJianInfo } from '#protocol/warship';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import { carry, openGame, owned } from '../../../test/openWidgets';
import { ZhanJianRemouldWindow } from './views/ZhanJianRemouldWindow';

beforeAll(() => openGame(['ZhanJian']));

test('only pills that come into the bag change the number that was chosen', () => {
  const pill = ZhanJianUtil.pill!.id;
  Cache.zhanjian.zhanjianInfo = record(SZhanJianInfo, { levelMap: { 1: 10 } });
  carry(owned(pill, 3));
  const window = new ZhanJianRemouldWindow();
  window.show(1 as never);
  const { numberInput } = window.view;
  numberInput.value = 1;
  const shown = [3, 4].map((pills) => {
    carry(owned(pill, pills), owned(820101));
    Dispatcher.event(NetEventName.PackItemsUpdate);
    return [numberInput.value, numberInput.max];
  });
  expect(shown).toEqual([
    [1, 3],
    [4, 4],
  ]);
});
