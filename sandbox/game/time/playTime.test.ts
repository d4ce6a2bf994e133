import { expect, test } from 'vitest';
import { Seconds } from '#core/time/units';
import { CMD_ADDICTION_UPDATE } from '#protocol/player';
import { testWorld } from '../../testWorld';
import { DAY, dayOf, HOUR } from './calendar';
import { countTime } from './playTime';

test.each([
  ['a minor is told', 4, 3],
  ['an adult, who earns as before, is told nothing', 1, undefined],
])('after three hours %s', async (_, status, hours) => {
  // a day's time begins anew at midnight
  const place = await testWorld(dayOf(Date.now()) + DAY);
  const anna = place.join('anna');
  anna.come();
  anna.call('RPC_Login_Proxy.async_setIDCardStatus', status);
  anna.wait(3 * HOUR);
  place.world.act(() => countTime(anna.session));
  const told = anna.last(CMD_ADDICTION_UPDATE);
  // on a slow machine the clock moves on by a second
  expect(told && Math.floor(told.totalSec / Seconds.hour)).toBe(hours);
  place.close();
});
