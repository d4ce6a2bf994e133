import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SMachineCore, SMachineFactory } from '#protocol/robot';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType } from '#rules/items/ItemType';
import { eggRow } from '#rules/robots/robotRules';
import { carry, openGame, owned, press } from '../../../test/openWidgets';
import { RobotCoreFastTipWindow, RobotCoreSucceedWindow } from './views/hatchingWindows';
import { RobotAdjustWindow } from './views/RobotAdjustWindow';

beforeAll(async () => {
  await openGame(['Robot']);
  await import('./screens');
});

test('whoever goes on pressing when the egg has hatched pays nothing for it, and still meets the robot', () => {
  const hurry = vi.spyOn(GameProxy.robot, 'reqSpeedUpHatchEgg').mockReturnValue();
  vi.spyOn(Cache.pack.itemPack, 'getItemCountById').mockReturnValue(9);
  const eggId = ItemConfig.getItemsByType(ItemType.Machine, 1)[0]!.id;
  const asked = [1000, 0].map((left) => {
    Cache.robot.coreInfo = record(SMachineCore, { eggId, dt: ClockManager.inst.nowMillisecond + left });
    const window = new RobotCoreFastTipWindow();
    window.show({ ...eggRow(eggId)! });
    window['chosen'] = window.view.list_speedUpItems.data![0] as never;
    press(window.view.clickBg);
    return hurry.mock.calls.length;
  });
  expect(asked).toEqual([1, 1]);
  const robot = new RobotCoreSucceedWindow();
  robot.show({ id: 820301 });
  const before = robot.touchable;
  timer.advance(1000);
  expect([before, robot.touchable]).toEqual([false, true]);
});

test('a robot takes the first free place of a plan, also beside another of its kind', () => {
  carry(owned(820101), owned(820201), owned(820202));
  Cache.robot.factoryInfo = record(SMachineFactory, { fightAdvance: 1 });
  const save = vi.spyOn(GameProxy.robot, 'reqSaveMachinePosPlan').mockReturnValue();
  const window = new RobotAdjustWindow();
  window.show(1 as never);
  const { list_robots, btn_save } = window.view;
  for (const i of [0, 1, 0, 2]) list_robots.event('clickItem', list_robots.children[i]);
  press(btn_save);
  expect(save).toHaveBeenLastCalledWith(1, { 1: 820202, 2: 820201 });
});
