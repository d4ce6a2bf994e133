import { NetManager } from '#net/NetManager';
import { Network } from '#net/Network';
import type { Command } from '#net/records';

/** Handles the server's pushes for a feature. */
export class Controller {
  /** Set once the first data have come. */
  msgsInited?: boolean;
  /** Whether pushes are handled that come without a record. */
  protected readonly takesEmpty: boolean = true;

  /** Registers the pushes. */
  initServer(): void {}
  /** Runs once when the server has answered the first question for this feature's data. */
  initMsgs(): void {}

  /** Each push has one handler in the whole game. */
  addMsg<R>(command: Command<R>, handler: (record: R) => void): void {
    Network.addMessageHandler<R>(command, (record) => {
      if (record || this.takesEmpty) handler.call(this, record);
    });
  }
  /** Like `addMsg`, for data that must be asked for after every login. */
  addQueryMsg<R>(command: Command<R>, handler: (record: R) => void): void {
    this.addMsg(command, handler);
    NetManager.registerCmd(command, this);
  }
}
