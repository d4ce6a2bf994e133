import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { usualConditions } from './conditions';
import { families } from './game/families';
import type { Family } from './game/family';
import { running } from './game/goods/activities';
import { send } from './game/goods/letters';
import { loadTables } from './game/loadTables';
import { mail } from './game/rules/mail';
import { DAY, dayOf, HOUR, lastOf, weekOf } from './game/time/calendar';
import { period } from './game/time/periods';
import { World } from './game/World';
import { Players } from './players';

test('moments, periods, activities', async () => {
  await loadTables();
  const folder = mkdtempSync(join(tmpdir(), 'world-'));
  const conditions = usualConditions();
  const seen: string[] = [];
  const cup: Family<object, { round: number }> = {
    name: 'cup',
    start: () => ({}),
    share: () => ({ round: 0 }),
    next: ({ now }) => {
      const w = weekOf(now) + 6 * DAY + 12 * HOUR;
      const five = lastOf(now, 300_000, w) + 300_000;
      return now < w ? w : five <= w + HOUR ? five : w + 7 * DAY;
    },
    due(world, server, time) {
      const s = world.shared(cup, server);
      s.round++;
      seen.push(new Date(time + 8 * HOUR).toISOString().slice(5, 16));
    },
  };
  const eggs: Family<{ ends: number; robots: number }, { due: Record<number, number> }> = {
    name: 'eggs',
    start: () => ({ ends: 0, robots: 0 }),
    share: () => ({ due: {} }),
    next: (world, server) => Math.min(...Object.values(world.shared(eggs, server).due), Infinity),
    due(world, server, time) {
      const { due } = world.shared(eggs, server);
      for (const [id, ends] of Object.entries(due))
        if (ends === time) {
          delete due[Number(id)];
          world.session(Number(id)).of(eggs).robots++;
        }
    },
  };
  const today = period({
    name: 'arena.day',
    start: ({ now }) => dayOf(now),
    first: () => ({ fights: 0, bonus: false }),
    over: (s, old) => old.fights >= 2 && !old.bonus && send(s, 'ArenaDay', '110010001#5'),
  });
  const players = new Players(folder);
  const world = new World(players, conditions, [...families, cup, eggs]);
  const anna = world.session(players.create('anna', 1, 'Anna', 1, 1, world.now).id);
  world.act(() => world.server(1));
  world.act(() => {
    today(anna).fights += 2;
    anna.shared(eggs).due[anna.player.id] = world.now + 90 * 60_000;
  });
  expect(running(anna).length).toBeGreaterThan(3);
  conditions.clockAhead = 14 * DAY;
  world.pass(1);
  expect(seen.length).toBe(26);
  expect(anna.of(eggs).robots).toBe(1);
  expect(world.act(() => today(anna).fights)).toBe(0);
  expect(anna.of(mail).letters.length).toBe(1);

  // after a whole year only the last weeks are lived through, but planned moments still happen
  world.act(() => {
    anna.shared(eggs).due[anna.player.id] = world.now + HOUR;
  });
  const rounds = seen.length;
  conditions.clockAhead += 365 * DAY;
  world.pass(1);
  expect(anna.of(eggs).robots).toBe(2);
  expect(seen.length - rounds).toBeGreaterThanOrEqual(4 * 13);
  expect(seen.length - rounds).toBeLessThanOrEqual(5 * 13);
  rmSync(folder, { recursive: true });
});
