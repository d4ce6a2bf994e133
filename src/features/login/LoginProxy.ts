/*
 * Passes the session's requests on to the protocol's proxies and gives login callbacks their
 * caller as `this`.
 */
import type { SLoginGame } from '#protocol/login';
import { NetProxy } from '#protocol/NetProxy';

/** Requests about the session itself. */
export class LoginProxy {
  loginGame<S>(self: S, done: (this: S) => void, failed: (this: S, code: number) => void, data: SLoginGame): void {
    NetProxy.login.async_loginGame(self, done, failed, data);
  }
  setIDCardStatus(status: number): void {
    NetProxy.login.async_setIDCardStatus(this, null, null, status);
  }
  /**
   * `done` is passed for success and failure alike, so whoever waits goes on either way.
   */
  queryGameData(commands: number[], done: () => void): void {
    NetProxy.game.async_queryGameData(this, done, done, commands);
  }
}
