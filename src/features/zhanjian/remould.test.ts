/*
 * Checks that views for developing a ship cope with changes that come while they are open. Both
 * tests fill the Cache by hand, show a view and then fire an event or a stored callback in place
 * of the server. Importing './screens' registers the view classes as a side effect.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SIntIntPair } from '#protocol/value';
import { SZhanJianBlessInc, SZhanJianInfo } from '#protocol/warship';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import { carry, openGame, owned, press } from '../../../test/openWidgets';
import './screens';
import { ZhanJianRemouldWindow } from './views/ZhanJianRemouldWindow';
import { ZhanJianUpgradePanel } from './views/ZhanJianUpgradePanel';

beforeAll(() => openGame(['ZhanJian']));

test('only pills that come into the bag change the number that was chosen', () => {
  const pill = ZhanJianUtil.pill!.id;
  Cache.zhanjian.zhanjianInfo = record(SZhanJianInfo, { levelMap: { 1: 10 } });
  carry(owned(pill, 3));
  const window = new ZhanJianRemouldWindow();
  window.show(1 as never);
  const { numberInput } = window.view;
  numberInput.value = 1;
  // Another item is in the bag in both rounds, but only the second has one more pill: with 3 the
  // choice stays at 1, with 4 it moves to the new maximum.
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

test('a step that is answered late fills no bar of the ship that is shown by then', () => {
  const { zhanjian } = Cache;
  zhanjian.zhanjianInfo = record(SZhanJianInfo, { levelMap: { 1: 3, 2: 5 } });
  zhanjian.zhanjianBlessInfo = record(SZhanJianBlessInc, { blessInc: [record(SIntIntPair, { first: 10 })] });
  vi.spyOn(zhanjian, 'isUpgradeZhanJian').mockReturnValue(1);
  const ask = vi.spyOn(GameProxy.zhanjian, 'upgradeZhanJian').mockReturnValue();
  const page = new ZhanJianUpgradePanel(PackNameEnum.ZhanJian);
  page.viewName = 'ZhanJianUpgradePanel';
  page.show({ zhanjianId: 1 });
  const { btn_up, upBar } = page.view;
  // Ship 1 is shown at both presses. In the first round it is still there when the answer comes,
  // and the blessing of 10 fills the bar; in the second, ship 2 has taken its place and the bar
  // stays at 0.
  const filled = [1, 2].map((ship) => {
    press(btn_up);
    page.show({ zhanjianId: ship });
    // The callback comes third, after the ship and the flag.
    ask.mock.lastCall![2]!();
    return upBar.value;
  });
  expect(filled).toEqual([10, 0]);
  vi.restoreAllMocks();
});
