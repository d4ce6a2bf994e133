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

test('whoever holds a seat is asked before a fight for another one', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Temple.bin', 'utf8'));
  Object.assign(GameProxy, { player: { getMonsterInfo() {} } });
  const enterCopy = vi.fn();
  Object.assign(Cache, { copy: { enterCopy }, arena: { rank: 1 } });
  Cache.role.entityId = new Identity(1, 1, 1, 7);
  const challenge = (ownerId: Identity): void => {
    const posVec = [record(SStarWarPos, { pos: 1, ownerId, advanceCount: 3 }), record(SStarWarPos, { pos: 6 })];
    Cache.temple.copyInfo = record(SStarWarCopyInfo, { posVec });
    const window = new TempleOccupantWindow();
    window.show(posVec[1] as never);
    press(window.view.btn_ok);
  };
  challenge(new Identity());
  expect(enterCopy).toHaveBeenCalledTimes(1);
  challenge(Cache.role.entityId);
  expect(enterCopy).toHaveBeenCalledTimes(1);
  press(Alert.instance!.view.btn_2);
  expect(enterCopy).toHaveBeenCalledTimes(2);
});
