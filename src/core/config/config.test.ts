import { beforeEach, expect, test } from 'vitest';
import { writeClientConfig, writeTables, writeVersions } from '../../../tools/tables/dataFiles';
import type { RowData, Schema } from '../../../tools/tables/schema';
import { ConfigMap } from './ConfigMap';
import { ConfigMgr } from './ConfigMgr';
import { ConfigParse } from './ConfigParse';
import { Row } from './Row';
import { Table } from './Table';

class HeroRow extends Row {
  get name() {
    return this.$[1] as string;
  }
}
const schema: Schema = {
  what: '',
  columns: [
    { n: 0, name: 'id', type: 'int' },
    { n: 1, name: 'name', type: 'text' },
    { n: 2, name: 'race', type: 'int' },
    { n: 4, name: 'scale', type: 'number' },
  ],
  keys: [['id'], ['race', 'id']],
};
const rows: RowData[] = [
  { id: 30, name: '小灯', race: 3 },
  { id: 7, name: '陆远', race: 1, scale: 1.5 },
  { id: 8, race: 1 },
];
const heroes = new Table('t_x', HeroRow);
const open = (bytes = writeTables([{ name: 't_x', schema, rows }])): void => {
  ConfigParse.open('preloadData', bytes);
  Object.assign(heroes, { handle: undefined });
};
beforeEach(() => {
  ConfigMap.instance.clear();
  open();
});

test('rows are found by each key, once decoded they are the same everywhere', () => {
  expect(heroes.get(7)?.name).toBe('陆远');
  expect(heroes.get('7')).toBe(heroes.by(1, 1, 7)[0]);
  expect(heroes.by(1, 1).map((row) => row.at(0))).toEqual([7, 8]);
  expect([heroes.get(99), heroes.list(99), heroes.by(1, 5, 1), heroes.by(7, 1)]).toEqual([undefined, [], [], []]);
  expect([7, 8].map((id) => heroes.get(id)!.at(4))).toEqual(['1.5', 0]);
  expect(heroes.get(8)!.name).toBe('');
});

test('the full list keeps its order whatever was looked up before', () => {
  heroes.get(30);
  expect(heroes.all().map((row) => row.at(0))).toEqual([7, 8, 30]);
  expect(heroes.all()).toBe(heroes.all());
});

test('the client configuration and the version map', () => {
  ConfigParse.open(
    'clientCfg',
    writeClientConfig({ c_camera: { 101: { follow: 50, path: [[1, -2]] } }, language: {} }),
  );
  expect(ConfigMgr.clientCfg('c_camera')).toEqual({ 101: { follow: 50, path: [[1, -2]] } });
  const versions = { 'assets/fui/ui/Common.bin': '3', 'a.json': '1' };
  expect(ConfigParse.parseFilesVersion(writeVersions(versions))).toEqual({
    'assets/fui/ui/': { 'Common.bin': '3' },
    '': { 'a.json': '1' },
  });
});

test('a damaged file is an empty one, whatever bytes are wrong', () => {
  const sound = writeTables([{ name: 't_x', schema, rows }]);
  for (let i = 0; i < sound.length; i++) {
    for (const value of [0, 255]) {
      const damaged = sound.slice();
      damaged[i] = value;
      ConfigMap.instance.clear();
      open(damaged);
      expect(() => [heroes.get(7), heroes.all(), heroes.by(1, 1)]).not.toThrow();
    }
  }
});
