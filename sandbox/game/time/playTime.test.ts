import { expect, test } from 'vitest';
import { CMD_ADDICTION_UPDATE } from '#protocol/player';
import { testWorld } from '../../testWorld';
import { DAY, dayOf, HOUR } from './calendar';
import { countTime } from './playTime';

test.each([
  ['a minor is told', 4, 3 * 3600],
  ['an adult, who earns as before, is told nothing', 1, undefined],
])('after three hours %s', async (_, status, told) => {
  // a day's time begins anew at midnight
  const place = await testWorld(dayOf(Date.now()) + DAY);
  const anna = place.join('anna');
  anna.come();
  anna.call('RPC_Login_Proxy.async_setIDCardStatus', status);
  anna.wait(3 * HOUR);
  place.world.act(() => countTime(anna.session));
  expect(anna.last(CMD_ADDICTION_UPDATE)?.totalSec).toBe(told);
  place.close();
});
