import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { timer } from '#engine/stage/Timer';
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
