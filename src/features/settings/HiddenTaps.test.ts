/*
 * Feeds lists of switch names to HiddenTaps and counts how often the tool is opened. The last case
 * needs a run without debug mode, which would open it without a grant.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewManager } from '#ui/ViewManager';
import { HiddenTaps } from './HiddenTaps';

const [SOUND, DUELS, DOTS] = ['checkbox_sound', 'checkbox_fightConfirm', 'checkbox_chatRedTip'] as const;
/**
 * Matches the usual order 3, 3, 1, 1, 2, 2, where each number is a switch's position counted from
 * 1 and SOUND is the first.
 */
const RIGHT = [DOTS, DOTS, SOUND, SOUND, DUELS, DUELS];
const opened = vi.spyOn(ViewManager, 'showView').mockImplementation(() => {});
beforeEach(() => opened.mockClear());

test.each([
  ['the right taps', RIGHT, true, 1],
  ['twice over', [...RIGHT, ...RIGHT], true, 2],
  ['something else between them', [...RIGHT.slice(0, 3), 'checkbox_music', ...RIGHT.slice(3)], true, 0],
  ['six wrong ones first', [...Array(6).fill(SOUND), ...RIGHT], true, 1],
  ['an account without a grant', RIGHT, false, 0],
])('%s', (_, taps, isGranted, times) => {
  // Only the length of the list matters, so one empty object stands for a grant.
  Cache.role = { testList: isGranted ? [{}] : [] } as never;
  const editor = new HiddenTaps(SOUND, ModuleType.Editor);
  for (const name of taps) editor.tap(name);
  expect(opened).toHaveBeenCalledTimes(times);
});
