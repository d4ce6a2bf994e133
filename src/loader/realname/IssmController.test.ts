import { afterEach, expect, test, vi } from 'vitest';
import { page } from '#core/run/globals';
import { UIPackage } from '#engine/interface/UIPackage';
import { IssmController } from './IssmController';
import { issmAlert } from './issmViews';

vi.mock('./issmViews');
afterEach(() => void vi.unstubAllGlobals());

test.each([
  ['an adult', { code: 1, data: { issm: 1 } }, 3, true],
  ['a child', { code: 1, data: { issm: 3 } }, 3, false],
  ['whoever the back end refuses to judge', { code: -3 }, 3, false],
  ['the same where real names are only counted', { code: -3 }, 2, true],
])('%s comes in or is told why not', async (_, answer, openIssm, comesIn) => {
  page.params = { openIssm };
  vi.stubGlobal('fetch', async () => Response.json(answer));
  vi.spyOn(UIPackage, 'getByName').mockReturnValue({} as never);
  const told = vi.mocked(issmAlert).mockReset();
  const enter = vi.fn();
  await IssmController.ins.checkShowIssm(enter);
  await vi.waitFor(() => expect(enter.mock.calls.length + told.mock.calls.length).toBe(1));
  expect(enter).toHaveBeenCalledTimes(Number(comesIn));
});
