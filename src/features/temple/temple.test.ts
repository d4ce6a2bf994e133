/*
 * Checks when the holder of a seat is asked for confirmation before he challenges another one.
 * Each challenge fills the cache afresh, opens the window on a seat and presses its button; calls
 * of a mocked enterCopy show whether the fight has started.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SStarWarCopyInfo, SStarWarPos } from '#protocol/copyresult';
import { Alert } from '#ui/views/Alert';
import { openWidgets, press } from '../../../test/openWidgets';
import './screens';
import './temple';
import { TempleOccupantWindow } from './views/TempleOccupantWindow';

test('whoever holds a seat is asked before a fight that would bring him a weaker title', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Temple.bin', 'utf8'));
  // Showing the window requests the guardian's data, so the stub has to exist before the first
  // show.
  Object.assign(GameProxy, { player: { getMonsterInfo() {} } });
  const enterCopy = vi.fn();
  Object.assign(Cache, { copy: { enterCopy }, arena: { rank: 1 } });
  const ownerId = (Cache.role.entityId = new Identity(1, 1, 1, 7));
  const challenge = (pos: number): void => {
    // The player holds seat 3 each time, and the other seats are left without an owner.
    const posVec = [1, 2, 3, 4].map((each) => record(SStarWarPos, { pos: each, ...(each === 3 && { ownerId }) }));
    Cache.temple.copyInfo = record(SStarWarCopyInfo, { posVec });
    const window = new TempleOccupantWindow();
    window.show(posVec[pos - 1] as never);
    press(window.view.btn_ok);
  };
  // a better one, and one like his own
  for (const pos of [1, 2]) challenge(pos);
  expect(enterCopy).toHaveBeenCalledTimes(2);
  // Seat 4 brings a weaker title: the count stays at 2 until the question is confirmed, and then
  // becomes 3.
  challenge(4);
  expect(enterCopy).toHaveBeenCalledTimes(2);
  press(Alert.instance!.view.btn_2);
  expect(enterCopy).toHaveBeenCalledTimes(3);
});
