import { EventEmitter } from 'node:events';
import { readdirSync, readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { vi } from 'vitest';
import { Fights } from '#battle/Fights';
import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher, type EventHandler, type EventType } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import type { GComponent } from '#engine/interface/GComponent';
import { root } from '#engine/interface/GRoot';
import { GTextInput } from '#engine/interface/GTextInput';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { fonts } from '#engine/stage/textLayout';
import { EngineDispatcher } from '#net/EngineDispatcher';
import { NetManager } from '#net/NetManager';
import { Network } from '#net/Network';
import { creators } from '#net/records';
import { TPlayer } from '#protocol/playerrows';
import { serverMethods } from '#protocol/servercalls';
import { G } from '#scene/G';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ModuleButtonManager } from '#ui/controllers/ModuleButtonManager';
import { host3d, type UI3DHost } from '#ui/hooks/host3d';
import { PackageManager } from '#ui/packages/PackageManager';
import { PackageScreens } from '#ui/packages/PackageScreens';
import { ViewManager } from '#ui/ViewManager';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { ModuleRegManager } from '#ui/views/ModuleRegManager';
import { ViewDelayManager } from '#ui/views/ViewDelayManager';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { waiting } from '#widgets/whenFree';
import { Gate } from '../sandbox/game/Gate';
import type { Caller } from '../sandbox/testWorld';
import type { Tickets } from '../sandbox/tickets';
import { openGame } from './openWidgets';

const PANELS = 'build/assets/fui/ui';
const [CONNECTING, OPEN, CLOSED] = [0, 1, 3];
const FRAME = 50;
/** Long times pass in so many steps. */
const STEPS = 200;
/** Until the home screen is open, with its icons and red dots. */
const ARRIVAL = 6000;
const { setImmediate: nextTurn } = globalThis;

/** Draws other lots on the page, and in the sandboxes that follow it. */
export const SEED = Number(process.env.SEED) || 1;
/** Draws numbers from 0 to 1 in so many rows, the same for the same seed. */
export function lots(seed: number, rows: number): (() => number)[] {
  return Array.from({ length: rows }, (_, row) => {
    let state = Math.imul(seed * rows + row + 1, 0x9e3779b1);
    return () => {
      state = (state + 0x6d2b79f5) | 0;
      let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
      mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
      return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
    };
  });
}

interface News {
  /** Names of what the page has asked for. */
  calls: string[];
  refusals: string[];
  errors: unknown[];
}
let happened: News = { calls: [], refusals: [], errors: [] };
/** What has happened since this was last asked. */
export function news(): News {
  const before = happened;
  happened = { calls: [], refusals: [], errors: [] };
  return before;
}

let gate: Gate | undefined;
let socket: LineSocket;
/** So many messages of the server still reach the page. */
let left = Infinity;
/** Milliseconds that the next message takes. */
let travel = (): number => 0;
interface Bus {
  on(type: EventType, caller: unknown, listener: EventHandler, args?: unknown[] | null): void;
  off(type: EventType, caller: unknown, listener: EventHandler): void;
}
/** End what the page listens to since it was opened. */
let heard: (() => void)[] = [];

interface Way {
  due: number;
  messages: (() => void)[];
}
/** Both ends of the line between the page and the sandbox's gate. */
class LineSocket {
  static readonly OPEN = OPEN;
  readyState = CONNECTING;
  onopen?: () => void;
  onclose?: () => void;
  onmessage?: (event: { data: ArrayBufferLike }) => void;
  private readonly far = Object.assign(new EventEmitter(), {
    OPEN,
    readyState: OPEN,
    send: (bytes: Uint8Array) => {
      const data = bytes.slice().buffer;
      if (left-- > 0) this.carry(this.down, () => this.onmessage?.({ data }));
    },
    close: () => this.close(),
    terminate: () => this.close(),
  });
  /** What is under way in each direction, and when the last of it arrives: no message overtakes another. */
  private readonly up: Way = { due: 0, messages: [] };
  private readonly down: Way = { due: 0, messages: [] };

  constructor() {
    socket = this;
    left = Infinity;
    setTimeout(() => {
      if (this.readyState === CLOSED) return;
      gate!['sockets'].emit('connection', this.far);
      this.readyState = OPEN;
      this.onopen?.();
    }, travel());
  }
  private carry(way: Way, arrive: () => void): void {
    const now = performance.now();
    way.due = Math.max(way.due, now + travel());
    if (way.due <= now) {
      arrive();
      return;
    }
    way.messages.push(arrive);
    setTimeout(() => {
      const next = way.messages.shift()!;
      if (this.readyState === OPEN) next();
    }, way.due - now);
  }
  send(bytes: Uint8Array): void {
    this.carry(this.up, () => this.far.emit('message', bytes));
  }
  close(): void {
    if (this.readyState === CLOSED) return;
    this.readyState = this.far.readyState = CLOSED;
    this.far.emit('close');
    this.onclose?.();
  }
}

/** Stands for whatever is drawn in 3D: takes every call, and has every part. */
const scene: unknown = new Proxy(() => {}, {
  get: (_, key) => {
    if (key === Symbol.toPrimitive) return () => 0;
    if (key === Symbol.iterator) return () => [].values();
    return key === 'then' ? undefined : scene;
  },
  apply: () => scene,
  set: () => true,
});

/**
 * Loads the whole page without a browser: all families with all their screens. It speaks with the sandbox's gate, and its
 * time stands still until `pass`.
 */
export async function loadPage(): Promise<void> {
  const packages = readdirSync(PANELS).flatMap((file) => /^(?!Common|Num)(\w+)\.bin$/.exec(file)?.[1] ?? []);
  await openGame(packages);
  await Promise.all(Object.values(PackNameEnum).map((pkg) => PackageScreens.load(pkg as PackNameEnum)));
  Object.assign(fonts, JSON.parse(readFileSync('build/assets/fui/theme.json', 'utf8')).fonts);
  host3d.create = () => scene as UI3DHost;
  const loadSceneById = (_: number, come?: () => void): void => come?.();
  Object.assign(G, { gameCamera: scene, sceneManager: { gameScene: scene, loadSceneById } });
  root.setSize(stage.width, stage.height);
  vi.spyOn(Framework, 'log').mockReturnValue();
  vi.spyOn(Framework, 'logError').mockImplementation((...told) => void happened.errors.push(told));
  vi.spyOn(LogUtil, 'debug').mockReturnValue();
  // however long loading has taken
  vi.useFakeTimers({ now: Date.parse(`${process.env.DAY}+08:00`) });
  [Math.random] = lots(SEED, 1) as [() => number];
  // whoever presses a field types a name or a number, whichever it takes
  vi.spyOn(GTextInput.prototype, 'focus').mockImplementation(function (this: GTextInput) {
    this.accept('晨星7');
  });
  // pictures never come
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  vi.stubGlobal('WebSocket', LineSocket);
  PackageManager.load = PackageScreens.load;
  page.game = { show: () => ViewManager.showView(ModuleType.Navbar) } as typeof page.game;
  const target = { addEventListener() {}, removeEventListener() {} };
  Object.assign(globalThis, target, {
    root,
    ViewManager,
    document: target,
    location: { reload() {} },
    window: { open() {} },
  });
  // a record of the login server bears the same number
  creators.set(TPlayer.ID, () => new TPlayer());
  for (const bus of [Dispatcher, EngineDispatcher] as Bus[]) {
    const { on } = bus;
    bus.on = (type, caller, listener, args) => {
      heard.push(() => bus.off(type, caller, listener));
      on(type, caller, listener, args);
    };
  }
  const { send } = Network;
  Network.send = (method, ...rest) => {
    happened.calls.push(serverMethods.get(method)!.name);
    send(method, ...rest);
  };
}

/** Some time later: what was sent arrives, and the page moves on. */
export async function pass(milliseconds: number): Promise<void> {
  const step = Math.max(FRAME, milliseconds / STEPS);
  for (let time = 0; time < milliseconds; time += step) {
    try {
      vi.advanceTimersByTime(step);
    } catch (error) {
      happened.errors.push(error);
    }
    Tween.advance(step);
    timer.advance(step);
    await new Promise(nextTurn);
  }
}

/** Closes everything: some screens can only be closed by their own buttons. */
export function closeAll(): void {
  const views = root.children.flatMap((layer) => [...((layer as GComponent).children ?? [])] as BaseGUIView[]);
  for (const key of [...ViewManager['showed']].reverse()) ViewManager.hide(key);
  for (const view of views.filter(({ isShow }) => isShow)) view.hide();
  ViewManager['showed'] = [];
  ViewManager['stack'] = [];
}

/** Opens the page anew as a player: nothing is left of what it knew. `begin` brings what else the page starts with. */
export async function signIn({ session }: Caller, begin?: () => void): Promise<void> {
  closeAll();
  Network.disconnect();
  Network.clearMessageHandler();
  for (const end of heard) end();
  heard = [];
  Object.assign(timer, { tasks: [], later: [] });
  waiting.clear();
  ViewDelayManager['shared'] = undefined;
  Fights.ins['own'].clear();
  Fights.ins.front = undefined;
  ViewManager['entries'].clear();
  ModuleButtonManager['entries'].clear();
  RedTipManager['manager'] = undefined;
  ClockManager['instance'] = undefined;
  if (gate?.world !== session.world) {
    if (gate) clearInterval(gate['heart']);
    const tickets = { accepts: () => 'valid' } as unknown as Tickets;
    gate = new Gate(createServer(), session.world, tickets, (why) => happened.refusals.push(why));
  }
  Paramas.setParam('player_Id', session.player.id);
  NetManager.init();
  Cache.init();
  ControllerManager.init();
  ModuleRegManager.init();
  ModuleButtonManager.init();
  begin?.();
  Dispatcher.event(LocalEventName.StartConnectNetWork);
  await pass(ARRIVAL);
}

/** From now on each message takes as long as this draws. */
export function slow(draw: () => number): void {
  travel = draw;
}
/** The line drops. The page connects again by itself. */
export const drop = (): void => socket.close();
/** Loses whatever the server sends from now on, or after some more messages. */
export function silence(after = 0): void {
  left = after;
}
/** The line drops, and the page connects again. */
export async function reconnect(): Promise<void> {
  drop();
  await pass(ARRIVAL);
}

/** All that the caches know, by its place. */
export function knowledge(): Map<string, string> {
  const known = new Map<string, string>();
  /** What holds the value that is told now, so that nothing is told within itself. */
  const holders = new Set<unknown>();
  const tell = (place: string, value: unknown): void => {
    // rows of tables never change
    if (typeof value === 'function' || value === undefined || place.endsWith('itemInfo')) return;
    if (typeof value !== 'object' || value === null) known.set(place, String(value));
    else if (!holders.has(value)) {
      holders.add(value);
      const parts = value instanceof Map || value instanceof Set ? value.entries() : Object.entries(value);
      for (const [key, part] of parts) tell(`${place}.${key}`, part);
      holders.delete(value);
    }
  };
  for (const [name, cache] of Object.entries(Cache)) tell(name, cache);
  return known;
}
