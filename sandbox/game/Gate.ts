import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type WebSocket, WebSocketServer } from 'ws';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { ByteBuffer } from '#net/ByteBuffer';
import { Counter, FrameType, openFrame } from '#net/frames';
import { pongFrame, pushFrame, refusalFrame, replyFrame } from '#net/serverFrames';
import { serverMethods } from '#protocol/servercalls';
import type { Tickets } from '../tickets';
import { type Family, type Handlers, Refusal } from './family';
import { LoginServer } from './LoginServer';
import { neighboursOf } from './people/neighbours';
import type { Session } from './Session';
import { HOUR, lastOf } from './time/calendar';
import { countTime } from './time/playTime';
import type { World } from './World';

const ERROR = 1;
const BEAT = 10_000;
/** How often is done beforehand what takes long: not in the first minute, in which pages load. */
const WORK = 60_000;
/** Files and answers come between two moments of those who are away. */
const PAUSE = 5;
const NOT_BUILT = 31;
const KICK_ELSEWHERE = 1;
type Handler = (session: Session | undefined, ...args: unknown[]) => unknown[] | undefined;

/** Login server and game server on one port: players talk to the one, then to the other. */
export class Gate {
  private readonly calls = new Map<string, Handler>();
  private readonly data = new Map<number, (session: Session) => unknown>();
  private readonly online = new Map<number, Connection>();
  private readonly sockets: WebSocketServer;
  /** Who has knocked while the server hung. */
  private knocks: ((isTaken: boolean) => void)[] = [];
  private readonly heart = setInterval(() => this.beat(), BEAT);
  private readonly hands = setInterval(() => void this.workAhead(), WORK);
  /** The families that must work before they answer these calls. */
  private readonly workers = new Map<string, Family<unknown>>();
  /** When the hour of the last beat began. */
  private hour = 0;
  private isLiving = false;
  private isWorking = false;
  private isClosed = false;

  constructor(
    private readonly server: Server,
    readonly world: World,
    readonly tickets: Tickets,
    readonly hears?: (news: string) => void,
  ) {
    for (const family of world.families) {
      this.offer(family.calls ?? {});
      if (family.works) for (const name of Object.keys(family.calls ?? {})) this.workers.set(name, family);
      for (const [command, record] of family.data ?? []) this.data.set(command, record);
    }
    this.sockets = new WebSocketServer({ server, verifyClient: (_, take) => this.attend(take) });
    // the HTTP server reports its errors itself; without a listener here they would end the process
    this.sockets.on('error', () => {});
    this.sockets.on('connection', (socket) => new Connection(this, socket));
  }

  get players(): World['players'] {
    return this.world.players;
  }
  get conditions(): World['conditions'] {
    return this.world.conditions;
  }
  get port(): number {
    return (this.server.address() as AddressInfo).port;
  }

  private offer(handlers: Handlers): void {
    for (const [name, handler] of Object.entries(handlers)) this.calls.set(name, handler as Handler);
  }
  handler(name: string): Handler | undefined {
    return this.calls.get(name);
  }
  /** The current record of a push; nothing where nobody keeps it. */
  current(command: number, session: Session): unknown {
    return this.data.get(command)?.(session);
  }

  /** An account plays on one page at a time: an earlier page is told why it is disconnected. */
  enter(connection: Connection, playerId: number): void {
    this.online.get(playerId)?.kick(KICK_ELSEWHERE);
    this.online.set(playerId, connection);
  }
  leave(connection: Connection, playerId: number): void {
    if (this.online.get(playerId) === connection) this.online.delete(playerId);
  }
  /** What ends and begins at the full hour is done before anybody asks or goes, though the next beat is yet to come. */
  keepUp(): void {
    if (lastOf(this.world.now, HOUR) !== this.hour) this.beat();
  }
  private attend(...knocks: typeof this.knocks): void {
    this.knocks.push(...knocks);
    const { hangs, down } = this.conditions;
    for (const socket of this.sockets.clients) hangs ? socket.pause() : socket.resume();
    if (!hangs) for (const take of this.knocks.splice(0)) take(!down);
  }
  /** Time passes for all who are in the game. */
  beat(): void {
    const { world } = this;
    this.attend();
    this.hour = lastOf(world.now, HOUR);
    if (this.conditions.still || this.conditions.hangs) return;
    const servers = new Set([...this.online.keys()].map((id) => world.players.get(id)!.server));
    for (const server of servers) {
      world.live(server);
      world.aside(() => world.families.forEach((family) => family.now?.(world, server)));
    }
    for (const id of this.online.keys()) world.act(() => countTime(world.session(id)));
    void this.liveOn();
  }
  /** Time passes where nobody is, too, a little at a time: whoever comes back after weeks needn't wait for all of it. */
  private async liveOn(): Promise<void> {
    if (this.isLiving) return;
    this.isLiving = true;
    try {
      const servers = new Set(this.players.everyone.map((each) => each.server));
      for (const server of [...servers].filter((each) => neighboursOf(this.world, each).length))
        for (const _ of this.world.passBy(server)) {
          await new Promise((next) => setTimeout(next, PAUSE));
          if (this.isClosed) return;
        }
    } catch (error) {
      console.error('sandbox:', error);
    } finally {
      this.isLiving = false;
    }
  }
  /** Does a part of what must be done before a call is answered; false when nothing is left. */
  works(name: string, server: number): boolean {
    const family = this.workers.get(name);
    return !!family && this.world.aside(() => family.works!(this.world, server, true));
  }
  private async workAhead(): Promise<void> {
    const { world, conditions } = this;
    if (this.isWorking || conditions.still || conditions.hangs) return;
    this.isWorking = true;
    try {
      for (const server of new Set(this.players.everyone.map((each) => each.server)))
        for (const family of new Set(this.workers.values()))
          while (!this.isClosed && world.aside(() => family.works!(world, server, false)))
            await new Promise((next) => setTimeout(next, PAUSE));
    } catch (error) {
      console.error('sandbox:', error);
    } finally {
      this.isWorking = false;
    }
  }
  /** Waits until everybody has been disconnected, since that changes records, too. */
  async close(): Promise<void> {
    this.isClosed = true;
    clearInterval(this.heart);
    clearInterval(this.hands);
    const left = [...this.sockets.clients].map((socket) => new Promise((gone) => socket.once('close', gone)));
    for (const take of this.knocks.splice(0)) take(false);
    for (const socket of this.sockets.clients) socket.terminate();
    this.sockets.close();
    await Promise.all(left);
  }
}

class Connection {
  private readonly received = new Counter();
  private readonly sent = new Counter();
  private readonly login: LoginServer;
  private session?: Session;

  constructor(
    private readonly gate: Gate,
    private readonly socket: WebSocket,
  ) {
    this.login = new LoginServer(gate, (playerId) => this.enter(playerId));
    socket.on('message', (data: Buffer) => {
      try {
        this.receive(data);
      } catch (error) {
        console.error('sandbox:', error);
        socket.close();
      }
    });
    socket.on('error', () => socket.terminate());
    socket.on('close', () => this.leave());
  }

  private receive(bytes: Buffer): void {
    const data = ByteBuffer.Pool.pop(new Uint8Array(bytes));
    const { type } = openFrame(data, this.received);
    if (type === FrameType.Ping) this.send(pongFrame(this.sent, Date.now() + this.gate.conditions.clockAhead));
    else if (type === FrameType.Call) this.call(data);
    else throw new Error(`unexpected frame ${type}`);
  }

  private call(data: ByteBuffer): void {
    const id = data.gU4();
    const callback = data.gU4();
    data.gI4();
    const method = serverMethods.get(id);
    if (!method) throw new Error(`unknown method ${id}`);
    const answer = (): void => {
      try {
        this.gate.keepUp();
        if (this.session && this.gate.works(method.name, this.session.player.server)) {
          setTimeout(answer, 0);
          return;
        }
        const args = method.read(data);
        // kept before it is answered: a crash mustn't take back what the player has been told
        const results = this.gate.world.act(() => this.run(method.name, args));
        if (this.isNamed('loseAnswer', method.name)) this.socket.terminate();
        else if (!this.isNamed('keepAnswer', method.name))
          this.send(replyFrame(this.sent, callback, (out) => method.write(out, results as never)));
      } catch (error) {
        if (!(error instanceof Refusal)) console.error(`sandbox: ${method.name}`, error);
        const code = error instanceof Refusal ? error.code : ERROR;
        const why = error instanceof Refusal ? `${code} ${ErrorCodeConfig.getString(code)}` : error;
        this.gate.hears?.(`${method.name} is refused: ${why}`);
        this.send(refusalFrame(this.sent, callback, code, error instanceof Refusal ? error.message : ''));
      }
      if (this.isNamed('closeAfter', method.name)) this.socket.close();
    };
    if (this.gate.conditions.delay) setTimeout(answer, this.gate.conditions.delay);
    else answer();
  }

  private isNamed(condition: 'refuse' | 'loseAnswer' | 'closeAfter' | 'keepAnswer', name: string): boolean {
    return this.gate.conditions[condition].some((each) => name.endsWith(each));
  }
  private run(name: string, args: unknown[]): unknown[] {
    if (this.isNamed('refuse', name)) throw new Refusal(ERROR);
    if (name === 'RPC_Game_Proxy.async_queryGameData') {
      for (const command of args[0] as number[]) this.tell(command);
      return [];
    }
    const own = this.login.answer(name, args);
    if (own) return own;
    if (!this.session) throw new Refusal(NOT_BUILT);
    const handler = this.gate.handler(name);
    if (!handler) {
      (this.gate.hears ?? console.warn)(`sandbox: nobody answers ${name}`);
      throw new Refusal(NOT_BUILT);
    }
    return handler(this.session, ...args) ?? [];
  }
  private tell(command: number): void {
    if (this.session) this.session.push(command, this.gate.current(command, this.session));
  }

  private enter(playerId: number): void {
    this.gate.enter(this, playerId);
    const { world } = this.gate;
    this.session = world.session(playerId);
    const { session } = this;
    world.live(session.player.server);
    world.wake(session);
    this.session.send = (command, record) => this.send(pushFrame(this.sent, command, record));
    // told unasked, after the answer to the login
    setTimeout(() => {
      world.act(() => LoginServer.unasked.forEach((command) => this.tell(command)));
      world.come(session);
    }, 0);
  }
  kick(reason: number): void {
    this.send(pushFrame(this.sent, LoginServer.kickCommand, LoginServer.kickRecord(reason)));
    this.leave();
    setTimeout(() => this.socket.close(), 50);
  }
  private leave(): void {
    if (!this.session) return;
    const { session } = this;
    // a battle that was watched over the end of a contest or a day still counts for it
    this.gate.keepUp();
    this.gate.world.leave(session);
    this.gate.leave(this, this.session.player.id);
    this.session = undefined;
  }

  private send(frame: Uint8Array): void {
    if (this.socket.readyState !== this.socket.OPEN) return;
    const { cut, garbage } = this.gate.conditions;
    if (garbage && Math.random() < garbage) this.socket.send(new Uint8Array([1, 2, 3]));
    else this.socket.send(frame);
    if (cut && Math.random() < cut) this.socket.terminate();
  }
}
