import { EventEmitter } from 'node:events';
import { createServer } from 'node:http';
import { vi } from 'vitest';
import { Fights } from '#battle/Fights';
import { Cache } from '#core/cache/Cache';
import { Dispatcher, type EventHandler, type EventType } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import { timer } from '#engine/stage/Timer';
import { NetManager } from '#net/NetManager';
import { Network } from '#net/Network';
import { creators } from '#net/records';
import { TPlayer } from '#protocol/playerrows';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { Gate } from '../sandbox/game/Gate';
import type { Caller, TestWorld } from '../sandbox/testWorld';
import type { Tickets } from '../sandbox/tickets';

const [CONNECTING, OPEN, CLOSED] = [0, 1, 3];
const FRAME = 16;
const STEP = 10_000;

let gate: Gate;
let socket: LineSocket;
/** So many messages of the server still reach the page. */
let left = Infinity;
/** What the page listens to since it was opened. */
const heard: [type: EventType, caller: unknown, listener: EventHandler][] = [];

/** Both ends of the line between a page and the sandbox's gate. */
class LineSocket {
  static readonly OPEN = OPEN;
  readyState = CONNECTING;
  onopen?: () => void;
  onclose?: () => void;
  onmessage?: (event: { data: ArrayBufferLike }) => void;
  private readonly far = Object.assign(new EventEmitter(), {
    OPEN,
    readyState: OPEN,
    send: (bytes: Uint8Array) => left-- > 0 && this.onmessage?.({ data: bytes.slice().buffer }),
    close: () => this.close(),
    terminate: () => this.close(),
  });

  constructor() {
    socket = this;
    left = Infinity;
    setTimeout(() => {
      gate['sockets'].emit('connection', this.far);
      this.readyState = OPEN;
      this.onopen?.();
    });
  }
  send(bytes: Uint8Array): void {
    this.far.emit('message', bytes);
  }
  close(): void {
    if (this.readyState === CLOSED) return;
    this.readyState = this.far.readyState = CLOSED;
    this.far.emit('close');
    this.onclose?.();
  }
}

/** Brings the page of a player together with the sandbox's gate, without a browser. */
export function joinPage({ world }: TestWorld, { session }: Caller): void {
  vi.useFakeTimers();
  vi.stubGlobal('document', { addEventListener() {} });
  vi.stubGlobal('fetch', () => Promise.reject(new Error('there is no web')));
  vi.stubGlobal('WebSocket', LineSocket);
  const on = Dispatcher.on as (...args: unknown[]) => void;
  vi.spyOn(Dispatcher, 'on').mockImplementation((type: EventType, caller: unknown, listener: EventHandler, args) => {
    heard.push([type, caller, listener]);
    on(type, caller, listener, args);
  });
  // a record of the login server bears the same number
  creators.set(TPlayer.ID, () => new TPlayer());
  gate = new Gate(createServer(), world, { accepts: () => 'valid' } as unknown as Tickets);
  Paramas.set('player_Id', session.player.id);
}
/** Lets happen what only waits for its turn; the clock stands still. */
function settle(): void {
  const now = Date.now();
  for (let frames = 5; frames; frames--) {
    vi.advanceTimersByTime(FRAME);
    timer.advance(FRAME);
  }
  vi.setSystemTime(now);
}
export function pass(milliseconds: number): void {
  for (let time = 0; time < milliseconds; time += STEP) {
    vi.advanceTimersByTime(STEP);
    timer.advance(STEP);
    settle();
  }
}

/** Opens the page anew: nothing is left of what it knew. */
export function openPage(): void {
  Network.disconnect();
  Network.clearMessageHandler();
  for (const registration of heard.splice(0)) Dispatcher.off(...registration);
  Object.assign(timer, { tasks: [], later: [] });
  Fights.ins['running'].clear();
  NetManager.init();
  Cache.init();
  ControllerManager.init();
  Dispatcher.event(LocalEventName.StartConnectNetWork);
  settle();
}
/** Loses whatever the server sends from now on, or after some more messages. */
export function silence(after = 0): void {
  left = after;
}
/** The line drops, and the page connects again. */
export function reconnect(): void {
  socket.close();
  timer.advance(2000);
  settle();
}

/** All that the caches know, by its place. */
export function knowledge(): Map<string, string> {
  const known = new Map<string, string>();
  const seen = new Set<unknown>();
  const tell = (place: string, value: unknown): void => {
    // rows of tables never change
    if (typeof value === 'function' || value === undefined || place.endsWith('itemInfo')) return;
    if (typeof value !== 'object' || value === null) known.set(place, String(value));
    else if (!seen.has(value)) {
      seen.add(value);
      const parts = value instanceof Map || value instanceof Set ? value.entries() : Object.entries(value);
      for (const [key, part] of parts) tell(`${place}.${key}`, part);
    }
  };
  for (const [name, cache] of Object.entries(Cache)) tell(name, cache);
  return known;
}
