import { beforeAll, expect, test } from 'vitest';
import { ModuleType } from '#core/screens/ModuleType';
import { itemTable } from '#core/tables/t_item';
import { GButton } from '#engine/interface/GButton';
import type { GObject } from '#engine/interface/GObject';
import { lastPress, pressed } from '#net/calls';
import { Network } from '#net/Network';
import { serverMethods } from '#protocol/servercalls';
import { MoneyId } from '#rules/player/MoneyId';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { families } from '../../sandbox/game/families';
import { give } from '../../sandbox/game/goods/bag';
import { type Caller, type TestWorld, testWorld } from '../../sandbox/testWorld';
import { shownIn } from '../../test/openWidgets';
import { closeAll, loadPage, pass, SEED, signIn, slow } from '../../test/page';
import { choose, doors, hearerAt, tap } from '../../test/presses';

/** Double taps on each screen; `npm run soak taps` tries more, and all screens. */
const [PRESSES, SHARE] = process.env.PRESSES ? [Number(process.env.PRESSES), 1] : [10, 8];
/** Milliseconds that a message takes, and after which the second tap comes; else it comes with the answer to the first. */
const TAPS: [line: number, later?: number][] = [[60, 150], [60, 300], [60, 500], [60], [300]];
const MOMENT = 50;
/** By these nobody loses anything, whatever he has meant. */
const HARMLESS = /async_(get|query|request|commit|fetch|read|saveConfig|setArrange)|reward|award/i;

let place: TestWorld;
let player: Caller;
/** Calls that are under way, and the press to which each belongs. */
const asked: { name: string; press: number }[] = [];
/** Presses that wait for an answer. */
const waits = new Set<number>();
/** What the server has changed, but for what it only gave. */
const deeds: { name: string; press: number; costs: boolean }[] = [];

/** Notes what a call changes. */
function watched(name: string, answer: (...args: unknown[]) => unknown): typeof answer {
  const known = (): string => JSON.stringify(player.session.player.families);
  return (...args) => {
    const [{ press }] = asked.splice(0, asked.findIndex((each) => each.name === name) + 1).slice(-1) as typeof asked;
    const before = HARMLESS.test(name) || known();
    let results: unknown;
    const change = player.changeBy(() => {
      results = answer(...args);
    });
    const costs = Object.values(change).some((by) => by < 0);
    if (before !== true && before !== known()) deeds.push({ name, press, costs });
    return results;
  };
}

beforeAll(async () => {
  await loadPage();
  const { send } = Network;
  Network.send = (method, args, reply, lost) => {
    const press = pressed();
    asked.push({ name: serverMethods.get(method)!.name, press });
    waits.add(press);
    const hear: typeof reply = (...answer) => {
      waits.delete(press);
      reply(...answer);
    };
    send(method, args, hear, lost);
  };
  for (const { calls = {} } of families)
    for (const [name, answer] of Object.entries(calls))
      Object.assign(calls, { [name]: watched(name, answer as never) });
});

/** What a press there offers: the button, and the row that it belongs to. Numbers count on. */
function offerAt(x: number, y: number): { button: string; row: string } {
  const hearer = hearerAt(x, y);
  if (!(hearer instanceof GButton)) return { button: '', row: '' };
  let row: GObject | null = hearer;
  while (row && !(row instanceof ListRenderer)) row = row.parent;
  const texts = row ? shownIn(row).map((part) => ('text' in part ? part.text : '')) : [];
  const [button, around] = [`${hearer.name} ${hearer.title}`, texts.join(' ')].map((words) =>
    words.replace(/\d+/g, ''),
  );
  return { button: button!, row: around! };
}

test.each([20, 45, 100])('a second tap does nothing that the first has not offered, at level %i', async (level) => {
  place = await testWorld();
  place.conditions.seed = SEED;
  player = place.grown('anna', level);
  const { session } = player;
  place.world.act(() =>
    give(
      session,
      itemTable.all().map(({ id }) => ({ id, count: 20 })),
      true,
    ),
  );
  slow(() => 0);
  await signIn(player);
  const faults = new Set<string>();
  let times = SEED;
  for (const [module, tab] of (await doors()).filter((_, i) => i % SHARE === 0)) {
    if (!ModuleUtil.isModuleOpen(module, tab, false)) continue;
    place.world.act(() => Object.values(MoneyId).forEach((id) => give(session, [{ id, count: 1e5 }])));
    for (let left = PRESSES; left; left--) {
      const next = choose((limit) => place.world.roll(limit));
      if (!next || left === PRESSES) {
        closeAll();
        ViewManager.showView(module, tab, null as never);
        await pass(900);
        continue;
      }
      const { path, x, y } = next;
      const [line, later] = TAPS[times++ % TAPS.length]!;
      slow(() => line);
      const first = offerAt(x, y);
      tap(x, y);
      const press = lastPress();
      if (later || !waits.has(press)) await pass(later ?? 500);
      while (!later && waits.has(press)) await pass(MOMENT);
      const second = offerAt(x, y);
      tap(x, y);
      const again = lastPress();
      await pass(1000 + 2 * line);
      slow(() => 0);
      const isOther = (costs: boolean): boolean =>
        first.button !== second.button || (costs && first.row !== second.row);
      for (const deed of deeds.splice(0))
        if (again > press && deed.press === again && isOther(deed.costs))
          faults.add(`${ModuleType[module]} ${path}, ${later ?? 'answered'}: ${second.button} ${deed.name}`);
    }
  }
  expect([...faults]).toEqual([]);
});
