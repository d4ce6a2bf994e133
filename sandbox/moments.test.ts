/*
 * Checks how the game's world catches up on time during which nobody played. Each test starts with
 * a fresh world that holds the loaded tables, one server and the player anna. Sleeping moves the
 * conditions' clock ahead and then lets the server pass the time up to it. Two small families
 * defined here, cup and eggs, only count what falls due, so a moment that is skipped or lived
 * twice shows as a wrong number. The later tests look at the letters, periods and lots of the real
 * game in the same way.
 */
import { createServer } from 'node:http';
import { beforeEach, expect, test } from 'vitest';
import { usualConditions } from './conditions';
import { families } from './game/families';
import type { Family } from './game/family';
import { Gate } from './game/Gate';
import { running } from './game/goods/activities';
import { send } from './game/goods/letters';
import { loadTables } from './game/loadTables';
import { joinArena } from './game/ranks/arenaRanks';
import { mail } from './game/rules/mail';
import { endOf, season } from './game/rules/transcendencygame/state';
import type { Session } from './game/Session';
import { DAY, dayOf, HOUR, lastOf, MINUTE, weekOf } from './game/time/calendar';
import { period } from './game/time/periods';
import { World } from './game/World';
import { Players } from './players';
import type { Tickets } from './tickets';

/** On Sunday from twelve to one there is a round every five minutes. */
const ROUNDS = 13;
const cup: Family<object, { rounds: number }> = {
  name: 'cup',
  start: () => ({}),
  share: () => ({ rounds: 0 }),
  // Both ends of the hour count: at 12:55 the answer is 13:00, the thirteenth round, and at 13:00
  // it is noon a week later.
  next: ({ now }) => {
    const first = weekOf(now) + 6 * DAY + 12 * HOUR;
    const next = lastOf(now, 5 * MINUTE, first) + 5 * MINUTE;
    if (now < first) return first;
    return next <= first + HOUR ? next : first + 7 * DAY;
  },
  due: (world, server) => void world.shared(cup, server).rounds++,
};
/** Each player has one egg, which hatches at a time of its own. */
const eggs: Family<{ hatched: number }, { due: Record<string, number> }> = {
  name: 'eggs',
  start: () => ({ hatched: 0 }),
  share: () => ({ due: {} }),
  // Infinity stands for no moment to come; without it an empty list would be the only special
  // case.
  next: (world, server) => Math.min(...Object.values(world.shared(eggs, server).due), Infinity),
  // Hatches only the eggs fixed for exactly this time. Deleting the entry keeps an egg from
  // hatching twice and lets `next` move on to a later one.
  due(world, server, time) {
    const { due } = world.shared(eggs, server);
    for (const id of Object.keys(due).filter((each) => due[each] === time)) {
      delete due[id];
      world.session(Number(id)).of(eggs).hatched++;
    }
  },
};

let world: World;
let anna: Session;
beforeEach(async () => {
  await loadTables();
  const players = new Players();
  world = new World(players, usualConditions(), [...families, cup, eggs]);
  world.act(() => world.server(1));
  anna = world.session(players.create('anna', 1, 'Anna', 1, 1, world.now).id);
});
const lay = (after: number): void => world.act(() => void (anna.shared(eggs).due[anna.player.id] = world.now + after));
const sleep = (time: number): void => {
  world.conditions.clockAhead += time;
  world.pass(1);
};

test('a server lives through all that it has slept over, once', () => {
  expect(running(anna).length).toBeGreaterThan(3);
  // a new server begins at the full hour
  sleep(0);
  // Rounds may already have been played when the test begins on a Sunday, so only the difference
  // counts. Fourteen days hold two Sundays: 2 * 13 = 26.
  const { rounds } = anna.shared(cup);
  lay(90 * MINUTE);
  sleep(14 * DAY);
  expect([anna.shared(cup).rounds - rounds, anna.of(eggs).hatched]).toEqual([2 * ROUNDS, 1]);
});

test('of a whole year only the first and the last weeks are lived through, but nothing that was fixed is forgotten', () => {
  lay(100 * DAY);
  sleep(365 * DAY);
  // Six Sundays make 78 rounds, where a whole year would make several hundred. The egg of day 100
  // lies in the part that is left out and still hatches.
  expect([anna.shared(cup).rounds, anna.of(eggs).hatched]).toEqual([6 * ROUNDS, 1]);
});

test('who comes in the middle of it finds everything lived through, once', () => {
  const small = new World(new Players(), usualConditions(), [cup]);
  small.act(() => small.server(1));
  small.conditions.clockAhead += 365 * DAY;
  const rest = small.passBy(1);
  // Takes a single step and leaves the catching up unfinished, so that `pass` meets it halfway.
  // Finishing `rest` afterwards must not add a round.
  rest.next();
  small.pass(1);
  const rounds = (): number => small.act(() => small.shared(cup, 1).rounds);
  const found = rounds();
  for (const _ of rest);
  expect([found, rounds()]).toEqual([6 * ROUNDS, 6 * ROUNDS]);
});

test('what runs when everybody leaves ends at its time and is paid, however late they come back', () => {
  sleep(endOf(world.now) + 2 * HOUR - world.now);
  const left = world.now;
  world.act(() => {
    joinArena(anna);
    season(anna).fights[0]++;
  });
  sleep(100 * DAY);
  // Letters must bear the time at which each contest ended: those dated at her return on day 100
  // fall outside these three weeks.
  const early = anna.of(mail).letters.filter(({ sent }) => sent < left + 21 * DAY);
  expect(early.map(({ sender }) => sender)).toEqual(expect.arrayContaining(['竞技场', '竞技决赛', '超凡段位赛']));
});

test('a period ends with what is due for it, and the next one begins anew', () => {
  const today = period({
    name: 'fights',
    start: ({ now }) => dayOf(now),
    first: () => ({ fights: 0 }),
    over: (session, { fights }) => fights >= 2 && send(session, 'ArenaDay', '110010001#5'),
  });
  world.act(() => (today(anna).fights += 2));
  // Two fights bring one letter on the first day. The second day ends with no fights, so the count
  // stays at one.
  for (let day = 0; day < 2; day++) {
    world.conditions.clockAhead += DAY;
    expect([world.act(() => today(anna).fights), anna.of(mail).letters.length]).toEqual([0, 1]);
  }
});

test('however long a page is open, its player draws the same lots', () => {
  const gate = new Gate(createServer(), world, {} as Tickets);
  // The gate's own timer would add beats between those that the test counts.
  clearInterval(gate['heart']);
  gate.enter({} as Parameters<Gate['enter']>[0], anna.player.id);
  gate.beat();
  // Read only after one beat, so whatever the player's arrival sets off doesn't count. An
  // unchanged seed means that the 200 beats drew no lot from it.
  const { seed } = world.conditions;
  // one neighbour in some minutes talks or prays
  for (let beats = 0; beats < 200; beats++) gate.beat();
  expect(world.conditions.seed).toBe(seed);
});
