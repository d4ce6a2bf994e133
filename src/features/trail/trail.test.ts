import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { openWidgets } from '../../../test/openWidgets';
import './screens';
import './trail';
import { TrailSkillSelectWindow } from './views/TrailSkillSelectWindow';

const TWO_MINUTES = 120_000;
const enterCopy = vi.fn();

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Trail.bin', 'utf8'));
  Object.assign(Cache, { copy: { copyId: 0, enterCopy }, formation: { getRoles: () => [] } });
  vi.spyOn(notices, 'roll').mockReturnValue(undefined as never);
});

test.each([
  ['open', false],
  ['closed', true],
])('a choice of buffs that is %s for two minutes is made for the player, who stays where he is', (state, backgrond) => {
  enterCopy.mockClear();
  const window = new TrailSkillSelectWindow();
  window.show({ employRolePos: 0 });
  if (state === 'closed') window.hide();
  timer.advance(TWO_MINUTES);
  expect(enterCopy.mock.calls.map(([, , , entry]) => entry)).toEqual([{ showFormat: false, backgrond }]);
});
