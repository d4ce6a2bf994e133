import { beforeAll, expect, test, vi } from 'vitest';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { SCompleteCopy } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { openGame, shownIn } from '../../test/openWidgets';

beforeAll(async () => {
  await openGame(['FightResult', 'Arena', 'CrossLadder'], () => ControllerManager.init());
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

test('whatever battle ends, another one that is on the screen stays there', async () => {
  vi.spyOn(BaseGUIView.prototype, 'show').mockReturnValue();
  vi.spyOn(ViewManager, 'isShow').mockImplementation((view) => view === ModuleType.Copy);
  vi.spyOn(Cache.copy, 'copyType', 'get').mockReturnValue(CopyType.Test);
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const outcome = Object.assign(new SCompleteCopy(), { copyCode: 401, failed: true, settle: true });
  for (const kind of Object.values(CopyType)) Dispatcher.raise(LocalEventName.CopyComplete, outcome, Number(kind));
  await vi.dynamicImportSettled();
  const others = show.mock.calls.filter(([module]) => module !== ModuleType.FightResult);
  expect(others.map(([, panel]) => panel)).toEqual([PanelType.CrossArenaResultWindow]);
});
