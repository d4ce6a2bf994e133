import { beforeAll, expect, test, vi } from 'vitest';
import { GameProxy } from '#net/GameProxy';
import { openGame } from '../../../test/openWidgets';
import { HandupOfflineView } from './views/rewardWindows';

beforeAll(() => openGame(['Handup']));

test('the list of what can drop is seen, though the window was closed before while its income was on the way', () => {
  vi.spyOn(GameProxy.handup, 'getHangupAward').mockReturnValue();
  const window = new HandupOfflineView();
  window.show({});
  window.close();
  window.show({ detail: true });
  expect(window.visible).toBe(true);
});
