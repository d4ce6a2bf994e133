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

test('whatever is short is told with the road to it', () => {
  const told: unknown[] = [];
  vi.spyOn(Tip, 'roll').mockImplementation((text) => void told.push(text));
  vi.spyOn(Alert, 'show').mockImplementation((question, { callBack } = {}) => {
    told.push(question);
    callBack?.(AlertType.NO);
  });
  Dispatcher.on(LocalEventName.ModuleShow, told, (module, panel, data) => told.push([module, panel, data]));
  const sources = (itemId: number): unknown[] => [ModuleType.Common, PanelType.ItemGetWindow, { itemId }];
  const potion = itemTable.all().find(({ getSystem }) => getSystem)!;
  const asked = [MoneyId.diamond, MoneyId.coin, potion.id].flatMap((id) => [
    ItemUtil.isEnough(id, 1, true),
    RewardUtil.isEnoughConsume(`${id}#1`, true),
    id === potion.id ? Cache.role.enoughItem(id, 1) : MoneyUtil.checkEnough(id, 1),
  ]);
  expect(asked).not.toContain(true);
  const question = '您的钻石不足，是否前往充值?';
  expect(told).toEqual([
    ...[question, question, question],
    ...['金币不足', '你的金币不足', '你的金币不足'].flatMap((text) => [text, sources(MoneyId.coin)]),
    ...['', '你的', ''].flatMap((before) => [`${before}${potion.name}不足`, sources(potion.id)]),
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
