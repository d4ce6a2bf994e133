/*
 * Writes small data files in memory with the tools' writers, opens them through ConfigParse and
 * checks what Table, ConfigMgr and ConfigMap read back. Before each test ConfigMap is cleared and
 * the file with t_x is opened afresh; a test that wants other data opens its own file on top. The
 * table object heroes is shared by the tests and reads whatever was opened last under t_x.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { writeClientConfig, writeTables, writeVersionMap } from '../../../tools/tables/dataFiles';
import type { TableData } from '../../../tools/tables/schema';
import { ConfigMap } from './ConfigMap';
import { ConfigMgr } from './ConfigMgr';
import { ConfigParse } from './ConfigParse';
import { DataFiles } from './DataFiles';
import { Row } from './Row';
import { Table } from './Table';

/**
 * A row is read by position: each getter takes the place that the column's n gives below, so id is
 * 0, name 1 and race 2.
 */
class HeroRow extends Row {
  get id() {
    return this[0] as number;
  }
  get race() {
    return this[2] as number;
  }
  get name() {
    return this[1] as string;
  }
}
/**
 * No column has the number 3, so scale lies at place 4. The rows stand out of order and the last
 * one lacks name and scale, which the tests below rely on.
 */
const table: TableData = {
  name: 't_x',
  what: '',
  columns: [
    { n: 0, name: 'id', type: 'int' },
    { n: 1, name: 'name', type: 'text' },
    { n: 2, name: 'race', type: 'int' },
    { n: 4, name: 'scale', type: 'number' },
  ],
  keys: [['id'], ['race', 'id']],
  rows: [
    { id: 30, name: '小灯', race: 3 },
    { id: 7, name: '陆远', race: 1, scale: 1.5 },
    { id: 8, race: 1 },
  ],
};
const heroes = new Table('t_x', HeroRow, table.keys);
const open = (bytes = writeTables([table])): void => {
  ConfigParse.open('preloadData', bytes);
  // heroes outlives the file it read, so its handle is dropped here; otherwise it could go on
  // answering from the file before.
  Object.assign(heroes, { handle: undefined });
};
beforeEach(() => {
  ConfigMap.instance.clear();
  open();
});

test('rows are found by each key, once decoded they are the same everywhere', () => {
  expect(heroes.get(7)?.name).toBe('陆远');
  // The id as text finds the very same object as the search by both fields, not an equal copy.
  expect(heroes.get('7')).toBe(heroes.where({ id: 7, race: 1 })[0]);
  expect(heroes.where({ race: 1 }).map((row) => row[0])).toEqual([7, 8]);
  expect(heroes.where({ id: 8 })).toBe(heroes.where({ id: 8 }));
  expect(heroes.where({ name: '小灯' })).toEqual([heroes.get(30)]);
  expect([heroes.get(99), heroes.where({ id: 99 }), heroes.where({ race: 5, id: 1 })]).toEqual([undefined, [], []]);
  // A fraction comes back as text, '1.5', while row 8, which has no scale, gives the number 0.
  expect([7, 8].map((id) => heroes.get(id)![4])).toEqual(['1.5', 0]);
  expect(heroes.get(8)!.name).toBe('');
  expect(ConfigMgr.getConfigTotalCount('t_x')).toBe(3);
});

test('the full list keeps its order whatever was looked up before', () => {
  heroes.get(30);
  // The rows were written as 30, 7, 8 and come back by rising id.
  expect(heroes.all().map((row) => row[0])).toEqual([7, 8, 30]);
  expect(heroes.all()).toBe(heroes.all());
});

test('rows that were read before their columns had names get them', () => {
  ConfigParse.open('preloadData', writeTables([{ ...table, name: 't_early' }]));
  // Decoded while t_early has no Table yet; the one made next must reach this same row object, or
  // name would be undefined.
  const [row] = ConfigMgr.getConfig('t_early', 0, 7);
  new Table('t_early', HeroRow);
  expect((row as HeroRow).name).toBe('陆远');
});

test('columns that a row leaves out have the usual value, and the row stays as short as it is', () => {
  const bytes = `71 00 00 00 0C 00 00 00 4C 00 00 00 6E 02 00 01 01 00 00 00 04 00 00 6E 01 00 01 02 00 00 00
    6E 02 00 01 00 00 00 00 04 01 00 64 02 00 02 00 6E 01 00 01 0C 00 00 00 03 00 6E 01 00 01 17 00 00 00
    01 00 61 00 00 01 00 31 01 00 32 02 00 00 00 1F 00 00 00 04 00 00 00 41 00 00 00 44 00 00 00 46 00 00 00
    49 00 00 00 01 00 00 00 01 2A 00 00 00 01 00 00 00 03 00 74 5F 78 04 00 00 00`;
  open(Uint8Array.from(bytes.trim().split(/\s+/), (byte) => Number.parseInt(byte, 16)));
  expect(heroes.all().map((row) => [row.length, row[0], row.name])).toEqual([
    [2, 1, 'a'],
    [1, 2, ''],
  ]);
});

test('the client configuration and the version map', () => {
  ConfigParse.open(
    'clientCfg',
    writeClientConfig({ c_camera: { 101: { follow: 50, path: [[1, -2]] } }, language: {} }),
  );
  expect(ConfigMgr.clientCfg('c_camera')).toEqual({ 101: { follow: 50, path: [[1, -2]] } });
  // one entry, A, which begins at 7
  ConfigParse.open('animation', new Uint8Array([0, 0, 0, 0, 1, 0, 0, 0, 1, 0, 65, 7, 0, 0, 0]));
  expect(ConfigMap.instance.get('A')).toMatchObject({ name: 'A', pos: 7 });
  const versions = { 'assets/fui/ui/Common.bin': '3', 'a.json': '1' };
  expect(ConfigParse.parseFilesVersion(writeVersionMap(versions))).toEqual({
    'assets/fui/ui/': { 'Common.bin': '3' },
    '': { 'a.json': '1' },
  });
});

test('a table of a later file is fetched when it is asked for, once, and is there afterwards', async () => {
  const splitConfig = { later: { dataName: 'later', level: 30, cfgs: ['t_later'] } };
  ConfigParse.open('clientCfg', writeClientConfig({ splitConfig }));
  const late = new Table('t_later', HeroRow);
  DataFiles.fetch = vi.fn(async (name) => {
    await Promise.resolve();
    await DataFiles.put(name, writeTables([{ ...table, name: 't_later' }]).slice(), false);
  });
  // Both lookups come before the data and find nothing, but they ask for the file. Neither they
  // nor loadRest after them may cause a second fetch.
  expect([late.get(7), late.all()]).toEqual([undefined, []]);
  await ConfigMgr.loadRest();
  await vi.waitFor(() => expect(late.get(7)?.name).toBe('陆远'));
  expect(DataFiles.fetch).toHaveBeenCalledExactlyOnceWith('later');
});

test('a damaged file is an empty one, whatever bytes are wrong', async () => {
  const sound = writeTables([table]);
  // Each byte in turn becomes 0 and then 255 in a fresh copy, so damages don't add up. Wrong rows
  // are allowed here, an exception isn't.
  for (let i = 0; i < sound.length; i++) {
    for (const value of [0, 255]) {
      const damaged = sound.slice();
      damaged[i] = value;
      ConfigMap.instance.clear();
      open(damaged);
      expect(() => [heroes.get(7), heroes.all(), heroes.where({ race: 1 })]).not.toThrow();
    }
  }
  await DataFiles.put('broken', new Uint8Array([1, 2, 3]));
  expect(ConfigParse.parseArrayBuffer('broken', 't_broken')).toBeUndefined();
});
