import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { CommonUtil } from '#core/device/CommonUtil';
import { page } from '#core/run/globals';
import { ModuleType } from '#core/screens/ModuleType';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { Network } from '#net/Network';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { LoginControler } from './LoginControler';

test('a connection that never opens is tried anew, and a slow line gets more time', () => {
  const opened: number[] = [];
  let now = 0;
  const connect = class {
    constructor() {
      opened.push(now);
    }
    close(): void {}
  };
  vi.stubGlobal('WebSocket', connect);
  Object.assign(Cache, { login: {} });
  new LoginControler(ModuleType.Login).connectServer();
  while (now++ < 95) timer.advance(1000);
  expect(opened).toEqual([0, 10, 30, 60, 90]);
});

test('whoever has logged in elsewhere starts anew after the message, also where no channel is named', () => {
  const asked = vi.spyOn(Alert, 'show').mockReturnValue(undefined);
  const restart = vi.spyOn(CommonUtil, 'reloadJS').mockReturnValue();
  Object.assign(Cache, { login: { killCode: 1 } });
  new LoginControler(ModuleType.Login)['onClose']();
  timer.advance(0);
  const [text, options] = asked.mock.lastCall!;
  expect([text, Cache.login.killCode]).toEqual(['网络已断开,\n您的帐号已在其它地方登录', -1]);
  options!.callBack!(AlertType.YES);
  expect(restart).toHaveBeenCalledOnce();
});

test('a page that gets its line back after an update starts anew, since its prices may be old', async () => {
  let isAway = false;
  vi.stubGlobal('fetch', async () => (isAway ? Response.error() : Response.json({ filesVersion: 'second' })));
  const asked = vi.spyOn(Alert, 'show').mockImplementation(() => undefined as never);
  vi.spyOn(Network, 'ping').mockReturnValue();
  const login = { loginGame: (caller: object, done: () => void) => done.call(caller) };
  Object.assign(GameProxy, { login });
  const comesBack = async (pageVersion: string, contentVersion: string): Promise<number> => {
    asked.mockClear();
    page.params = { pageVersion, contentVersion };
    Object.assign(Cache, { login: {} });
    const session = new LoginControler(ModuleType.Login);
    for (const _ of ['first', 'again']) session['onOpen']();
    await new Promise((told) => setTimeout(told, 10));
    return asked.mock.calls.length;
  };
  expect(await comesBack('second', 'second')).toBe(0);
  expect(await comesBack('first', 'second')).toBe(1);
  // a server may have content of its own
  expect(await comesBack('second', 'first')).toBe(1);

  isAway = true;
  expect(await comesBack('first', 'first')).toBe(0);
  isAway = false;
  // the line may be lost again by then
  const closed = vi.spyOn(ViewManager, 'hideView');
  for (const _ of ['first', 'again']) {
    timer.advance(5000);
    await new Promise((told) => setTimeout(told, 10));
  }
  expect(asked).toHaveBeenCalledOnce();
  expect(closed).toHaveBeenCalledWith(ModuleType.ReConnect);
});
