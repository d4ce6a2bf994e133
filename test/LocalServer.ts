import { ByteBuffer } from '#net/ByteBuffer';
import { Counter, FrameType, openFrame } from '#net/frames';
import type { Command, Message } from '#net/records';
import { pongFrame, pushFrame, refusalFrame, replyFrame } from '#net/serverFrames';
import { type Calls, serverMethods } from '#protocol/servercalls';

type Answer = (...args: unknown[]) => unknown[] | number;

/** The client's end of the line, as the platform would offer it. */
class LocalSocket {
  static readonly CONNECTING = 0;
  static readonly OPEN = 1;
  readyState = LocalSocket.CONNECTING;
  onopen?: () => void;
  onclose?: () => void;
  onmessage?: (event: { data: ArrayBuffer }) => void;

  constructor(readonly url: string) {
    LocalServer.current.socket = this;
  }
  send(bytes: Uint8Array): void {
    LocalServer.current.receive(bytes.slice());
  }
  close(): void {
    this.readyState = 3;
  }
}

/** A server in the same process, in place of the platform's sockets: answers calls by name, and pushes. */
export class LocalServer {
  static readonly Socket = LocalSocket;
  static current: LocalServer;
  socket?: LocalSocket;
  /** What came, by name. */
  readonly heard: string[] = [];
  answersPings = true;
  /** Milliseconds that each answer waits. */
  delay = 0;
  private received = new Counter();
  private sent = new Counter();
  private readonly answers = new Map<string, Answer>();

  constructor() {
    LocalServer.current = this;
  }

  /** Answers a call with its results, or refuses it with an error code. */
  on<N extends keyof Calls>(name: N, answer: (...args: Calls[N]['args']) => Calls[N]['results'] | number): void {
    this.answers.set(name, answer as unknown as Answer);
  }
  push<R extends Message>(command: Command<R>, record: R): void {
    this.send(pushFrame(this.sent, command, record));
  }

  open(): void {
    this.received = new Counter();
    this.sent = new Counter();
    this.socket!.readyState = LocalSocket.OPEN;
    this.socket!.onopen?.();
  }
  cut(): void {
    this.socket!.readyState = 3;
    this.socket!.onclose?.();
  }
  /** Sends a made-up frame; it is only let in when it carries the number that the client waits for. */
  sendRaw(frame: Uint8Array, numbered = true): void {
    const bytes = frame.slice();
    const number = this.sent.next();
    if (numbered && bytes.length > 1) bytes[1] = number;
    this.send(bytes);
  }
  private send(bytes: Uint8Array): void {
    this.socket!.onmessage?.({ data: bytes.slice().buffer });
  }

  receive(bytes: Uint8Array<ArrayBuffer>): void {
    const data = ByteBuffer.Pool.pop(bytes);
    const { type } = openFrame(data, this.received);
    if (type === FrameType.Ping) {
      this.heard.push('ping');
      if (this.answersPings) this.send(pongFrame(this.sent, Date.now()));
      return;
    }
    const method = serverMethods.get(data.gU4())!;
    const callback = data.gU4();
    data.gI4();
    this.heard.push(method.name);
    const answer = this.answers.get(method.name)?.(...method.read(data));
    if (answer === undefined) return;
    const { socket } = this;
    const send = (): void => {
      if (socket !== this.socket) return;
      this.send(
        typeof answer === 'number'
          ? refusalFrame(this.sent, callback, answer, 'refused')
          : replyFrame(this.sent, callback, (out) => method.write(out, answer as never)),
      );
    };
    if (this.delay) setTimeout(send, this.delay);
    else send();
  }
}
