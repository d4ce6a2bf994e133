import { beforeAll, expect, test, vi } from 'vitest';
import { contain } from '#engine/stage/contain';
import { MoneyId } from '#rules/player/MoneyId';
import { give } from '../../sandbox/game/goods/bag';
import { DAY, dayOf, HOUR, weekOf } from '../../sandbox/game/time/calendar';
import { type TestWorld, testWorld } from '../../sandbox/testWorld';
import { delayFiles, openWorld } from '../../test/arrivals';
import { prepare } from '../../test/battles';
import { keepBusy } from '../../test/busy';
import { asTap, type Deed, deeds, isWaiting, watchDeeds } from '../../test/deeds';
import { closeAll, loadPage, pass, SEED, signIn, slow } from '../../test/page';
import { battles, halls, type Place, screens } from '../../test/places';
import { choose, type Offer, offerAt, tap } from '../../test/presses';

/** How many things are tapped at each place; `npm run soak taps` tries more, and all places. */
const [THINGS, SHARE] = process.env.PRESSES ? [Number(process.env.PRESSES), 1] : [8, 13];
/** Days of a server, and who visits it then. The market opens on weekends. */
const VISITS: [day: number, weekday: number, level: number][] = [
  [4, 6, 20],
  [14, 3, 45],
  [71, 6, 100],
];
/** So often impatient fingers tap; one in some drums. */
const [TAPS, DRUM, DRUMMERS] = [3, 12, 8];
/** A trial that finds less to tap on proves nothing. */
const LEAST = 50;
/** Milliseconds between their taps, and those that a message takes. */
const PAUSES = [100, 150, 200, 300, 400, 500];
const LINES = [20, 60, 300];
const [MOMENT, CALM] = [50, 1000];
/** Whoever still taps when something could be hit for so long means it: he needs half a second to see it and to stop. */
const SEEN = 600 - MOMENT;
/** Nobody loses anything by these, whatever he has meant, as long as they cost nothing. The last ones only look. */
const HARMLESS =
  /async_(get|query|fetch|read|saveConfig|displayVideo)|Mission_Proxy.async_(request|commit)|XingHang_Proxy.async_complete|async_isUnlockStory|async_chooseChallengeReward|RPC_Arena_Proxy.async_refresh|(CopyTower|ElementPalace)_Proxy.async_enterCopy/;
/** These lead to a line-up, and save the usual one where there was none. */
const LEADS = /调整阵容|TabButtonItem|ThunderMapRowItem|bossItem/;

vi.mock('#scene/cameras/CameraMoveScript', async () => ({
  CameraMoveScript: (await import('#engine/world/scene/Script3D')).Script3D,
}));
vi.mock('#scene/summonFilm', async (load) => ({ ...(await load<object>()), summonFilm: async () => {} }));

let world: TestWorld['world'];
const roll = (limit: number): number => world.roll(limit);
const pick = (from: readonly number[]): number => from[roll(from.length)]!;

beforeAll(async () => {
  await loadPage();
  watchDeeds();
});

/** Signs in as somebody who is in the middle of much; answers where he can go. */
async function enter(day: number, weekday: number, level: number): Promise<Place[]> {
  const place = await testWorld(weekOf(Date.now()) + (6 + weekday) * DAY + 14 * HOUR);
  world = place.world;
  place.conditions.seed = SEED;
  world.act(() => Object.assign(world.server(1), { opened: dayOf(world.now) - (day - 1) * DAY }));
  world.live(1);
  const player = place.join('anna');
  deeds.player = player;
  world.act(() => prepare(player, level));
  keepBusy(player, place.join('ben'));
  const fights = world.act(() => battles(player));
  slow(() => 0);
  await signIn(player, () => {
    delayFiles(
      () => 0,
      () => false,
    );
    openWorld();
  });
  return [...halls(), ...fights, ...(await screens())];
}

interface Tap extends Offer {
  id: number;
  time: number;
  /** When this has come under the finger. */
  since: number;
}
let last = 0;
/** Taps again and again at the same place. */
async function drum(x: number, y: number): Promise<Tap[]> {
  const taps: Tap[] = [];
  const line = pick(LINES);
  slow(() => line);
  let offer = { ...offerAt(x, y), since: -SEEN };
  for (let left = roll(DRUMMERS) ? TAPS : DRUM, time = 0; left; left--) {
    const id = ++last;
    taps.push({ ...offer, id, time });
    asTap(id, () => contain(() => tap(x, y)));
    // some wait until something happens
    const isPatient = !roll(3) && isWaiting(id);
    const end = time + (isPatient ? 2 * CALM : pick(PAUSES));
    while (time < end && (!isPatient || isWaiting(id))) {
      await pass(MOMENT);
      time += MOMENT;
      const next = offerAt(x, y);
      if (next.button !== offer.button || next.row !== offer.row) offer = { ...next, since: time };
    }
  }
  await pass(CALM + 2 * line);
  slow(() => 0);
  return taps;
}

/** What is wrong with a deed of a later tap: the earlier ones have offered something else. */
function faultOf({ name, tap, costs, changes }: Deed, taps: readonly Tap[], earlier: readonly Deed[]): string {
  const i = taps.findIndex(({ id }) => id === tap);
  if (i < 1 || (HARMLESS.test(name) && !costs)) return '';
  const { button, row, time, since } = taps[i]!;
  const before = taps.slice(0, i);
  const other = before.findLast((each) => each.button !== button);
  const isOtherRow = before.some((each) => each.row !== row);
  const same = earlier.filter((each) => each.name === name && each.tap !== tap);
  const isUndone = same.some((each) =>
    [...changes].some(([state, [, after]]) => each.changes.get(state)?.[0] === after),
  );
  if ((other || isOtherRow) && time - since >= SEEN) return '';
  if (LEADS.test(button) && !costs && !isUndone) return '';
  const why = other
    ? `${time - other.time} ms after ${other.button}`
    : costs && isOtherRow
      ? 'in another row'
      : costs && same.some((each) => !each.costs)
        ? 'which was free before'
        : isUndone && 'which undoes it';
  return why ? `${name} by ${button} ${why}; taps at ${taps.slice(0, i + 1).map((each) => each.time)}` : '';
}

let tried = 0;
/** Taps on many things there; answers what was done unasked. */
async function tryPlace({ name, open, isGround, isHall }: Place): Promise<string[]> {
  const faults: string[] = [];
  const purse = Object.values(MoneyId).map((id) => ({ id, count: 1e5 }));
  world.act(() => give(deeds.player!.session, purse, true));
  for (let left = THINGS, isThere = false; left; left--) {
    if (!isThere || isHall) {
      closeAll();
      // some need what the player has used up since
      await Promise.resolve()
        .then(open)
        .catch(() => {});
      await pass(CALM);
    }
    const thing = choose(roll, isGround ? [] : undefined);
    isThere = !!thing;
    if (!thing) continue;
    deeds.done = [];
    const taps = await drum(thing.x, thing.y);
    tried++;
    for (const [i, deed] of deeds.done.entries()) {
      const fault = faultOf(deed, taps, deeds.done.slice(0, i));
      if (fault) faults.push(`${name}, ${thing.path}: ${fault}`);
    }
  }
  return faults;
}

test.each(VISITS)(
  'on day %i, weekday %i, later taps at level %i do only what the first has offered',
  async (...visit) => {
    const faults: string[] = [];
    tried = 0;
    for (const place of (await enter(...visit)).filter((_, i) => i % SHARE === 0))
      faults.push(...(await tryPlace(place)));
    if (SHARE === 1) process.stdout.write(`level ${visit[2]}: ${tried} things tapped again and again\n`);
    expect(faults).toEqual([]);
    expect(tried).toBeGreaterThan(LEAST);
  },
);
