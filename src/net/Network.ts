import { Framework } from '#core/device/Framework';
import { environment } from '#core/run/environment';
import { timer } from '#engine/stage/Timer';
import { ByteBuffer } from './ByteBuffer';
import { pingMethod, type Session, useSession } from './calls';
import { EngineDispatcher, EngineEventName } from './EngineDispatcher';
import { Counter, expandZeros, FrameType, openFrame, PLAIN_BODY, writeCall, writePing } from './frames';
import { MessageFactory } from './MessageFactory';
import { type Command, type Message, messages } from './records';
import { contentOf, traceCalls } from './traceCalls';

type Reply = (code: number, body: ByteBuffer | null) => void;

interface Call {
  method: number;
  /** Since when the server owes the answer. */
  owed: number;
  expires: number;
  reply: Reply;
  /** Called when the connection is lost before the answer; nothing where nobody waits for it. */
  lost?: () => void;
  /** When the owner is told that it stays unanswered, and how often he was. */
  overdue: number;
  told: number;
}

/** A frame that waits for its turn. */
interface Packet {
  command: number;
  callback: number;
  code: number;
  /** What its body is, by its record id; 0 without one. */
  record: number;
  body: ByteBuffer | null;
}
interface Arrived extends Packet {
  arrived: number;
}

/** A push that is handed over later. */
interface Scheduled {
  /** Milliseconds since 1970. */
  wakeup: number;
  command: number;
  record: unknown;
}

export const ErrCode_None = 0;
export const ErrCode_Default = 1;
export const ErrCode_Timeout = 2;
export const ErrCode_IOError = 3;

/** Milliseconds that other people may take to come. */
const PEOPLE = 120_000;
const LAST_CALLBACK = 999_999_999;
/** Calls that measure the delay have ids from here on. Their answers are handled first. */
const PINGS = 1_000_000_000;
/** Secure pages reach the same server on a port of its own. */
const SECURE_PORT = 9000;

/** What whoever opened the session wants to hear of it. */
interface SessionOwner {
  onClose?(): void;
  onError?(): void;
  onPong?(serverTime?: number): void;
  onLatePong?(serverTime: number): void;
  onSilence?(method: number, times: number, giveUp: () => void): void;
}

/**
 * The one session with a server. Frames are queued as they arrive and handled in the frame loop, within a budget, so
 * that a burst of data never holds a frame up.
 */
export class Network {
  /** Milliseconds of each frame that handling may take. */
  static doPerFrame = 1_000_000;
  /** Milliseconds since the message arrived that is handled now: while the page sleeps, all of them wait. */
  static waited = 0;
  static callTimeout = 600_000;
  static pingTimeout = 5000;
  private static debug = false;
  /** Kept for the next connection. */
  private static host = '';
  private static port = 0;
  private static socket?: WebSocket;
  private static owner: SessionOwner = {};
  private static out?: ByteBuffer;
  private static sent = new Counter();
  private static received = new Counter();
  private static readonly calls = new Map<number, Call>();
  private static lastCallback = 0;
  private static packets: Arrived[] = [];
  /** When each unanswered ping was sent; undefined for one that was reported as lost. */
  private static pings: (number | undefined)[] = [];
  /** When the last ping was sent that has been answered in time. */
  private static answered = 0;
  /** Methods for which a connection was given up, until one of their calls is answered in time. */
  static readonly ignored = new Set<number>();
  private static readonly handlers = new Map<number, (record: unknown) => void>();
  /** The next one first. */
  private static scheduled: Scheduled[] = [];

  static get connecting(): boolean {
    return !!Network.socket;
  }
  static get connected(): boolean {
    return Network.socket?.readyState === WebSocket.OPEN;
  }

  /**
   * `onPong` hears the server's time, or nothing when a ping stayed unanswered; `onLatePong` the time from the answer to a
   * ping that has been reported as lost. `onSilence` hears every five seconds of a call for whose answer somebody waits
   * in vain, and how often it has heard of it, if the server has answered a later ping: the line isn't the reason.
   */
  static connect<S>(
    host: string,
    port: number,
    self: S,
    onOpen?: (this: S) => void,
    onClose?: (this: S) => void,
    onError?: (this: S) => void,
    onPong?: (this: S, serverTime?: number) => void,
    onLatePong?: (this: S, serverTime: number) => void,
    onSilence?: (this: S, method: number, times: number, giveUp: () => void) => void,
  ): void {
    if (Network.socket) throw new Error('Network is connnecting');
    Network.host = host || Network.host;
    Network.port = port || Network.port;
    const address = environment.isSecure
      ? `wss://${Network.host}:${Network.port + SECURE_PORT}`
      : `ws://${Network.host}:${Network.port}`;
    const owner: SessionOwner = {
      onClose: onClose?.bind(self),
      onError: onError?.bind(self),
      onPong: onPong?.bind(self),
      onLatePong: onLatePong?.bind(self),
      onSilence: onSilence?.bind(self),
    };
    Network.owner = owner;
    const socket = Network.open(address);
    if (!socket) {
      // reported later, like any failed connection
      setTimeout(() => owner === Network.owner && owner.onError?.());
      return;
    }
    socket.binaryType = 'arraybuffer';
    Network.socket = socket;
    Network.out = ByteBuffer.Pool.pop(8192);
    Network.sent = new Counter();
    Network.received = new Counter();
    // events of a closed socket are ignored
    const mine = (run: () => void) => () => {
      if (socket === Network.socket) run();
    };
    socket.onopen = mine(() => {
      Network.ping();
      onOpen?.call(self);
    });
    socket.onclose = mine(() => Network.end(() => owner.onClose?.()));
    socket.onerror = mine(() => Network.end(() => owner.onError?.()));
    socket.onmessage = ({ data }: MessageEvent<ArrayBuffer>) => {
      if (data && socket === Network.socket) Network.receive(data);
    };
    // a page that has slept first handles what has come meanwhile
    timer.frameLoop(1, Network, Network.onEnterFrame);
    timer.loop(1000, Network, Network.timerHandler);
  }

  /** Browsers refuse some addresses at once, such as ports beyond the last. */
  private static open(address: string): WebSocket | undefined {
    try {
      return new WebSocket(address);
    } catch (error) {
      Framework.logError('network', (error as Error).message);
      return undefined;
    }
  }

  /** Ends the session. Waiting calls are dropped; the owner is told only if `raiseEvent` is set. */
  static disconnect(raiseEvent = false): void {
    const { socket, owner } = Network;
    if (!socket) return;
    const { readyState } = socket;
    Network.socket = undefined;
    Network.owner = {};
    socket.close();
    const calls = [...Network.calls.values()];
    Network.calls.clear();
    for (const { lost } of calls) lost?.();
    Network.packets = [];
    Network.pings = [];
    Network.answered = 0;
    Network.clearScheduleMessage();
    Network.lastCallback = 0;
    timer.clear(Network, Network.timerHandler);
    timer.clear(Network, Network.onEnterFrame);
    if (!raiseEvent) return;
    if (readyState === WebSocket.OPEN) owner.onClose?.();
    else if (readyState === WebSocket.CONNECTING) owner.onError?.();
  }

  static ping(): void {
    if (!Network.connected) return;
    Network.pings.push(performance.now());
    Network.write((out) => writePing(out, Network.sent));
  }

  /** Each push has one handler. */
  static addMessageHandler<R>(command: Command<R>, handler: (record: R) => void): void {
    if (Network.handlers.has(command)) throw new Error('Message handler is existed');
    Network.handlers.set(command, handler as (record: unknown) => void);
  }
  static delMessageHandler(command: number): void {
    Network.handlers.delete(command);
  }
  static clearMessageHandler(): void {
    Network.handlers.clear();
  }

  /**
   * The socket was closed. What has arrived is still handled, since the last push may tell why. Then everything is
   * reset, so that the owner may reconnect at once.
   */
  private static end(tell: () => void): void {
    const { socket } = Network;
    while (Network.packets.length) Network.onEnterFrame(Number.POSITIVE_INFINITY);
    // whoever got the last answer may have ended the session himself
    if (socket !== Network.socket) return;
    Network.disconnect();
    tell();
  }

  /** Hands a record to the handler of its push when its time has come. */
  static scheduleMessage(wakeup: number, command: number, record: unknown): void {
    if (!Network.connected) return;
    const { scheduled } = Network;
    const later = scheduled.findIndex((each) => each.wakeup > wakeup);
    scheduled.splice(later < 0 ? scheduled.length : later, 0, { wakeup, command, record });
  }
  /** Hands all of them over at once, before the scene changes. */
  static finishScheduleMessage(): void {
    for (const { command, record } of Network.scheduled.splice(0)) Network.handlers.get(command)?.(record);
  }
  static clearScheduleMessage(): void {
    Network.scheduled = [];
  }

  /** Tells why the server refused, in its own words; `otherwise` stands in for a code that nobody knows. */
  static showErrorMsg(code: number, text: string, otherwise?: string): void {
    EngineDispatcher.event(EngineEventName.ShowError, otherwise === undefined ? [code, text] : [code, text, otherwise]);
  }
  /** Tells developers what went over the line: a name or command, and its content. */
  static addServerLog(name: string, text: string): void {
    EngineDispatcher.event(EngineEventName.TestAddLog, [name, text]);
  }
  /** Tells `addServerLog` of every push, and of the calls of a namespace. */
  static setDebug(namespace: string): void {
    Network.debug = true;
    traceCalls(
      messages[namespace] ?? {},
      (name, text) => Network.addServerLog(name, text),
      (code, text) => Network.showErrorMsg(code, text),
    );
  }

  private static write(fill: (out: ByteBuffer) => void): void {
    const out = Network.out!;
    out.clear();
    fill(out);
    Network.socket!.send(out.bufferView.slice(0, out.length));
  }

  static send(method: number, args: ByteBuffer, reply: Reply, lost?: () => void, isPatient = false): void {
    if (Network.connected) {
      Network.lastCallback = Network.lastCallback === LAST_CALLBACK ? 1 : Network.lastCallback + 1;
      const isPing = method === pingMethod;
      const callback = Network.lastCallback + (isPing ? PINGS : 0);
      if (Network.calls.has(callback)) throw new Error('Callback id unexpected');
      const sent = performance.now();
      const expires = sent + (isPing ? Network.pingTimeout : Network.callTimeout);
      const owed = sent + (isPatient ? PEOPLE : 0);
      Network.calls.set(callback, { method, owed, expires, reply, lost, overdue: owed + Network.pingTimeout, told: 0 });
      Network.write((out) => writeCall(out, Network.sent, method, callback, args));
    } else lost?.();
    ByteBuffer.Pool.push(args);
  }

  /** Handles a frame. A broken one is reported and dropped; the session continues. */
  private static receive(frame: ArrayBuffer): void {
    try {
      const packet = Network.readFrame(frame);
      if (packet) Network.packetHandler(packet);
    } catch (error) {
      Framework.logError('network', (error as Error).message);
    }
  }
  private static packetHandler(packet: Packet): void {
    const arrived = { ...packet, arrived: performance.now() };
    if (packet.callback >= PINGS) Network.packets.unshift(arrived);
    else Network.packets.push(arrived);
  }
  private static readFrame(frame: ArrayBuffer): Packet | null {
    let data = ByteBuffer.Pool.pop(frame);
    const { type, elided } = openFrame(data, Network.received);
    if (elided) {
      const whole = expandZeros(data.gView(data.avaliable));
      ByteBuffer.Pool.push(data);
      data = ByteBuffer.Pool.pop(whole);
    }
    const packet = Network.readPacket(type, data);
    if (!packet?.body) ByteBuffer.Pool.push(data);
    return packet;
  }
  private static readPacket(type: FrameType, data: ByteBuffer): Packet | null {
    if (type === FrameType.Pong) {
      Network.pongHandler(data.gI8());
      return null;
    }
    if (type !== FrameType.Reply && type !== FrameType.Push) throw new Error('Unexpected packet type');
    const number = data.gU4();
    const [command, callback] = type === FrameType.Push ? [number, 0] : [0, number];
    const code = type === FrameType.Reply ? data.gU4() : 0;
    if (!data.avaliable) return { command, callback, code, record: 0, body: null };
    return { command, callback, code, record: data.gI4() || PLAIN_BODY, body: data };
  }
  private static pongHandler(serverTime: number): void {
    const sent = Network.pings.shift();
    if (sent === undefined) {
      Network.owner.onLatePong?.(serverTime);
      return;
    }
    Network.answered = sent;
    Network.owner.onPong?.(serverTime);
  }

  private static onEnterFrame(budget = Network.doPerFrame): void {
    const start = performance.now();
    try {
      while (Network.pollPacket() && performance.now() - start <= budget);
    } catch (error) {
      // those behind it wait for the next frame
      Framework.logError('network', (error as Error).stack ?? error);
    }
  }
  /** Handles the first packet that waits, if there is one. */
  private static pollPacket(): boolean {
    const packet = Network.packets.shift();
    if (!packet) return false;
    try {
      Network.handle(packet);
    } finally {
      if (packet.body) ByteBuffer.Pool.push(packet.body);
    }
    return true;
  }
  private static handle({ command, callback, code, record, body, arrived }: Arrived): void {
    Network.waited = performance.now() - arrived;
    if (callback) {
      const call = Network.calls.get(callback);
      Network.calls.delete(callback);
      if (!call) return;
      if (!call.told) Network.ignored.delete(call.method);
      call.reply(code, body);
      return;
    }
    const handler = Network.handlers.get(command);
    if (!handler && !Network.debug) return;
    const message = Network.read(command, record, body);
    if (Network.debug) Network.addServerLog(`${command}`, contentOf(message));
    handler?.(message);
  }

  private static read(command: number, record: number, body: ByteBuffer | null): Message | null {
    try {
      const message = MessageFactory.create(record) ?? null;
      if (body) message?.__read(body);
      return message;
    } catch {
      // without the numbers that the server has made up, so that it is reported once
      throw new Error(`push ${command} can't be read`);
    }
  }

  /** Fails calls that have waited too long, hands over pushes whose time has come, and reports lost pings. */
  private static timerHandler(): void {
    const now = performance.now();
    const { owner, socket } = Network;
    // whoever is told may end the session
    const goesOn = (): boolean => socket === Network.socket;
    const late = [...Network.calls].filter(([, { expires }]) => expires <= now);
    for (const [callback, call] of late.sort(([, a], [, b]) => a.expires - b.expires)) {
      if (!goesOn()) return;
      Network.calls.delete(callback);
      call.reply(ErrCode_Timeout, null);
    }
    while (goesOn() && Network.scheduled.length && Network.scheduled[0]!.wakeup <= Date.now()) {
      const { command, record } = Network.scheduled.shift()!;
      Network.handlers.get(command)?.(record);
    }
    for (let i = 0; i < Network.pings.length && goesOn(); i++) {
      const sent = Network.pings[i];
      if (sent === undefined) continue;
      if (sent + Network.pingTimeout > now) break;
      Network.pings[i] = undefined;
      owner.onPong?.();
    }
    if (goesOn()) Network.findSilence(now);
  }
  /** Tells of the call that has waited for longest, if the line isn't the reason. */
  private static findSilence(now: number): void {
    // the answer may be among them
    if (Network.packets.length) return;
    const [callback, call] = [...Network.calls].find(([, { lost, owed }]) => lost && owed < Network.answered) ?? [];
    if (!call || now < call.overdue) return;
    // a page that has slept hears later what has come meanwhile
    call.overdue = now + Network.pingTimeout;
    call.told++;
    const giveUp = (): void => {
      Network.calls.delete(callback!);
      call.reply(ErrCode_Timeout, null);
    };
    Network.owner.onSilence?.(call.method, call.told, giveUp);
  }
}

const session: Session = {
  send: (...call) => Network.send(...call),
  showErrorMsg: (code, text) => Network.showErrorMsg(code, text),
};
useSession(session);
