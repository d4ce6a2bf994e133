import { Framework } from '#core/device/Framework';
import { timer } from '#engine/stage/Timer';
import type { Command } from './records';

/** A cache or controller that keeps some of the player's data, and is told when its first data have arrived. */
export interface DataOwner {
  msgsInited?: boolean;
  initMsgs(): void;
}

/** Asks the server for everybody's current data in one call; the answers come as pushes. */
export class NetManager {
  /** Whether the server would take the question now. */
  static loginSucc = false;
  /** Sends the commands; the session's family puts the call in place. */
  static ask: (commands: number[], done: () => void) => void = () => {};
  private static readonly owners = new Map<number, DataOwner>();
  private static pending = new Set<number>();

  static init(): void {
    timer.loop(1000, NetManager, NetManager.queryGameData);
  }
  static registerCmd(command: Command<unknown>, owner: DataOwner): void {
    NetManager.owners.set(command, owner);
    NetManager.pending.add(command);
  }
  /** After a new connection everything is asked for again. */
  static requeryGameData(): void {
    NetManager.pending = new Set([...NetManager.owners.keys()].sort((a, b) => a - b));
  }
  static queryGameData(): void {
    if (!NetManager.loginSucc || !NetManager.pending.size) return;
    const commands = [...NetManager.pending];
    NetManager.pending.clear();
    Framework.log(`主动请求服务器协议：${JSON.stringify(commands)}`);
    NetManager.ask(commands, () => NetManager.queryDataBack(commands));
  }
  private static queryDataBack(commands: number[]): void {
    for (const command of commands) {
      const owner = NetManager.owners.get(command);
      if (!owner || owner.msgsInited) continue;
      owner.msgsInited = true;
      owner.initMsgs();
    }
  }
}
