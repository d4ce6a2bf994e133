import { afterEach, expect, test, vi } from 'vitest';
import { page } from '#core/run/globals';
import { PhpPoint } from '#core/run/PhpPoint';
import { Network } from '#net/Network';
import { RPC_Login_Proxy } from '#protocol/loginserver';
import { LocalServer } from '../../../test/LocalServer';
import { LoginProxy } from './LoginProxy';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const refusing = vi.fn(function refuse(): void {
  throw new SyntaxError('no such port');
});

test.each([
  ['that the browser refuses', refusing],
  ['from which nothing comes', LocalServer.Socket],
])('an address %s is given up, and the player may try again', (_what, socket) => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', socket);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(PhpPoint, 'send').mockImplementation(() => {});
  page.params = {};
  new LocalServer();
  const failed = vi.fn();
  for (let times = 1; times <= 2; times++) {
    LoginProxy.instance.login('localhost', 70_000, '', vi.fn(), failed);
    expect(failed).toHaveBeenCalledTimes(times - 1);
    vi.advanceTimersByTime(30_000);
    expect(failed).toHaveBeenCalledTimes(times);
  }
});

test("only a newcomer's first role is made without a look for others", () => {
  vi.spyOn(Network, 'connect').mockImplementation((_host, _port, owner) => owner.onOpen?.());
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
  expect(attempts.map(enter)).toEqual([
    [0, 1],
    [1, 1],
    [1, 2],
    [1, 3],
  ]);
  LoginProxy.instance.disconnect();
});
