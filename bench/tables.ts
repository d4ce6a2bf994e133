/*
 * Times two uses of the game's tables, opening a file to reach one row and looking rows up by id,
 * each against what plain JavaScript offers for the same data. The tables are read once, when the
 * module loads, and both measures build their file from them and hand it to `ConfigParse` before
 * anything is looked up. `compare` then runs the two ways in turn and gives the median times in
 * milliseconds.
 */
import { ConfigMap } from '#core/config/ConfigMap';
import { ConfigParse } from '#core/config/ConfigParse';
import type { TableHandle } from '#core/config/TableHandle';
import { itemEquipTable } from '#core/tables/t_item_equip';
import { writeTables } from '../tools/tables/dataFiles';
import { Rows } from '../tools/tables/Rows';
import { readTables, type TableData } from '../tools/tables/schema';
import type { Measure } from './measure';

const FILE_SIZE = 5e6;
const LOOKUPS = 1e6;
const ROUNDS = 15;

const sources = readTables();
const rows = new Rows(sources);
const tables = sources.filter(({ client }) => !client).map((table) => ({ ...table, rows: rows.of(table.name) }));

/** Runs both ways in turn, so that other work on the machine slows both; returns the medians. */
function compare(ours: (round: number) => unknown, peer: (round: number) => unknown): { ours: number; peer: number } {
  const time = (run: (round: number) => unknown, round: number): number => {
    const start = performance.now();
    // Both ways have to hand back what they found: one that finds nothing would merely look fast,
    // so it ends the run.
    if (run(round) === undefined) throw new Error('nothing was found');
    return performance.now() - start;
  };
  const times = Array.from({ length: ROUNDS }, (_, round) => [time(ours, round), time(peer, round)] as const);
  // Sorts in place, so it is given fresh arrays. With 15 rounds the index is 15 >> 1 = 7, the
  // middle of the sorted times.
  const median = (values: number[]): number => values.sort((a, b) => a - b)[values.length >> 1]!;
  return { ours: median(times.map(([first]) => first)), peer: median(times.map(([, second]) => second)) };
}

/** The game's tables, repeated under further names until the file has its size. */
function fullFile(): { bytes: Uint8Array; json: string } {
  const whole: TableData[] = [];
  let bytes = new Uint8Array();
  // Copy 0 keeps the real names, so `t_item_equip` can still be found; the next ones end in `_1`,
  // `_2` and so on. The whole file is written anew each time, as only that tells its size, and the
  // last copy may take it past the limit.
  for (let copy = 0; bytes.length < FILE_SIZE; copy++) {
    whole.push(...tables.map((table) => ({ ...table, name: copy ? `${table.name}_${copy}` : table.name })));
    bytes = writeTables(whole) as Uint8Array<ArrayBuffer>;
  }
  return { bytes, json: JSON.stringify(Object.fromEntries(whole.map(({ name, rows }) => [name, rows]))) };
}

async function open(): Promise<{ ours: number; peer: number }> {
  const { bytes, json } = fullFile();
  // The id of the first row, so the peer's `find` has hardly anything to search and its time is
  // that of parsing.
  const id = rows.of('t_item_equip')[0]!.id as number;
  return compare(
    (round) => {
      ConfigParse.open(`round ${round}`, bytes);
      return (ConfigMap.instance.get('t_item_equip') as TableHandle).first(0, id);
    },
    () => {
      const all = JSON.parse(json) as Record<string, { id: number }[]>;
      return all.t_item_equip!.find((row) => row.id === id);
    },
  );
}

async function lookup(): Promise<{ ours: number; peer: number }> {
  ConfigParse.open('preloadData', writeTables(tables));
  const known = new Map(itemEquipTable.all().map((row) => [row.id, row]));
  const ids = [...known.keys()];
  // Steps of 7919 jump about among the ids: with 1000 of them the places are 0, 919, 838. The
  // order is made before the clock starts and is the same for both ways.
  const order = Uint32Array.from({ length: LOOKUPS }, (_, i) => ids[(i * 7919) % ids.length]!);
  const sum = (find: (id: number) => { color: number } | undefined): number => {
    let colours = 0;
    for (const id of order) colours += find(id)!.color;
    return colours;
  };
  return compare(
    () => sum((id) => itemEquipTable.get(id)),
    () => sum((id) => known.get(id)),
  );
}

export const measures: Measure[] = [
  /** From a file of 5 MB to one of its rows, against `JSON.parse` of the same rows. */
  { name: 'tables.open', unit: 'ms', run: open },
  /** A million look-ups by id, against a plain `Map`. */
  { name: 'tables.lookup', unit: 'ms', run: lookup },
];
