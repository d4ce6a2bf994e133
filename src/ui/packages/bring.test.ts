/*
 * Drives bring with package loads that always fail, and checks what the player is told and when.
 * Both tests share the module's state, so the offer to start anew made in the first still counts
 * in the second. Fake timers carry the loads through their retries.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { UIPackage } from '#engine/interface/UIPackage';
import { press } from '#net/calls';
import { isComing } from '#ui/way';
import { bring } from './bring';
import { PackageScreens } from './PackageScreens';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});
const arrive = vi.fn();

test('whoever presses a screen whose script is gone is asked to start anew each time, and otherwise only once', async () => {
  vi.spyOn(PackageScreens, 'whyLost').mockImplementation((pkg) =>
    pkg === PackNameEnum.Rank ? '游戏已更新' : undefined,
  );
  vi.spyOn(UIPackage, 'load').mockResolvedValue(null);
  const asked = vi.spyOn(notices, 'ask').mockReturnValue();
  const ask = (): void => bring('ranks', [PackNameEnum.Rank], { arrive });
  const counts: number[] = [];
  // The first call offers a restart; the second finds isOffered set and only rolls a notice. A
  // press makes the screen wanted, so the last two ask again.
  for (const call of [ask, ask, () => press(ask), () => press(ask)]) {
    call();
    await vi.runAllTimersAsync();
    counts.push(asked.mock.calls.length);
  }
  expect(counts).toEqual([1, 1, 2, 3]);
});

test('who waits for a screen reads that it is on its way, and in the end that it failed', async () => {
  const told = vi.spyOn(notices, 'roll');
  const ended = vi.spyOn(notices, 'end');
  vi.spyOn(UIPackage, 'load').mockImplementation(() => new Promise((late) => setTimeout(late, 3000, null)));
  const fail = vi.fn();
  bring('letters', [PackNameEnum.Mail], { arrive, fail });
  bring('pack', [PackNameEnum.Pack], { arrive });
  // Both slow timers tick at 2500, but the first sets toldAt, which silences the second. The loads
  // fail at 3000 and then pause 6000 before a retry.
  await vi.advanceTimersByTimeAsync(3000);
  expect(told.mock.calls.flat()).toEqual(['正在加载，请稍候...']);
  expect(isComing()).toBe(true);
  expect(ended).not.toHaveBeenCalled();
  await vi.runAllTimersAsync();
  expect(isComing()).toBe(false);
  expect([arrive.mock.calls, fail.mock.calls.length, told.mock.lastCall]).toEqual([
    [],
    1,
    ['界面加载失败，请检查网络后重试'],
  ]);
  expect(ended).toHaveBeenCalledWith('正在加载，请稍候...');
  const before = told.mock.calls.length;
  // This is longer than REMINDER, so the gap kept between notices can't be what holds one back.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(told).toHaveBeenCalledTimes(before);
});
