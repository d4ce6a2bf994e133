import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { UIPackage } from '#engine/interface/UIPackage';
import { SCompleteCopy } from '#protocol/copyresult';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { openWidgets, shownIn } from '../../test/openWidgets';

beforeAll(async () => {
  vi.stubGlobal('document', { addEventListener() {} });
  await openWidgets();
  await Promise.all([import('#battle/battle'), import('./families')]);
  vi.unstubAllGlobals();
  Cache.init();
  for (const name of ['FightResult', 'Arena', 'CrossLadder'])
    UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${name}.bin`, 'utf8'));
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
