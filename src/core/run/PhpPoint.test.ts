/*
 * Checks the requests that `PhpPoint` sends, without a network: `fetch` is a mock, and the tests
 * read the query of the address it was last called with. `play` sets up a desktop page or a
 * mini-game and has the environment determined anew. Parameters, the maps on `page` and the
 * globals are shared state, so they are set before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { findEnvironment } from './environment';
import { page } from './globals';
import { PhpPoint, Point } from './PhpPoint';
import { sign } from './sign';

const ask = vi.fn();
beforeEach(() => {
  // Each call gets a new `Response`, since the body of one can be read only once.
  ask.mockReset().mockImplementation(async () => new Response('1'));
  vi.stubGlobal('fetch', ask);
  vi.stubGlobal('navigator', { userAgent: 'desktop' });
  Object.assign(page, { hasSendPhpMap: {}, phpBackMap: {} });
  // The values are chosen to tell sources apart: `kolt_pid` is 0 where `proxy_id` is 7, and
  // `isBanShu` turns the channel from 77 into 9999 for whoever asks `Paramas.qn_game_channel_id`.
  // The `&` in the account shows whether values are encoded.
  page.params = {
    sendPHPUrl: 'point',
    loginPHPUrl: 'login',
    accid: 'a&b',
    kolt_pid: '0',
    qn_game_channel_id: '77',
    isBanShu: true,
    proxy_id: 7,
    isFirstLogin: 1,
  };
});
afterEach(() => {
  vi.unstubAllGlobals();
  // Runs after the globals are back, as it would otherwise still meet the stubbed ones.
  findEnvironment();
});
const askedWith = (): Record<string, string> =>
  Object.fromEntries(new URLSearchParams(String(ask.mock.lastCall![0]).split('?')[1]));
function play(place?: 'miniGame'): void {
  if (place) vi.stubGlobal(place, {});
  // Set on the desktop too, so a missing `wx_channel` there comes from the environment and not
  // from missing data.
  vi.stubGlobal('onShowInfo', { channel: 'c7' });
  findEnvironment();
}

test.each([
  [
    'the loader',
    Point.startGame,
    undefined,
    { proxy_id: '0', game_channel_id: '77', isNew: '1', info: 'a ##### of #####' },
  ],
  ['the loader', Point.startGame, 'miniGame', { wx_channel: 'c7', info: '微信小游戏::::::::a ##### of #####' }],
  [
    'the game',
    Point.loginGameSuccess,
    undefined,
    { proxy_id: '7', game_channel_id: '9999', info: 'a Class of templates' },
  ],
  ['the game', Point.loginGameSuccess, 'miniGame', { wx_channel: 'c7', info: 'a Class of templates' }],
] as const)('%s sends point %i from %s', (who, point, place, told) => {
  play(place);
  PhpPoint.send(point, 'a Class of templates');
  const query = askedWith();
  expect(query).toMatchObject({ type: String(point), username: 'a&b', ...told });
  // `toMatchObject` overlooks extra fields, so these two, which must be absent in some cases, are
  // checked apart.
  expect([query.wx_channel, 'token' in query]).toEqual([place && 'c7', who === 'the loader']);
});

test('a page that reports nothing still tells how the game goes; each point goes out once, errors each time', () => {
  // Four go out of these five: the login, both errors and `connectServer2` once.
  const points = [Point.VA_VUD_Login, Point.sendError, Point.sendError, Point.connectServer2, Point.connectServer2];
  const counted = (notSendPhp: boolean): number => {
    // Forgets the calls but keeps the answer, which `mockReset` would drop as well.
    ask.mockClear();
    Object.assign(page, { hasSendPhpMap: {} });
    Object.assign(page.params, { notSendPhp });
    for (const point of points) PhpPoint.send(point);
    return ask.mock.calls.length;
  };
  expect([counted(false), counted(true)]).toEqual([4, 1]);
});

test('login information names the system, and mini-games, which have no page', () => {
  const systems = ['Android', 'iPhone', 'Windows'].map((userAgent) => {
    vi.stubGlobal('navigator', { userAgent });
    PhpPoint.loginInfo(1);
    return askedWith().os;
  });
  // The user agent is still that of Windows, so 4 shows that the mini-game counts before the
  // system.
  play('miniGame');
  PhpPoint.loginInfo(1);
  expect([...systems, askedWith().os]).toEqual(['1', '2', '3', '4']);
});

test("a channel's gift code is signed with the time", () => {
  vi.spyOn(Date, 'now').mockReturnValue(1500);
  PhpPoint.pendraCheckGift();
  // Compares the order of the fields as well as their names.
  expect(Object.keys(askedWith()).join()).toBe('channel_id,game_channel_id,gift_code,strict,user_id,ts,sign');
  // The clock stands at 1500 ms, which is sent as 1.5 seconds, and that same text is signed.
  expect(askedWith()).toMatchObject({ gift_code: '1', user_id: 'a&b', ts: '1.5', sign: sign('1.5') });
  PhpPoint.pendraGetGift();
  expect(askedWith()).not.toHaveProperty('strict');
  // Restored by hand, since `afterEach` takes back stubbed globals but not spies.
  vi.mocked(Date.now).mockRestore();
});

test("a container that asks for it hears of a device's first launch, up to its end", () => {
  const kept = new Map<string, string>();
  // `set` needs its map as `this`, hence the binding.
  vi.stubGlobal('localStorage', { getItem: (key: string) => kept.get(key), setItem: kept.set.bind(kept) });
  PhpPoint.checkSend170Point('loading');
  expect(ask).not.toHaveBeenCalled();
  vi.stubGlobal('showCheckSend170Point', true);
  vi.stubGlobal('newPlayerShowTime', Date.now() - 5000);
  PhpPoint.checkSend170Point('loading');
  PhpPoint.checkSend170Point('game', true);
  // Sends nothing, because the call before it marked the end; the count stays at 2 and the last
  // request is still that of 'game'.
  PhpPoint.checkSend170Point('loading');
  expect(ask).toHaveBeenCalledTimes(2);
  const { type, info } = askedWith();
  // A precision of -3 allows a difference of less than 500 ms, for the time that the test itself
  // takes.
  expect([type, JSON.parse(info!)]).toEqual(['1001', { logType: 'game', cost_time: expect.closeTo(5000, -3) }]);
  // storage is closed there: the game goes on
  vi.stubGlobal('localStorage', undefined);
  PhpPoint.checkSend170Point('game', true);
  expect(ask).toHaveBeenCalledTimes(3);
});
