/*
 * Drives the session through slow, silent, closed and updated servers and checks when it
 * reconnects, warns, gives up or reloads. The longer scenarios go through play(), which joins a
 * real controller to a LocalServer and lets time pass second by second; the others call the
 * private onOpen and onClose directly. Cache, Network, GameProxy and page.params are shared by all
 * tests, so each test sets the parts it depends on. Engine timers move only through timer.advance,
 * apart from the browser's own timers.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { CommonUtil } from '#core/device/CommonUtil';
import { notices } from '#core/device/notices';
import { page } from '#core/run/globals';
import { settings } from '#core/run/settings';
import { ModuleType } from '#core/screens/ModuleType';
import { timer } from '#engine/stage/Timer';
import { patiently } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { ErrCode_Timeout, Network } from '#net/Network';
import { RPC_GradeMatch_Proxy } from '#protocol/gradematch';
import { RPC_Mail_Proxy } from '#protocol/mail';
import { VA_VUD } from '#rules/player/VA_VUD';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { LocalServer } from '../../../test/LocalServer';
import { LoginControler } from './LoginControler';
import { LoginProxy } from './LoginProxy';

afterEach(() => {
  // Network is shared, so a line left open here would reach into the next test.
  Network.disconnect();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a connection that never opens is tried anew, and a slow line gets more time', () => {
  const opened: number[] = [];
  // The loop raises this before it advances the timer, so a connection made during the tenth step
  // is noted as second 10.
  let now = 0;
  const connect = class {
    constructor() {
      opened.push(now);
    }
    close(): void {}
  };
  vi.stubGlobal('WebSocket', connect);
  Object.assign(Cache, { login: {} });
  const session = new LoginControler(ModuleType.Login);
  session.connectServer();
  while (now++ < 95) timer.advance(1000);
  // The waits are 10, 20 and 30 seconds and then stay at 30, because the count of tries is capped
  // at three: 0, 10, 30, 60, 90.
  expect(opened).toEqual([0, 10, 30, 60, 90]);
  timer.clearAll(session);
});

/** A game on a server that may be slow: `passes` lets seconds pass, and tells how many lines were opened so far. */
function play(prepare = (_server: LocalServer): void => {}) {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', LocalServer.Socket);
  const server = new LocalServer();
  server.on('RPC_Login_Proxy.async_loginGame', () => []);
  prepare(server);
  Object.assign(GameProxy, { login: new LoginProxy() });
  // A killCode of -1 means that the server gave no reason, so a closed line leads to a reconnect
  // instead of a final message.
  Object.assign(Cache, { login: { killCode: -1 } });
  // A method remembered from an earlier test would be given up where this test expects a new
  // login.
  Network.ignored.clear();
  vi.spyOn(VA_VUD, 'instance', 'get').mockReturnValue({} as VA_VUD);
  for (const name of ['showView', 'hideView'] as const) vi.spyOn(ViewManager, name).mockReturnValue();
  const told = vi.spyOn(notices, 'roll').mockReturnValue();
  let lines = 0;
  const passes = (seconds: number): number => {
    for (; seconds > 0; seconds--) {
      // Two clocks must move together: the browser's faked timers and the engine's own timer,
      // which runs the controller's waits.
      vi.advanceTimersByTime(1000);
      timer.advance(1000);
      // Only a socket that is still connecting is opened and counted, so the result is the total
      // since the start, and passes(0) reads it without moving time.
      if (server.socket?.readyState !== LocalServer.Socket.CONNECTING) continue;
      lines++;
      server.open();
    }
    return lines;
  };
  new LoginControler(ModuleType.Login).connectServer();
  passes(5);
  return { server, passes, told };
}

test('what the server leaves unanswered is settled by a new login; what it never answers is given up', () => {
  const { passes, told } = play();
  const refused = vi.fn();
  const ask = (): void => RPC_Mail_Proxy.async_getMailList(null, () => {}, refused);
  ask();
  // Twelve seconds bring two of the five-second reports, fewer than the five that end a line, so
  // there is only a warning.
  expect([passes(12), told.mock.lastCall]).toEqual([1, ['网路不稳定']]);
  // The fifth report, after about 25 seconds, gives up the line, and two seconds later a second
  // one is opened. The caller isn't refused yet.
  expect([passes(20), refused.mock.calls.length]).toEqual([2, 0]);
  // nobody waits for this one
  RPC_Mail_Proxy.async_getMailList(null, null, null);
  ask();
  // The method is now remembered as unanswered and the limit has doubled to ten reports, about 50
  // seconds. Then the call is refused once, on the same line.
  expect([passes(90), refused.mock.calls]).toEqual([2, [[ErrCode_Timeout, '', undefined]]]);
});

// Twenty seconds stay below the first limit of five reports, so one line is enough. Forty exceed
// it, but fit into the ten reports that are allowed after one reconnect.
test.each([
  [20, 1],
  [40, 3],
])('a server that needs %i seconds for everything lets everybody in, and does what they ask once', (delay, most) => {
  const bought = vi.fn((): [] => []);
  const { passes } = play((server) => {
    server.delay = delay * 1000;
    server.on('RPC_Mail_Proxy.async_deleteMail', bought);
  });
  expect([passes(120) <= most, Cache.login.loginSucc]).toEqual([true, true]);
  const [done, refused] = [vi.fn(), vi.fn()];
  for (let i = 1; i <= 5; i++) {
    RPC_Mail_Proxy.async_deleteMail(null, done, refused, [i]);
    passes(130);
  }
  expect(passes(0)).toBeLessThanOrEqual(most);
  // Every deletion must run exactly once on the server, even if a new login came between the
  // request and its answer.
  expect([bought.mock.calls.length, refused.mock.calls.length]).toEqual([5, 0]);
  // One of the five answers may stay away, although its request was carried out.
  expect(done.mock.calls.length).toBeGreaterThanOrEqual(4);
});

test('whoever waits for other people keeps his place, and others may answer meanwhile', () => {
  const { passes, told } = play();
  // A call wrapped in patiently may stay unanswered for 110 seconds without a warning or a new
  // line.
  patiently(() => RPC_GradeMatch_Proxy.async_challenge(null, () => {}, null, 2301));
  expect([passes(110), told.mock.calls.length]).toEqual([1, 0]);
  RPC_Mail_Proxy.async_getMailList(null, () => {}, null);
  // The ordinary call is still watched meanwhile: seven seconds hold one report, hence one
  // warning.
  passes(7);
  expect(told.mock.calls.length).toBe(1);
});

test('whoever has logged in elsewhere starts anew after the message, also where no channel is named', () => {
  const asked = vi.spyOn(Alert, 'show').mockReturnValue(undefined);
  const restart = vi.spyOn(CommonUtil, 'reloadJS').mockReturnValue();
  Object.assign(Cache, { login: { killCode: 1 } });
  new LoginControler(ModuleType.Login)['onClose']();
  // The message is queued with callLater, so it appears only when the engine timer runs.
  timer.advance(0);
  const [text, options] = asked.mock.lastCall!;
  // The code is set back to -1, or the next closed line would be taken for another kick.
  expect([text, Cache.login.killCode]).toEqual(['网络已断开,\n您的帐号已在其它地方登录', -1]);
  options!.callBack!(AlertType.YES);
  expect(restart).toHaveBeenCalledOnce();
});

test('whoever his channel should sign out, but does not, reads the message again and starts anew', () => {
  const asked = vi.spyOn(Alert, 'show').mockReturnValue(undefined);
  const restart = vi.spyOn(CommonUtil, 'reloadJS').mockReturnValue();
  page.params = { qn_game_channel_id: '7', QNSDKHasInit: true };
  // Signing out is chosen only if the kick code is 1 and this name equals the page's channel id,
  // here 7 on both sides.
  vi.spyOn(settings, 'logoutChannel', 'get').mockReturnValue('7');
  vi.stubGlobal('VelInterRuntime', { check_h5_logout: () => true, h5_logout: () => {} });
  Object.assign(Cache, { login: { killCode: 1 } });
  new LoginControler(ModuleType.Login)['onClose']();
  timer.advance(0);
  asked.mock.lastCall![1]!.callBack!(AlertType.YES);
  expect([asked.mock.calls.length, restart.mock.calls.length]).toEqual([1, 0]);
  // The sign-out has no effect here, so after five seconds the message returns, this time with a
  // button that reloads the page.
  timer.advance(5000);
  asked.mock.lastCall![1]!.callBack!(AlertType.YES);
  expect([asked.mock.calls.length, restart.mock.calls.length]).toEqual([2, 1]);
});

test('a page that gets its line back after an update starts anew, since its prices may be old', async () => {
  let isAway = false;
  vi.stubGlobal('fetch', async () => (isAway ? Response.error() : Response.json({ filesVersion: 'second' })));
  const asked = vi.spyOn(Alert, 'show').mockImplementation(() => undefined as never);
  vi.spyOn(Network, 'ping').mockReturnValue();
  // Answers at once, so each onOpen runs through the whole successful login.
  const login = { loginGame: (caller: object, done: () => void) => done.call(caller) };
  Object.assign(GameProxy, { login });
  const comesBack = async (pageVersion: string, contentVersion: string): Promise<number> => {
    asked.mockClear();
    page.params = { pageVersion, contentVersion };
    // A fresh record is needed because finding an update sets hasStopNetwork, which would silence
    // the next round.
    Object.assign(Cache, { login: {} });
    const session = new LoginControler(ModuleType.Login);
    // The first login only marks the page as played; the second counts as a reconnect and looks
    // for an update.
    for (const _ of ['first', 'again']) session['onOpen']();
    // The version check awaits fetch, so real time must pass before the alerts are counted.
    await new Promise((told) => setTimeout(told, 10));
    return asked.mock.calls.length;
  };
  expect(await comesBack('second', 'second')).toBe(0);
  expect(await comesBack('first', 'second')).toBe(1);
  // a server may have content of its own
  expect(await comesBack('second', 'first')).toBe(1);

  isAway = true;
  // While the web server can't be reached the versions are unknown, which brings no message but
  // another look after five seconds.
  expect(await comesBack('first', 'first')).toBe(0);
  isAway = false;
  // the line may be lost again by then
  const closed = vi.spyOn(ViewManager, 'hideView');
  for (const _ of ['first', 'again']) {
    timer.advance(5000);
    await new Promise((told) => setTimeout(told, 10));
  }
  // The first look after the server's return finds the update and stops the session; the second
  // round must not tell it again.
  expect(asked).toHaveBeenCalledOnce();
  expect(closed).toHaveBeenCalledWith(ModuleType.ReConnect);
});
