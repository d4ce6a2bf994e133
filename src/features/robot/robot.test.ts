/*
 * Checks the robot windows and pages against an opened game, with requests replaced by spies so
 * that nothing is sent. State is written straight into `Cache.robot`, and time moves by
 * `timer.advance` or a replaced clock. One test looks at the tables alone and opens no window.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ItemRow } from '#core/tables/t_item';
import { skillTable } from '#core/tables/t_skill';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SMachineCore, SMachineFactory } from '#protocol/robot';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType } from '#rules/items/ItemType';
import { eggRow, Growth, getFactoryCfg, nextStar, robotRows } from '#rules/robots/robotRules';
import { LayerManager } from '#ui/views/LayerManager';
import { carry, openGame, owned, press } from '../../../test/openWidgets';
import type { RobotStarItem } from './views/cells';
import { RobotCoreFastTipWindow, RobotCoreSucceedWindow } from './views/hatchingWindows';
import { RobotAdjustWindow } from './views/RobotAdjustWindow';
import { RobotCorePanel } from './views/RobotCorePanel';
import { RobotFactoryPanel } from './views/RobotFactoryPanel';
import { RobotStarWindow } from './views/RobotStarWindow';

beforeAll(async () => {
  await openGame(['Robot']);
  // A static import would be evaluated before `openGame` has run; awaiting it here keeps the
  // order.
  await import('./screens');
});

test('whoever hurries an egg reads what he has to choose, pays nothing once it has hatched, and meets the robot', () => {
  const hurry = vi.spyOn(GameProxy.robot, 'reqSpeedUpHatchEgg').mockReturnValue();
  const told = vi.spyOn(notices, 'roll');
  // Nine of every item, so that a lack of stock can't be the reason why a request is missing.
  vi.spyOn(Cache.pack.itemPack, 'getItemCountById').mockReturnValue(9);
  const eggId = ItemConfig.getItemsByType(ItemType.Machine, 1)[0]!.id;
  // One egg has a second left and the other is due now. The returned count adds up over both
  // rounds, so the second 1 means that the hatched egg sent nothing more.
  const asked = [1000, 0].map((left) => {
    Cache.robot.coreInfo = record(SMachineCore, { eggId, dt: ClockManager.inst.nowMillisecond + left });
    const window = new RobotCoreFastTipWindow();
    window.show({ ...eggRow(eggId)! });
    press(window.view.clickBg);
    // Sets the choice directly instead of tapping the list. The press before it was made without a
    // choice and has to end in the notice.
    window['chosen'] = window.view.list_speedUpItems.data![0] as never;
    press(window.view.clickBg);
    return hurry.mock.calls.length;
  });
  expect(asked).toEqual([1, 1]);
  expect(told.mock.calls[0]).toEqual(['请选择加速道具']);
  const robot = new RobotCoreSucceedWindow();
  robot.show({ id: 820301 });
  const before = robot.touchable;
  // The window must refuse touches when it opens and accept them after one second.
  timer.advance(1000);
  expect([before, robot.touchable]).toEqual([false, true]);
});

test('a robot takes the first free place of a plan, and that of another star of its kind', () => {
  carry(owned(820101), owned(820201), owned(820202));
  Cache.robot.factoryInfo = record(SMachineFactory, { fightAdvance: 1 });
  const save = vi.spyOn(GameProxy.robot, 'reqSaveMachinePosPlan').mockReturnValue();
  const window = new RobotAdjustWindow();
  window.show(1 as never);
  const { list_robots, btn_save } = window.view;
  // The window stays open, so the rounds build on each other. Presses 0 and 1 fill places 1 and 2.
  // Pressing 0 again takes that robot out and leaves place 1 free. Pressing 0 once more puts it
  // back there, and 2 replaces the robot of its kind on place 2.
  const saved = [[0, 1], [0], [0, 2]].map((presses) => {
    for (const i of presses) list_robots.event('clickItem', list_robots.children[i]);
    press(btn_save);
    // The places are the second argument of the request, after the plan.
    return save.mock.lastCall![1];
  });
  expect(saved).toEqual([{ 1: 820101, 2: 820201 }, { 2: 820201 }, { 1: 820101, 2: 820202 }]);
});

test('a star that is answered late leaves the robot that is shown by then', () => {
  // Lets the first question about the star succeed, whatever material the pack holds.
  vi.spyOn(Cache.robot, 'isUpStar').mockReturnValueOnce(1);
  const rise = vi.spyOn(GameProxy.robot, 'reqUpStar').mockReturnValue();
  const window = new RobotStarWindow();
  window.show({ item: owned(820101) });
  const { currentRobot, btn_star } = window.view;
  press(btn_star);
  window.updateAll({ item: owned(820201) });
  // Plays the late answer by calling the `done` that the spy caught, after the window has moved on
  // to another robot.
  rise.mock.lastCall![1]();
  expect(currentRobot.getData()?.id).toBe(820201);
});

test('whoever raises a robot sees which star its material needs', () => {
  const window = new RobotStarWindow();
  window.show({ item: owned(820103) });
  const [material] = window.view.list_materials.children as RobotStarItem[];
  expect(material!.view.baseItem.view.c_star.selectedIndex).toBe(2);
});

test('behind the last rank the factory names the last level', () => {
  Cache.robot.factoryInfo = record(SMachineFactory, { fightLevel: 31, fightAdvance: 3 });
  // The page is built without its module, so name, parent and showing are done by hand.
  const page = new RobotFactoryPanel(PackNameEnum.Robot);
  page.viewName = 'RobotFactoryPanel';
  page.setParent(LayerManager.UI_Popup);
  page.show();
  expect(page.view.txt_lv1.text).toBe('进化等级：31/60');
});

test('every star makes a robot better', () => {
  const skillOf = ({ effectEx }: { effectEx: number }): string | undefined => skillTable.get(effectEx)?.desc;
  // A robot is listed if its skill text equals that of its next star. Where there is no next star,
  // the lookup of 0 is compared instead.
  const isVain = (robot: ItemRow): boolean => skillOf(robot) === skillOf(nextStar(robot)?.next ?? { effectEx: 0 });
  // Comparing with an empty list makes a failure print the rows concerned.
  expect(robotRows().filter(isVain)).toEqual([]);
});

test('the hatching bar begins where the egg stands, and moves by whole points', () => {
  const eggId = ItemConfig.getItemsByType(ItemType.Machine, 1)[0]!.id;
  const pace = getFactoryCfg(Growth.Production, 1)!.value;
  let now = 0;
  // The getter reads `now` at each call, so the loop below can move the clock by assigning to it.
  vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockImplementation(() => now);
  // `pace` is the number of seconds for one point, so this leaves 2.5 points: with a pace of 60 it
  // is 150000 ms, or 150 seconds.
  Cache.robot.coreInfo = record(SMachineCore, { eggId, dt: pace * 2500 });
  Cache.robot.factoryInfo = record(SMachineFactory, { produceLevel: 1 });
  const page = new RobotCorePanel(PackNameEnum.Robot);
  page.viewName = 'RobotCorePanel';
  page.setParent(LayerManager.UI_Popup);
  page.show();
  // Up to one second before a full `pace` the bar stays at 2.5; at the full `pace` it drops by a
  // whole point to 1.5.
  const shown = [0, 1, pace - 1, pace].map((seconds) => {
    now = seconds * 1000;
    timer.advance(1000);
    return page.view.bar_hatchPointsStill.value;
  });
  expect(shown).toEqual([2.5, 2.5, 2.5, 1.5]);
});
