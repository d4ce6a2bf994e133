/*
 * Tests the panel in an opened game: that a long log creates few rows, and that an enter_copy
 * command still reaches the server.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { NetProxy } from '#protocol/NetProxy';
import { openGame } from '../../../../test/openWidgets';
import { testLog } from './TestCache';
import { TestModule } from './TestModule';

beforeAll(async () => {
  await openGame(['Test']);
  // Loaded for its registrations alone, which the panel's lists rely on.
  await import('./screens');
});

test('of a long log only the messages in sight are made', () => {
  for (let i = 0; i < 500; i++) testLog.addMsgLog(`async_test${i}`, '');
  const { view } = showPanel();
  view.c1.selectedPage = '3Message';
  expect(view.list_msgLog.numItems).toBe(500);
  // numItems counts the data, numChildren the rows really created.
  expect(view.list_msgLog.numChildren).toBeLessThan(30);
});

test('the server also hears of a copy that nobody knows', () => {
  // Replaces the call, so nothing goes out over the network.
  const sent = vi.spyOn(NetProxy.test, 'async_test').mockReturnValue();
  Cache.role.testList = [{ name: '进入副本', key: 'enter_copy', values: [['code', 'int']] }];
  const { view } = showPanel();
  // Announced commands stand after the client's own, so this one is last.
  view.list_opt.selectedIndex = testLog.optDatas.length - 1;
  view.btn_ok.event('click', {});
  // Waits because the battle bench is imported on demand. The first three arguments are the caller
  // and two callbacks; the untouched int field yields 0.
  return vi.waitFor(() => expect(sent.mock.lastCall?.slice(3)).toEqual(['enter_copy', '{"code":0}']));
});

function showPanel(): TestModule {
  const panel = new TestModule();
  panel.show();
  return panel;
}
