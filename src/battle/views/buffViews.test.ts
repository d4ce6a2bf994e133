import { expect, test, vi } from 'vitest';
import { PanelType } from '#core/screens/PanelType';
import { buffTable } from '#core/tables/t_buff';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { ViewManager } from '#ui/ViewManager';
import { openGame } from '../../../test/openWidgets';
import { FightLogic } from '../FightLogic';
import { CopyBufferTips, CopyBuffView } from './buffViews';

test('the details of a fighter tell what its row has shown, as long as that lasts', async () => {
  await openGame(['Copy']);
  const { id: buffId } = buffTable.all()[0]!;
  // An endTime of -1 never runs out; 500 is a moment on the battle's clock.
  const buff = (code: number, endTime: number): object => ({ code, buffId, endTime, overlay: 2 });
  let held = [buff(1, -1), buff(2, 500)];
  const fighter = {
    attr: { heroId: 10505, level: 1, star: 1, monsterId: 0 },
    self: true,
    buffers: { active: () => held },
  } as unknown as HeadObject;
  vi.spyOn(FightLogic.ins, 'membersOf').mockImplementation((isOwn) => (isOwn ? [fighter] : []));
  const opened = vi.spyOn(ViewManager, 'showView').mockImplementation(() => undefined as never);
  const all = new CopyBuffView();
  all.show();
  const row = all.view.listL.getChildAt(0)!;
  row.event('click');
  expect(opened.mock.calls[0]![1]).toBe(PanelType.CopyBufferTips);
  const details = new CopyBufferTips();
  // This buff comes after the click, so it isn't in the list that was handed over, and the details
  // stay at two.
  held = [...held, buff(3, -1)];
  details.show(opened.mock.calls[0]![2] as never);
  expect(details.view.list.data).toHaveLength(2);
  // At exactly 500 the second buff counts as over, which leaves the one without an end.
  vi.spyOn(FightLogic.ins, 'clock', 'get').mockReturnValue(500);
  details.updateAll(opened.mock.calls[0]![2] as never);
  expect(details.view.list.data).toHaveLength(1);
});
