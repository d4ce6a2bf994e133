/*
 * Checks the two JSON texts of the login request for a plain page, for QQ and for a mini-game.
 * Each row sets up globals and page parameters, then compares the parsed texts with the expected
 * objects.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { findEnvironment } from '#core/run/environment';
import { page } from '#core/run/globals';
import { loginRequest } from './loginRequest';

// The globals must go first, so that the environment is then found anew without them.
afterEach(() => {
  vi.unstubAllGlobals();
  findEnvironment();
});

// The plain page passes on its own platform_data. QQ takes the sharer from the page's parameters,
// bert, and the mini-game from shareInfo, anna; both add the address's query values a and b.
test.each([
  ['a page', 'tovell', false, { own: 1 }, { device: 'M1', deviceInfo: '' }],
  [
    'QQ',
    'QQ',
    false,
    { un: 'bert', os: 5, rf: '8', a: '1', b: '2', wanba_via: 'v', wxChannel: '' },
    { wxSwichRecharge: 2, device: 'M1', deviceInfo: '' },
  ],
  [
    'a mini-game',
    'tovell',
    true,
    { un: 'anna', os: 3, rf: '9', a: '1', b: '2', wanba_via: 'v', wxChannel: 'c7' },
    { wxSwichRecharge: 2, device: 'M1', deviceInfo: '' },
  ],
])('%s tells the game server how the player came', (_, platform, isMiniGame, platformData, clientData) => {
  vi.stubGlobal('VelInterRuntime', { h5_getRealUrl: () => 'https://host/?a=1&b=2' });
  vi.stubGlobal('shareInfo', undefined);
  if (isMiniGame) {
    vi.stubGlobal('miniGame', {});
    vi.stubGlobal('onShowInfo', { channel: 'c7' });
    vi.stubGlobal('shareInfo', { username: 'anna', oldServer: 3, playerId: '9' });
  }
  // Must follow the stubs, since the mini-game is recognised by the globals set above.
  findEnvironment();
  page.params = { QNSDKHasInit: true, platform, platform_data: { own: 1 }, via: 'v', iphoneType: 'M1' };
  Object.assign(page.params, { wx_swich_recharge: 2, shareUsername: 'bert', shareServerId: '5', sharePlayerId: '8' });
  const request = loginRequest();
  expect([JSON.parse(request.platformData), JSON.parse(request.clientData)]).toEqual([platformData, clientData]);
});
