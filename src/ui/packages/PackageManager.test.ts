import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { UIPackage } from '#engine/interface/UIPackage';
import { loader } from '#engine/stage/Loader';
import { PackageManager } from './PackageManager';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test.each([
  ['out of reach', false, 4],
  ['not on the server', true, 1],
])('a package that is %s is asked for so long', async (_, isLost, tries) => {
  const asked = vi.spyOn(UIPackage, 'load').mockResolvedValue(null);
  vi.spyOn(loader, 'isLost').mockReturnValue(isLost);
  const came = PackageManager.load(PackNameEnum.Home);
  await vi.runAllTimersAsync();
  expect([await came, asked.mock.calls.length]).toEqual([false, tries]);
});
