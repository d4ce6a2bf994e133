import { mkdtempSync, renameSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { MoneyId } from '#rules/player/MoneyId';
import { usualConditions } from './conditions';
import { families } from './game/families';
import { give, owned, pay } from './game/goods/bag';
import { loadTables } from './game/loadTables';
import { neighboursOf } from './game/people/neighbours';
import { DAY, HOUR } from './game/time/calendar';
import { World } from './game/World';
import { Players } from './players';

vi.mock('node:fs', async (load) => {
  const fs = await load<typeof import('node:fs')>();
  return { ...fs, renameSync: vi.fn(fs.renameSync) };
});

test('a deed between two players happens whole or not at all, wherever the machine stops', async () => {
  await loadTables();
  const rename = vi.mocked(renameSync).getMockImplementation()!;
  let isDone = false;
  for (let step = 1; !isDone; step++) {
    const folder = mkdtempSync(join(tmpdir(), 'deeds-'));
    const players = new Players(folder);
    const world = new World(players, { ...usualConditions(), settled: true }, families);
    const ids = ['anna', 'ben'].map((name) => players.create(name, 1, name, 1, 1, world.now).id);
    const balances = (of: World): number[] => of.act(() => ids.map((id) => owned(of.session(id), MoneyId.diamond)));
    const [before = 0] = balances(world);

    let left = step;
    vi.mocked(renameSync).mockImplementation((from, to) => {
      if (--left === 0) throw new Error('the power is gone');
      rename(from, to);
    });
    const present = (): void =>
      world.act(() => {
        pay(world.session(ids[0]!), [{ id: MoneyId.diamond, count: 100 }]);
        give(world.session(ids[1]!), [{ id: MoneyId.diamond, count: 100 }]);
      });
    try {
      present();
      isDone = true;
    } catch (error) {
      expect((error as Error).message).toBe('the power is gone');
    }
    vi.mocked(renameSync).mockImplementation(rename);

    const after = balances(new World(new Players(folder), usualConditions(), families));
    // once the whole deed is written down, it counts
    expect(after).toEqual(step === 1 ? [before, before] : [before - 100, before + 100]);
    rmSync(folder, { recursive: true });
  }
});

test('whoever begins with a deed that fails has never been, and the next try brings nobody twice', async () => {
  await loadTables();
  const folder = mkdtempSync(join(tmpdir(), 'deeds-'));
  const players = new Players(folder);
  const world = new World(players, { ...usualConditions(), settled: true }, families);
  const rename = vi.mocked(renameSync).getMockImplementation()!;
  world.act(() => world.server(1));
  vi.mocked(renameSync).mockImplementationOnce(() => {
    throw new Error('the disk is full');
  });
  expect(() => world.live(1)).toThrow('the disk is full');
  vi.mocked(renameSync).mockImplementation(rename);
  expect(players.everyone).toEqual([]);
  const anna = world.act(() => world.join('anna', 1, 'anna', 1, 1, world.now));
  const before = structuredClone(anna.player);
  const refused = (): void =>
    world.act(() => {
      anna.touch().gone = world.now;
      throw new Error('refused');
    });
  expect(refused).toThrow('refused');
  expect(anna.player).toEqual(before);
  world.live(1);
  expect(neighboursOf(new World(new Players(folder), usualConditions(), families), 1)).toHaveLength(40);
  rmSync(folder, { recursive: true });
});

test('a clock that was moved ahead goes on from there after a restart', async () => {
  await loadTables();
  const folder = mkdtempSync(join(tmpdir(), 'deeds-'));
  const conditions = usualConditions();
  const world = new World(new Players(folder), conditions, families);
  world.live(1);
  conditions.clockAhead = 10 * DAY;
  world.live(1);
  // the last full hour that the server lived through
  expect(new World(new Players(folder), usualConditions(), families).now).toBeGreaterThan(world.now - HOUR);
  rmSync(folder, { recursive: true });
});
