import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { usualConditions } from './conditions';
import { World } from './game/World';
import { Players } from './players';

vi.mock('node:fs', async (load) => {
  const fs = await load<typeof import('node:fs')>();
  return { ...fs, writeFileSync: vi.fn(fs.writeFileSync) };
});

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'players-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

test('a player is the same after a restart, and as last saved after a crash in the middle of a write', () => {
  const players = new Players(folder);
  const captain = players.create('guest', 1, '陆远', 1, 1, 1000);
  captain.level = 7;
  captain.families.bag = { coins: 12 };
  players.save(captain);
  const saved = structuredClone(captain);

  captain.level = 8;
  const write = vi.mocked(writeFileSync).getMockImplementation()!;
  vi.mocked(writeFileSync).mockImplementationOnce((file, text) => {
    write(file, String(text).slice(0, 20));
    throw new Error('the power is gone');
  });
  expect(() => players.save(captain)).toThrow();

  const again = new Players(folder);
  expect(again.of('guest', 1)).toEqual([saved]);
  expect(again.of('guest', 2)).toEqual([]);
  expect(readdirSync(folder)).toEqual([`${captain.id}.json`]);
  expect(again.create('other', 1, '橘晴', 2, 1, 2000).id).toBe(captain.id + 1);
});

test.each(['', '{"id":1000', '\0\0\0', '{}', '[]', 'null'])(
  'a player whose file holds %j costs nobody else',
  (text) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    const players = new Players(folder);
    const [first, second] = [
      players.create('one', 1, '陆远', 1, 1, 1000),
      players.create('two', 1, '橘晴', 2, 1, 1000),
    ];
    writeFileSync(join(folder, `${first.id}.json`), text);
    const again = new Players(folder);
    expect(again.get(second.id)).toEqual(second);
    expect(again.of('one')).toEqual([]);
    // the damaged player can still be looked up by others
    expect(again.get(first.id)?.id).toBe(first.id);
    expect(warn.mock.calls.join()).toContain(`${first.id}.json`);
    expect(readdirSync(folder)).toContain(`${first.id}.json.damaged`);
    expect(new Players(folder).store.damaged).toEqual([]);
    warn.mockRestore();
  },
);

test('players whose files were deleted can still be looked up by others, the newest, too', () => {
  const open = (): World => new World(new Players(folder), usualConditions(), []);
  const world = open();
  const ids = ['one', 'two', 'three'].map(
    (name) => world.act(() => world.join(name, 1, name, 1, 1, world.now)).player.id,
  );
  for (const id of ids.slice(1)) rmSync(join(folder, `${id}.json`));
  const { players } = open();
  expect(ids.map((id) => players.get(id)?.id)).toEqual(ids);
  expect(players.of('three')).toEqual([]);
});
