import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { openWidgets } from '../../test/openWidgets';

const told = vi.spyOn(Framework, 'logError').mockReturnValue();

beforeAll(async () => {
  vi.stubGlobal('document', { addEventListener() {} });
  await openWidgets();
  await Promise.all([import('#battle/battle'), import('./families')]);
  Cache.init();
  ControllerManager.init();
});

test('every judge of a red dot sits where it is asked', () => {
  expect(told.mock.calls).toEqual([]);
});
