import { writeSync } from 'node:fs';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ConfigMgr } from '#core/config/ConfigMgr';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Counter } from '#net/frames';
import { pushFrame } from '#net/serverFrames';
import type { Samples } from '#ui/samples';
import { ViewManager } from '#ui/ViewManager';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { heroes } from '../../sandbox/game/people/heroes';
import type { Session } from '../../sandbox/game/Session';
import { DAY } from '../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../sandbox/testWorld';
import { closeAll, loadPage, news, pass, signIn } from '../../test/page';
import { allSamples } from '../../test/presses';
import { Veteran } from '../../test/soak/player/Veteran';
import { familyScreens, type Screen } from '../../tools/show/screens';

/** How long the account is played: `npm run soak life` takes two years, and then opens all screens. */
const DAYS = Number(process.env.DAYS ?? 7);
const LEVEL = 60;
/** Months that are missed, by their first and last day. */
const AWAY = [
  [150, 260],
  [400, 510],
  [580, 690],
] as const;
/** The day on which everything that a sandbox keeps in memory has come up, and how many megabytes may still come. */
const [SETTLED, MORE] = [100, 30];
const isTrial = DAYS > SETTLED;
/** What a family keeps may be so much more after all days than ever in the first half; small things have some room. */
const [GROWN, ROOM] = [1.2, 10_000];
/** Times on a busy machine differ by less. */
const FAR = 1.5;
/** The best of so many times counts: the first one fills what all share. */
const TIMES = 3;
const TOLD = 6;
/** Opens no more when everything in it was claimed. */
const OVER = ['SevenDayLogin'];
/** What is always there, and what has no place of its own: battles, a tool of developers, a closed line. */
const FRAME = [ModuleType.Home, ModuleType.Navbar, PanelType.HomeBgView];
const APART = /^(Copy|Editor|FightDetailView|ReConnect|CreateRole)$/;
const MOMENT = 300;

let samples: Samples;
beforeAll(async () => {
  await loadPage();
  Object.assign(globalThis, { theGame: { Cache } });
  samples = await allSamples();
});

/** A trial tells its numbers, also when all is well. */
const tell = (line: string): void => void (isTrial && writeSync(1, `${line}\n`));
const sum = (all: Map<string, number>): number => [...all.values()].reduce((one, other) => one + other, 0);

setFlagsFromString('--expose-gc');
const collect = runInNewContext('gc') as () => void;
function megabytes(): number {
  collect();
  return process.memoryUsage().heapUsed / 2 ** 20;
}
/** Processor time, since others use the machine, too. */
async function timeOf(deed: () => Promise<unknown> | unknown): Promise<number> {
  const before = process.cpuUsage();
  await deed();
  const { user, system } = process.cpuUsage(before);
  return (user + system) / 1000;
}

/** Bytes that each family keeps about the player and the servers. */
function keptOf({ world, player }: Session): Map<string, number> {
  const kept = new Map<string, number>();
  const all = [player, world.server(0), world.server(player.server)].flatMap(({ families }) =>
    Object.entries(families),
  );
  for (const [name, state] of all) {
    const family = name.replace(/\d+$/, '');
    kept.set(family, (kept.get(family) ?? 0) + (JSON.stringify(state)?.length ?? 0));
  }
  return kept;
}

/** Plays one account day by day; returns what has no end. */
function playYears({ world, conditions }: TestWorld, caller: Caller): string[] {
  const { session } = caller;
  const start = world.now;
  const veteran = new Veteran(caller);
  /** The most that each family kept in the first half of the time: films and lists come and go. */
  const most = new Map<string, number>();
  let memory = 0;
  for (let day = 1; day <= DAYS; day++) {
    if (AWAY.some(([from, until]) => day >= from && day < until)) continue;
    conditions.clockAhead += start + day * DAY - world.now;
    world.live(session.player.server);
    veteran.visit();
    if (day === SETTLED) memory = megabytes();
    if (day <= DAYS / 2)
      for (const [family, size] of keptOf(session)) most.set(family, Math.max(size, most.get(family) ?? 0));
    if (!(day % 50)) tell(`day ${day}: level ${session.player.level}, ${veteran.summons} heroes summoned`);
  }
  // cups, seasons and lists fill in their own time
  if (DAYS < 4 * SETTLED) return [];
  const more = megabytes() - memory;
  tell(`The sandbox has ${more.toFixed(0)} MB more in memory after day ${DAYS} than after day ${SETTLED}.`);
  const grown = [...keptOf(session)].filter(([family, size]) => size > GROWN * (most.get(family) ?? 0) + ROOM);
  return [
    ...(more > MORE ? ['memory'] : []),
    ...grown.map(
      ([family, size]) => `${family}: ${most.get(family) ?? 0} bytes in the first half of the time, then ${size}`,
    ),
  ];
}

/** Bytes of each record that a page gets when it opens. */
function messagesOf({ session }: Caller): Map<string, number> {
  const { world } = session;
  const sizes = new Map<string, number>();
  const count = new Counter();
  session.send = (command, record) => {
    const { name } = record.constructor;
    sizes.set(name, (sizes.get(name) ?? 0) + pushFrame(count, command, record).length);
  };
  world.act(() => {
    for (const [command, recordOf] of world.families.flatMap(({ data = [] }) => data))
      session.push(command, recordOf(session));
  });
  world.come(session);
  world.leave(session);
  return sizes;
}

/** Opens a screen from home; the time that it took, or nothing where it doesn't open by itself. */
async function open({ module, panel, name }: Screen): Promise<number | undefined> {
  closeAll();
  for (const each of [ModuleType.Navbar, ModuleType.Home]) ViewManager.showView(each);
  const time = await timeOf(async () => {
    ViewManager.showView(module, panel, samples[name as keyof Samples]?.({ Cache, ConfigMgr }) as never);
    await pass(MOMENT);
  });
  return (ViewManager.getView((panel ?? module)!) as BaseGUIView | undefined)?.isShow ? time : undefined;
}
async function openAll(player: Caller, times: Map<string, number>, faults: Set<string>): Promise<void> {
  await signIn(player);
  for (const screen of [...familyScreens().values()].flat()) {
    if (FRAME.includes((screen.panel ?? screen.module)!) || APART.test(screen.name)) continue;
    news();
    const time = await open(screen);
    const { errors } = news();
    for (const error of errors) faults.add(`${screen.name}: ${error}`);
    if (time !== undefined) times.set(screen.name, Math.min(time, times.get(screen.name) ?? Infinity));
  }
}

const far: string[] = [];
function compare(what: string, [mine, other]: number[]): void {
  const told = `${what}: ${mine!.toFixed(0)}, and ${other!.toFixed(0)} for the young account`;
  tell(told);
  if (mine! > FAR * other!) far.push(told);
}
/** Tells where the old account has most more than the young one. */
function tellMost([mine, other]: readonly Map<string, number>[]): void {
  const more = (name: string): number => mine!.get(name)! - (other!.get(name) ?? 0);
  const names = [...mine!.keys()].sort((a, b) => more(b) - more(a));
  for (const name of names.slice(0, TOLD))
    tell(`  ${name} ${mine!.get(name)!.toFixed(0)}, ${(other!.get(name) ?? 0).toFixed(0)}`);
}
/** Returns the screens that open only for the young account, and what goes wrong only for the old one. */
async function compareScreens(both: readonly Caller[]): Promise<string[]> {
  const signIns = both.map(() => Infinity);
  for (let time = 0; time < TIMES; time++)
    for (const [i, player] of both.entries()) signIns[i] = Math.min(signIns[i]!, await timeOf(() => signIn(player)));
  compare('Milliseconds of the sign-in', signIns);
  const times = both.map(() => new Map<string, number>());
  const faults = both.map(() => new Set<string>());
  for (let time = 0; time < TIMES; time++)
    for (const [i, player] of both.entries()) await openAll(player, times[i]!, faults[i]!);
  const [mine, other] = times as [Map<string, number>, Map<string, number>];
  for (const name of mine.keys()) if (!other.has(name)) mine.delete(name);
  const closed = [...other.keys()].filter((name) => !mine.has(name));
  for (const name of closed) other.delete(name);
  compare(`Milliseconds of ${mine.size} screens`, times.map(sum));
  tellMost(times);
  expect(mine.size).toBeGreaterThan(300);
  return [
    ...closed.filter((name) => !OVER.includes(name)),
    ...[...faults[0]!].filter((fault) => !faults[1]!.has(fault)),
  ];
}

test('who has played for years finds everything as quickly as a young account with as many heroes', async () => {
  const place = await testWorld();
  const { world } = place;
  world.live(1);
  const old = place.grown('anna', LEVEL);
  const endless = playYears(place, old);
  const young = place.grown('ben', old.session.player.level);
  world.act(() => Object.assign(young.session.of(heroes), structuredClone(old.session.of(heroes))));
  const messages = [old, young].map(messagesOf);
  compare('Bytes of all messages at the sign-in', messages.map(sum));
  tellMost(messages);
  const lost = isTrial ? await compareScreens([old, young]) : [];
  expect({ endless, far, lost }).toEqual({ endless: [], far: [], lost: [] });
});
