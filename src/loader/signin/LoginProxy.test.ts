/*
 * Checks when `LoginProxy` retries, waits, asks anew or gives up, with a fake clock and either a
 * refusing `WebSocket`, a `LocalServer` or a mocked connection. The tests share the one
 * `LoginProxy.instance`, whose error count and record of created roles outlive each test, so their
 * order matters. Each test ends with `disconnect` to leave no timer or line to the next.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from '#core/run/globals';
import { PhpPoint } from '#core/run/PhpPoint';
import { timer } from '#engine/stage/Timer';
import { pageAlert } from '#loader/page/pageAlert';
import { Network } from '#net/Network';
import { RPC_Login_Proxy } from '#protocol/loginserver';
import { LocalServer } from '../../../test/LocalServer';
import { LoginProxy } from './LoginProxy';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/**
 * The constructor itself throws, as browsers do for a port above 65535, so no socket event ever
 * follows.
 */
const refusing = vi.fn(function refuse(): void {
  throw new SyntaxError('no such port');
});

test('an address that the browser refuses is tried until the player chooses another server; both he and the operator hear', () => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', refusing);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(PhpPoint, 'send').mockImplementation(() => {});
  const report = vi.spyOn(PhpPoint, 'logError').mockImplementation(() => {});
  page.params = {};
  const failed = vi.fn();
  // Per press the tries fall at 0, 500, 1000, 1500, 2000 and 2500 ms, which makes six. The tenth
  // error comes during the second press and is reported; the third press adds no report, as the
  // count goes on.
  for (const [tries, reports] of [
    [6, 0],
    [12, 1],
    [18, 1],
  ]) {
    LoginProxy.instance.login('localhost', 70_000, '', vi.fn(), failed);
    vi.advanceTimersByTime(2600);
    expect([refusing.mock.calls.length, report.mock.calls.length]).toEqual([tries, reports]);
  }
  // Each press restarts the ten seconds of patience, so 7800 ms in all have not used them up.
  expect(failed).not.toHaveBeenCalled();
  // 2600 + 7400 completes the ten seconds since the last press.
  vi.advanceTimersByTime(7400);
  expect(failed).toHaveBeenCalledOnce();
  const tries = refusing.mock.calls.length;
  LoginProxy.instance.disconnect();
  vi.advanceTimersByTime(60_000);
  expect([refusing.mock.calls.length, failed.mock.calls.length]).toEqual([tries, 1]);
});

/** Somebody at the sign-in: `press` tells how often the server has been asked so far. */
function sign(prepare = (_server: LocalServer): void => {}) {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', LocalServer.Socket);
  vi.spyOn(PhpPoint, 'send').mockImplementation(() => {});
  page.params = {};
  const server = new LocalServer();
  prepare(server);
  const failed = vi.fn();
  const press = (): number => {
    LoginProxy.instance.login('localhost', 8001, '', vi.fn(), failed);
    // While the proxy still waits for an answer it keeps its open line, and there is nothing to
    // open.
    if (server.socket!.readyState === LocalServer.Socket.CONNECTING) server.open();
    timer.advance(16);
    vi.advanceTimersByTime(10_000);
    return server.heard.filter((name) => name !== 'ping').length;
  };
  return { press, failed };
}

test('whoever gets no answer may try again; a busy server is asked anew only after half a minute', () => {
  const { press, failed } = sign();
  // This line never opens, so the first failure comes before the server has been asked anything.
  LoginProxy.instance.login('localhost', 8001, '', vi.fn(), failed);
  vi.advanceTimersByTime(10_000);
  // The first press asks at 10 s. Those at 20 s and 30 s wait for the same answer; at 40 s the
  // half minute is over and the fourth asks again. With the failure above that makes five.
  expect([press(), press(), press(), press()]).toEqual([1, 1, 1, 2]);
  expect(failed).toHaveBeenCalledTimes(5);
  LoginProxy.instance.disconnect();
});

test('whoever was refused asks anew with his next press', () => {
  vi.spyOn(pageAlert, 'show').mockReturnValue(() => {});
  // The refusal calls the fail handler at once and stops the timer, so the ten seconds that follow
  // add no second failure.
  const { press, failed } = sign((server) => server.on('iloginapp.RPC_Login_Proxy.async_query', () => 612));
  expect([press(), press()]).toEqual([1, 2]);
  expect(failed).toHaveBeenCalledTimes(2);
  LoginProxy.instance.disconnect();
});

test('a press after a lost line opens a new one, as long as none opens', () => {
  const { press, failed } = sign();
  press();
  LocalServer.current.cut();
  // Nothing has been asked on a line that is still opening, so each press drops it and opens
  // another.
  const lines = [1, 2, 3].map(() => {
    LoginProxy.instance.login('localhost', 8001, '', vi.fn(), failed);
    return LocalServer.current.socket;
  });
  expect(new Set(lines).size).toBe(3);
  LoginProxy.instance.disconnect();
});

test("only a newcomer's first role is made without a look for others", () => {
  // The line counts as open at once, and the requests below stay unanswered, so just the choice
  // between creating and looking is measured.
  vi.spyOn(Network, 'connect').mockImplementation((_host, _port, self, onOpen) => onOpen?.call(self));
  const [create, look] = [vi.spyOn(RPC_Login_Proxy, 'async_login'), vi.spyOn(RPC_Login_Proxy, 'async_query')];
  for (const each of [create, look]) each.mockReturnValue();
  page.params = { isFirstLogin: 1 };
  const enter = ([server_id, minutes]: number[]): number[] => {
    Object.assign(page.params, { server_id });
    vi.spyOn(performance, 'now').mockReturnValue(minutes! * 60_000);
    LoginProxy.instance.login('localhost', 8001, 'ticket', vi.fn(), vi.fn());
    return [create.mock.calls.length, look.mock.calls.length];
  };
  const attempts = [
    // the account may have been used on another page meanwhile
    [1, 5],
    [1, 0],
    // the answer was lost with the line
    [1, 0],
    [2, 0],
  ];
  // Five minutes after loading the proxy looks. On a fresh page it creates once. After that it
  // looks, even on server 2, because a role was already requested on this page.
  expect(attempts.map(enter)).toEqual([
    [0, 1],
    [1, 1],
    [1, 2],
    [1, 3],
  ]);
  LoginProxy.instance.disconnect();
});
