/*
 * Presses the chapter window's claim button with every mission unfinished and then with every
 * mission completed, and expects a different notice each time.
 */
import { expect, test, vi } from 'vitest';
import { notices } from '#core/device/notices';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { openGame, press } from '../../../test/openWidgets';

test('whoever has done all tasks of a chapter is told to take their rewards, not to do them', async () => {
  await openGame(['ChapterTask']);
  const { ChapterTaskWindow } = await import('./views/ChapterTaskWindow');
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  const done = vi.spyOn(MissionUtil, 'hasCompleted').mockReturnValue(false);
  const window = new ChapterTaskWindow();
  window.show();
  press(window.view.btn_get);
  done.mockReturnValue(true);
  press(window.view.btn_get);
  // Compares the whole list of calls, so a further notice or another order fails, too.
  expect(roll.mock.calls).toEqual([['请先完成起航：星辰大海任务'], ['请先领取每项任务的奖励']]);
});
