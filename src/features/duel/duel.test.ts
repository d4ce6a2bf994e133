import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { ClockManager } from '#core/time/ClockManager';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SPlayerCompareNotesVerifyRequest } from '#protocol/duel';
import { INVITATION } from '#rules/copies/duel';
import './duel';
import { PlayerPkCache } from './PlayerPkCache';
import { PlayerPkController } from './PlayerPkController';

test('an invitation goes when it can no longer be accepted, but a later one stays', () => {
  const clock = ClockManager.inst;
  let now = 0;
  vi.spyOn(clock, 'nowMillisecond', 'get').mockImplementation(() => now);
  vi.spyOn(notices, 'roll').mockReturnValue();
  const ends = vi.spyOn(clock, 'addCallLater').mockReturnValue();
  vi.spyOn(GameProxy.playerPk, 'getPkConfirm').mockImplementation((told) => told(true));
  Cache.playerPk = new PlayerPkCache();
  const controller = new PlayerPkController(ModuleType.Home);
  for (now of [0, INVITATION / 2]) controller['receivePkMsg'](record(SPlayerCompareNotesVerifyRequest, {}));
  const waits = ends.mock.calls.map(([time, caller, end]) => {
    now = Number(time);
    end.call(caller, []);
    return !!Cache.playerPk.pkMsg;
  });
  expect(waits).toEqual([true, false]);
});
