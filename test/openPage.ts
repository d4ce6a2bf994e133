/*
 * Runs the page's own code in the test process, with the sandbox called directly instead of over a
 * network. `openPage` comes first: it gathers the page's message handlers and data owners, and
 * keeps a copy of the fresh caches. `signIn` then brings that copy back and feeds the page the
 * records of another caller, who answers its calls from then on. Both share the maps and variables
 * below, so only one player is signed in at a time.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { root } from '#engine/interface/GRoot';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { ByteBuffer } from '#net/ByteBuffer';
import { useSession } from '#net/calls';
import { type DataOwner, NetManager } from '#net/NetManager';
import { Network } from '#net/Network';
import type { Command } from '#net/records';
import { serverMethods } from '#protocol/servercalls';
import { G } from '#scene/G';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ModuleButtonManager } from '#ui/controllers/ModuleButtonManager';
import { host3d, type UI3DHost } from '#ui/hooks/host3d';
import { PackageManager } from '#ui/packages/PackageManager';
import { PackageScreens } from '#ui/packages/PackageScreens';
import { ViewTable } from '#ui/views/ViewTable';
import { families } from '../sandbox/game/families';
import { LoginServer } from '../sandbox/game/LoginServer';
import type { Caller } from '../sandbox/testWorld';
import { openGame } from './openWidgets';

/** Begins the notice when the server refuses a call. */
export const REFUSED = 'refused:';

const handlers = new Map<number, (record: unknown) => void>();
const owners = new Map<Command<unknown>, DataOwner>();
/**
 * Yields a command's present record for a session. Families without data add nothing, and of two
 * entries for one command the later wins.
 */
const current = new Map(families.flatMap(({ data }) => data ?? []));
let player: Caller | undefined;
let forget = (): void => {};

/** Stands for whatever is drawn in 3D: takes every call, and has every part. */
const nothing: unknown = new Proxy(() => {}, {
  // Arithmetic on it gives 0. `then` has to be undefined: otherwise `await` would take it for a
  // promise, call its `then` and wait forever.
  get: (_, key) => (key === Symbol.toPrimitive ? () => 0 : key === 'then' ? undefined : nothing),
  apply: () => nothing,
  set: () => true,
});

/**
 * Copies one level only: a copied Map still holds the same rows, and instances of classes are
 * handed back as they are. Changes deeper inside therefore outlive a restore.
 */
function copyOf(value: unknown): unknown {
  if (value instanceof Map) return new Map(value);
  if (value instanceof Set) return new Set(value);
  if (Array.isArray(value)) return [...(value as unknown[])];
  return value && Object.getPrototypeOf(value) === Object.prototype ? { ...value } : value;
}
/** Remembers what the caches hold; the answer brings it back. */
function remember(): () => void {
  const caches = Object.values(Cache).filter((each) => typeof each === 'object') as Record<string, unknown>[];
  const before = caches.map((cache) => Object.entries(cache).map(([name, value]) => [name, copyOf(value)] as const));
  return () => {
    for (const [i, cache] of caches.entries()) {
      // Fields that have appeared since go, and the others get their old values, except functions.
      // Values are copied once more here, so that the next player can't alter the remembered ones.
      for (const name of Object.keys(cache)) if (!before[i]!.some(([each]) => each === name)) delete cache[name];
      for (const [name, value] of before[i]!) if (typeof value !== 'function') Reflect.set(cache, name, copyOf(value));
    }
  };
}

/** Opens the whole page without a browser: all families with their screens and panels. The sandbox answers its calls. */
export async function openPage(): Promise<void> {
  // The spies must stand before the managers start, so that whatever these register lands in the
  // two maps.
  await openGame([], () => {
    vi.spyOn(Network, 'addMessageHandler').mockImplementation(
      (command, handler) => void handlers.set(command, handler),
    );
    vi.spyOn(NetManager, 'registerCmd').mockImplementation((command, owner) => void owners.set(command, owner));
    ViewTable.init();
    ControllerManager.init();
    ModuleButtonManager.init();
  });
  // `openGame` ends by removing all stubbed globals, so these can only be set after it.
  for (const name of ['addEventListener', 'removeEventListener']) vi.stubGlobal(name, () => {});
  for (const log of ['log', 'logError'] as const) vi.spyOn(Framework, log).mockReturnValue();
  vi.spyOn(LogUtil, 'debug').mockReturnValue();
  host3d.create = () => nothing as UI3DHost;
  G.sceneManager = nothing as typeof G.sceneManager;
  root.setSize(640, 1136);
  PackageManager.load = PackageScreens.load;
  // An enum of numbers also lists its names among its values; only the numbers are packages to
  // load.
  const packages = Object.values(PackNameEnum).filter((each) => typeof each === 'number');
  await Promise.all(packages.map(PackageScreens.load));
  // Adds the panels that nothing has loaded so far. `Common.bin`, for instance, is skipped because
  // `openWidgets` has already added `Common`.
  for (const file of readdirSync('build/assets/fui/ui').filter((name) => name.endsWith('.bin')))
    if (!UIPackage.getByName(file.slice(0, -4)))
      UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${file}`, 'utf8'));
  useSession({
    showErrorMsg: (code) => notices.roll(`${REFUSED} ${ErrorCodeConfig.getString(code)}`),
    send(id, args, reply) {
      const method = serverMethods.get(id)!;
      // The page has just written the arguments, so reading starts again at the front; the same
      // goes for `out` below.
      args.pos = 0;
      const out = ByteBuffer.Pool.pop();
      try {
        // Arguments and results pass through their byte form as on a real line, so the page
        // decodes its own records instead of sharing the sandbox's objects.
        method.write(out, player!.call(method.name as never, ...(method.read(args) as never)) as never);
      } catch (error) {
        // An error with a code is a refusal, which the page is told about. Without a code it is a
        // fault in the rules and has to fail the test.
        const { code } = error as { code?: number };
        if (code === undefined) throw error;
        reply(code, null);
        return;
      }
      out.pos = 0;
      reply(0, out);
    },
  });
  // Taken last, when everything is loaded but nobody has signed in.
  forget = remember();
}

/** Lets the page do what it has put off for a moment. */
export async function settle(): Promise<void> {
  // Each round moves the game's timer by 250 ms and then lets waiting promises go on. The second
  // round reaches what the first has put off.
  for (let i = 0; i < 2; i++) {
    timer.advance(250);
    await new Promise(setImmediate);
  }
}

/** Signs in on the page as somebody else. */
export async function signIn(caller: Caller): Promise<void> {
  const { session } = caller;
  const { world } = session;
  // Pushes the present record of a command, or null if no family offers one.
  const tell = (command: Command<unknown>): void =>
    world.act(() => session.push(command, current.get(command)?.(session) ?? null));
  player?.leave();
  player = caller;
  // Has to come before the first push, or it would wipe out what the new player is told.
  forget();
  ClockManager.inst.setServerDate(world.now, performance.now());
  world.wake(session);
  // Pushes go straight to the page's handlers; a command without a handler is dropped.
  session.send = (command, record) => handlers.get(command)?.(record);
  LoginServer.unasked.forEach(tell);
  world.come(session);
  // Sorted as numbers, so the order doesn't depend on who registered first. A plain `sort` would
  // compare text and put 1000 before 200.
  for (const command of [...owners.keys()].sort((a, b) => a - b)) tell(command);
  // One owner may stand for several commands, but starts only once, after all its records have
  // come.
  for (const owner of new Set(owners.values())) owner.initMsgs();
  for (const event of [LocalEventName.HomeInitComplete, LocalEventName.DateUpdate, LocalEventName.HomeIconInitComplete])
    Dispatcher.event(event);
  await settle();
}
