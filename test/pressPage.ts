/*
 * Runs the client page and the sandbox's rules in one process, joined by a queue instead of a
 * socket. `openPage` takes over the clock, collects the message handlers and loads the views;
 * `signIn` then answers the page's calls through the player and puts replies and pushed records
 * into `line`. They reach the page only when `pass` moves the clock, so `openPage` has to run
 * before `signIn`. Arguments, results and records are written to bytes and read back on their way
 * across.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ConfigMgr } from '#core/config/ConfigMgr';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { root } from '#engine/interface/GRoot';
import { contain } from '#engine/stage/contain';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { fonts } from '#engine/stage/textLayout';
import { ByteBuffer } from '#net/ByteBuffer';
import { useSession } from '#net/calls';
import { NetManager } from '#net/NetManager';
import { Network } from '#net/Network';
import type { Command, Message } from '#net/records';
import { serverMethods } from '#protocol/servercalls';
import { G } from '#scene/G';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { PackageScreens } from '#ui/packages/PackageScreens';
import { ViewManager } from '#ui/ViewManager';
import { ViewTable } from '#ui/views/ViewTable';
import { Refusal } from '../sandbox/game/family';
import { LoginServer } from '../sandbox/game/LoginServer';
import type { Session } from '../sandbox/game/Session';
import type { Caller } from '../sandbox/testWorld';
import { openGame } from './openWidgets';

const PANELS = 'build/assets/fui/ui';
const FRAME = 50;
/** The 3D scene, which nobody sees: it takes everything and does nothing. */
const scene: object = new Proxy(() => scene, {
  get(_, name) {
    // Arithmetic and string conversion need a primitive; getting the proxy back here would throw a
    // TypeError.
    if (name === Symbol.toPrimitive) return () => 0;
    return name === Symbol.iterator ? () => [].values() : scene;
  },
  // Modules run in strict mode, where an assignment throws unless this trap returns true.
  set: () => true,
});
/**
 * Keyed by command number; a second registration for the same command replaces the first.
 */
const handlers = new Map<number, (record: unknown) => void>();
/** What is on its way to the page. */
let line: (() => void)[] = [];
let now = Date.now();

/** Opens the whole page in this process: all families with all their views. Its time stands still until `pass`. */
export async function openPage(): Promise<void> {
  vi.spyOn(Date, 'now').mockImplementation(() => now);
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  // Stands before the managers' `init` below, so that what they register lands in `handlers`,
  // where `signIn` looks it up.
  vi.spyOn(Network, 'addMessageHandler').mockImplementation((command, handler) => {
    handlers.set(command, handler as (record: unknown) => void);
  });
  Object.assign(fonts, JSON.parse(readFileSync('build/assets/fui/theme.json', 'utf8')).fonts);
  Object.assign(globalThis, { root, ViewManager, Cache, ConfigMgr, addEventListener() {}, removeEventListener() {} });
  // `Shop.bin` gives `Shop`; names that begin with Common or Num, and files of other types, give
  // nothing.
  const packages = readdirSync(PANELS).flatMap((file) => /^(?!Common|Num)(\w+)\.bin$/.exec(file)?.[1] ?? []);
  await openGame(packages, () => {
    const loadSceneById = (_: number, come: () => void): void => come();
    Object.assign(G, { gameCamera: scene, sceneManager: { gameScene: scene, loadSceneById } });
    NetManager.init();
    ControllerManager.init();
    ViewTable.init();
  });
  for (const pkg of Object.values(PackNameEnum)) await PackageScreens.load(pkg as PackNameEnum);
}

/** Some time later: what the server has sent arrives, and the page moves on. */
export function pass(milliseconds: number): void {
  // Time moves in whole frames, so a span is rounded up: `pass(120)` runs three frames and moves
  // the clock by 150.
  for (const end = now + milliseconds; now < end; ) {
    now += FRAME;
    const arrived = line;
    // The queue is swapped before anything is delivered, so an answer to a call made during
    // delivery waits for the next frame.
    line = [];
    arrived.forEach(contain);
    Tween.advance(FRAME);
    timer.advance(FRAME);
  }
}

/**
 * The result holds only the bytes written, without the unused rest of the buffer.
 */
const written = (write: (out: ByteBuffer) => void): ByteBuffer => {
  const out = ByteBuffer.Pool.pop(1024);
  write(out);
  return ByteBuffer.Pool.pop(out.bufferView.slice(0, out.length));
};

/** Signs a player in on the page; the rules answer it. `heard` is told of each call, and of why it was refused. */
export function signIn(player: Caller, heard: (call: string, refusal?: Refusal) => void): void {
  const { session } = player;
  const { world } = session;
  player.come();
  session.send = (command, record) => {
    // Written at once, so later changes to the record by the rules don't reach the page.
    const body = written((out) => record.__write(out));
    // both sides of the protocol are here, and some of their records share a number
    const copy = record.__id() ? new (record.constructor as new () => Message)() : null;
    copy?.__read(body);
    // The handler is looked up on arrival; a command without one is dropped.
    line.push(() => handlers.get(command)?.(copy));
  };
  const data = new Map<number, (session: Session) => unknown>(world.families.flatMap((family) => family.data ?? []));
  // Pushes the data of each command, or null where no family offers any. The empty list serves as
  // the call's results.
  const tell = (commands: readonly number[]): [] => {
    world.act(() =>
      commands.forEach((each) => session.push(each as Command<unknown>, data.get(each)?.(session) ?? null)),
    );
    return [];
  };
  useSession({
    send(id, args, reply) {
      const { name, read, write } = serverMethods.get(id)!;
      const values = read(written((out) => out.sView(args.bufferView.subarray(0, args.length))));
      try {
        const results =
          name === 'RPC_Game_Proxy.async_queryGameData'
            ? tell(values[0] as number[])
            : player.call(name, ...(values as never));
        heard(name);
        const body = written((out) => write(out, results as never));
        line.push(() => reply(0, body));
      } catch (error) {
        // Only a refusal by the rules becomes an answer with its code; any other error is thrown
        // on to the caller.
        if (!(error instanceof Refusal)) throw error;
        heard(name, error);
        const body = written((out) => out.sView(new TextEncoder().encode(error.message)));
        line.push(() => reply(error.code, body));
      }
    },
    showErrorMsg() {},
  });
  ClockManager.inst.setServerDate(world.now, now);
  tell(LoginServer.unasked);
  Cache.login.loginSucc = true;
  NetManager.loginSucc = true;
  NetManager.requeryGameData();
  // Forty frames, in which queued replies and records arrive before the home events are raised.
  pass(2000);
  Dispatcher.event(LocalEventName.HomeInitComplete);
  Dispatcher.event(LocalEventName.RedTipEnable);
  pass(2000);
}
