/*
 * Checks the nightly lock-out of minors at the edges of the allowed hours. Each row sets a mocked
 * server clock, starts the controller's watch and moves the engine timer by hand, since the check
 * runs in a one-second loop. The alert and the session are mocked, so the test can count how often
 * the game was stopped and the player told.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { CommonUtil } from '#core/device/CommonUtil';
import { Paramas } from '#core/run/Paramas';
import { realName } from '#core/run/realName';
import { ModuleType } from '#core/screens/ModuleType';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { Alert } from '#ui/views/Alert';
import { loadTables } from '../../../sandbox/game/loadTables';
import { IssmController } from './IssmController';

beforeAll(loadTables);
afterEach(() => void vi.restoreAllMocks());

test.each([
  ['07:59', true],
  ['08:00', false],
  ['21:59', false],
  ['22:00', true],
])('on a Saturday at %s minors are sent to bed: %s', (time, isOver) => {
  vi.spyOn(Paramas, 'isIssmStrict', 'get').mockReturnValue(true);
  // Status 5 lets the strict check start, while isAdult keeps watch() from also starting the
  // visitor's countdown.
  Object.assign(realName, { isAdult: true, issmStatus: 5 });
  // a server in Greenwich: the tests' day may lie in another season, with another time
  ClockManager.distime = new Date().getTimezoneOffset() * 60_000;
  const clock = ClockManager.inst;
  vi.spyOn(clock, 'serverNowDate', 'get').mockReturnValue(new Date(`2026-03-07T${time}Z`));
  // The night rule is skipped while no opening date is set; even the date 0 is an object and so
  // counts as set.
  clock.serverOpenDate = new Date(0);
  // With no time played the daily limit can't be reached, so the hour alone decides.
  vi.spyOn(clock, 'onlineTime', 'get').mockReturnValue(0);
  const stopNetwork = vi.fn();
  vi.spyOn(ControllerManager, 'getController').mockReturnValue({ stopNetwork } as never);
  vi.spyOn(CommonUtil, 'leave').mockReturnValue();
  const told = vi.spyOn(Alert, 'show').mockReturnValue(undefined as never);
  const issm = new IssmController(ModuleType.Issm);
  issm.watch();
  timer.advance(1000);
  expect(stopNetwork).toHaveBeenCalledTimes(Number(isOver));
  // where nothing ends the game, the notice comes again
  told.mock.lastCall?.[1]?.callBack?.(undefined as never);
  // Pressing the button leaves the game and sets a timer of one second, which locks out again: two
  // notices on a closed row, none on an open one.
  timer.advance(1000);
  expect(told).toHaveBeenCalledTimes(2 * Number(isOver));
  timer.clearAll(issm);
});
