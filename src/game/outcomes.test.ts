import { beforeAll, expect, test } from 'vitest';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { SCompleteCopy } from '#protocol/copyresult';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { openGame, shownIn } from '../../test/openWidgets';

beforeAll(async () => {
  await openGame(['FightResult', 'Arena', 'CrossLadder']);
  await Promise.all([import('../features/arena/screens'), import('../features/crossladder/screens')]);
});

test.each([
  ['a duel', '#battle/results/FightResultPkWindow'],
  ['the arena', '../features/arena/views/ArenaResultWindow'],
  ['the ladder', '../features/crossladder/views/CrossLadderResultWindow'],
])('only whoever won in %s reads of a victory', async (_where, file) => {
  const name = file.split('/').at(-1)!;
  const window = new ((await import(file)) as Record<string, new () => BaseGUIView>)[name]!();
  const words = (failed: boolean): string => {
    const outcome = Object.assign(new SCompleteCopy(), { copyCode: 401, failed });
    window.show({ result: new FightResultInfo().initBySCompleteCopy(outcome) } as never);
    return shownIn(window.view)
      .map((part) => (part as { text?: string }).text ?? '')
      .join('')
      .replaceAll(' ', '');
  };
  expect(words(false)).toContain('胜利');
  expect(words(true)).not.toContain('胜利');
});
