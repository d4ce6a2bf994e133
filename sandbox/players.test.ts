import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { Players } from './players';

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'players-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

test('a player is the same after a restart, and a half-written file is forgotten', () => {
  const players = new Players(folder);
  const captain = players.create('guest', 1, '陆远', 1, 1, 1000);
  captain.level = 7;
  captain.families.bag = { coins: 12 };
  players.save(captain);
  writeFileSync(join(folder, `${captain.id}.json.part`), '{"id":');

  const again = new Players(folder);
  expect(again.of('guest', 1)).toEqual([captain]);
  expect(again.of('guest', 2)).toEqual([]);
  expect(readdirSync(folder)).toEqual([`${captain.id}.json`]);
  expect(again.create('other', 1, '橘晴', 2, 1, 2000).id).toBe(captain.id + 1);
});
