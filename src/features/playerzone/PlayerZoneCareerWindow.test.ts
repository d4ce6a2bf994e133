/*
 * Checks that the career window drops an answer meant for a player whom it no longer shows. The
 * request is replaced by a spy, so the test itself decides when each answer arrives.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { NetProxy } from '#protocol/NetProxy';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { openWidgets } from '../../../test/openWidgets';
import { PlayerZoneProxy } from './PlayerZoneProxy';
import { PlayerZoneCareerItem, PlayerZoneCareerWindow } from './views/PlayerZoneCareerWindow';

test('a career that comes late is not shown as that of somebody else', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/PlayerCareer.bin', 'utf8'));
  UIExtensionManager.offer({ PlayerCareer: [PlayerZoneCareerItem] });
  GameProxy.offer({ playerZone: PlayerZoneProxy });
  // The spy only records its calls. The second argument of each is the callback that
  // PlayerZoneProxy hands over, and the test calls it later.
  const asked = vi.spyOn(NetProxy.game, 'async_getCareerInfo').mockReturnValue();
  const window = new PlayerZoneCareerWindow();
  const lines = (): number => window.view.list_careerRecordsKind.numItems;
  for (const name of ['anna', 'fred']) window.show({ entityId: new Identity(), name });
  const [forAnna, forFred] = asked.mock.calls.map(([, done]) => done as (career: object) => void);
  forAnna!({ record: {} });
  expect(lines()).toBe(0);
  forFred!({ record: {} });
  // An empty record still gives one line, the closing one that the window appends itself.
  expect(lines()).toBe(1);
});
