import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { itemTable } from '#core/tables/t_item';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { Alert, AlertType } from '#ui/views/Alert';
import { openWidgets } from '../../test/openWidgets';
import { Tip } from './Tip';
import { offerDiamonds } from './tellShort';

beforeAll(openWidgets);

test('each way of asking says in its own words what is short, and where it can be had', () => {
  const told: unknown[] = [];
  vi.spyOn(Tip, 'roll').mockImplementation((text) => void told.push(text));
  vi.spyOn(Alert, 'show').mockImplementation((question, { callBack } = {}) => {
    told.push(question);
    callBack?.(AlertType.NO);
  });
  // The array also serves as the listener's owner, so panel openings land between the notices in
  // the order they happen.
  Dispatcher.on(LocalEventName.ModuleShow, told, (module, panel, data) => told.push([module, panel, data]));
  const sources = (itemId: number, needed?: number): unknown[] => [
    ModuleType.Common,
    PanelType.ItemGetWindow,
    { itemId, needed },
  ];
  const potion = itemTable.all().find(({ getSystem }) => getSystem)!;
  const asked = [MoneyId.diamond, MoneyId.coin, potion.id].map((id) => {
    told.length = 0;
    const answers = [
      ItemUtil.isEnough(id, 1, true),
      RewardUtil.isEnoughConsume(`${id}#1&${MoneyId.coin}#1`, true),
      RewardUtil.isEnoughConsume(`${id}#1`, false, true),
      Cache.role.enoughItem(id, 1),
      Cache.role.enoughMoney(id, 1, false),
      id !== potion.id && MoneyUtil.checkEnough(id, 1),
    ];
    expect(answers).not.toContain(true);
    return [...told];
  });
  // Five entries from the first five checks. The sixth check adds the closing line for diamonds
  // and coins, and is skipped for the potion, which therefore has none.
  const usual = (name: string, id: number): unknown[] => [
    ...[`${name}不足`, sources(id)],
    ...[`你的${name}不足`, sources(id, 1), sources(id)],
  ];
  expect(asked).toEqual([
    [...usual('钻石', MoneyId.diamond), '您的钻石不足，是否前往充值?'],
    [...usual('金币', MoneyId.coin), '你的金币不足'],
    usual(potion.name, potion.id),
  ]);
});

test('whoever does not want to buy diamonds is told that they are missing', () => {
  const roll = vi.spyOn(Tip, 'roll').mockReturnValue();
  vi.spyOn(Alert, 'show').mockImplementation((_question, options) => {
    options?.callBack?.(AlertType.NO);
    return undefined;
  });
  offerDiamonds();
  expect(roll).toHaveBeenLastCalledWith('钻石不足');
});
