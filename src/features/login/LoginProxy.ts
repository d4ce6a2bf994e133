import type { SLoginGame } from '#protocol/login';
import { NetProxy } from '#protocol/NetProxy';

/** Requests about the session itself. */
export class LoginProxy {
  loginGame<S>(request: SLoginGame, self: S, done: (this: S) => void, failed: (this: S, code: number) => void): void {
    NetProxy.login.async_loginGame(self, done, failed, request);
  }
  setIDCardStatus(status: number): void {
    NetProxy.login.async_setIDCardStatus(this, null, null, status);
  }
  queryGameData(commands: number[], done: () => void): void {
    NetProxy.game.async_queryGameData(this, done, done, commands);
  }
}
