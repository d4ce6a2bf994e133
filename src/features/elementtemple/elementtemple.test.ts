import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { heroTable } from '#core/tables/t_hero';
import { CopyType } from '#rules/copies/CopyType';
import { floorsOf, ruleOf } from '#rules/copies/temples';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { ViewManager } from '#ui/ViewManager';
import { openGame, press } from '../../../test/openWidgets';
import { ElementTempleController } from './ElementTempleController';
import './elementtemple';
import type { ElementTempleViewItem } from './views/ElementTempleViewItem';

beforeAll(() => openGame(['ElementTemple']));

test('nobody is asked to pay for a floor whose heroes he does not have', async () => {
  await import('./screens');
  const row = floorsOf(1, 1).at(-1)!;
  const info = { type_palaceInfo: { 1: { groupId: 1, passLayer: row.floor - 1, notChallenge: 1 } }, challBuy: 6 };
  Object.assign(Cache.elementTemple, { curType: 1, elementPalaceInfo: info });
  const told = vi.spyOn(notices, 'roll').mockReturnValue(undefined as never);
  const item = FuiUtil.createComponent<ElementTempleViewItem>(PackNameEnum.ElementTemple, 'ElementTempleViewItem')!;
  item.setData(row);
  press(item.view.fightBtn);
  expect(told.mock.lastCall).toEqual(['请上阵至少3位人族英雄']);
  told.mockRestore();
});

test('a temple is entered once, with enough heroes of its race, and anew after a refusal', () => {
  const [floor] = floorsOf(1, 1);
  const { race, least } = ruleOf(floor!);
  const heroes = heroTable.all().filter(({ phyle }) => phyle === race);
  const enterCopy = vi.fn();
  Object.assign(Cache, { copy: { enterCopy }, player: { getRole: (id: number) => ({ heroId: heroes[id]!.id }) } });
  const told = vi.spyOn(notices, 'roll').mockReturnValue(undefined as never);
  const open = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  new ElementTempleController(ModuleType.ElementTemple).start();
  Dispatcher.raise(LocalEventName.ElementPalaceOpenFormation, floor!);
  const { afterSaveHandler } = open.mock.lastCall![2] as { afterSaveHandler: (id: number, cells: unknown[]) => void };
  const confirm = (count: number): void =>
    afterSaveHandler(1, [Object.fromEntries(Array.from({ length: count }, (_, roleId) => [roleId, 1]))]);

  confirm(least - 1);
  confirm(least);
  confirm(least);
  expect(enterCopy).toHaveBeenCalledTimes(1);
  expect(told.mock.calls.flat()).toEqual([`请上阵至少${least}位人族英雄`, '正在加载副本场景，请稍候...']);
  Dispatcher.raise(LocalEventName.ExitCopy, 1501, CopyType.RaceTemple);
  confirm(least);
  expect(enterCopy).toHaveBeenCalledTimes(2);
});
