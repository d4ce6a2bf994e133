/*
 * Checks the tables against the rules of their schema and against each other, then the built files
 * that players receive. The first tests go through all tables by their columns: references, types,
 * names and order; later ones follow the campaign, missions, letters, heroes and the word filter.
 * Most of them gather whatever breaks a rule and compare it with an empty list, so that one
 * failure names every case. The tables are read once and shared, and the ids found in them are
 * kept between tests. The last test loads the built files into the game's own configuration, so a
 * build has to exist.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { ConfigMap } from '#core/config/ConfigMap';
import { ConfigParse } from '#core/config/ConfigParse';
import { DataFiles } from '#core/config/DataFiles';
import type { TableHandle } from '#core/config/TableHandle';
import { Rows } from '../../tools/tables/Rows';
import { type Cell, type Column, readTables, type TableData } from '../../tools/tables/schema';

const PLAYERS = 'build/assets/data/zip';
const FILTER = 'content/txt/filterChat.txt';
const ITEMS = ['t_item', 't_item_equip', 't_item_gift', 't_item_money'];
const tables = readTables();
const rows = new Rows(tables);

/** Known ids, by `table` or `table.column`. */
const known = new Map<string, Set<string>>();
/**
 * Resolves what a column refers to. 'items' stands for the four item tables, 'a|b' accepts an id
 * from either table, and 'a.b' looks in column b of a instead of its key. Ids are kept as text,
 * since cells name them inside strings.
 */
function idsOf(target: string): Set<string> {
  if (!known.has(target)) {
    const names = target === 'items' ? ITEMS : target.split('|');
    const ids = names.flatMap((name) => {
      const [table, column = rows.keyOf(table!)] = name.split('.');
      return rows.of(table!).map((row) => String(row[column]));
    });
    // Kept under the whole target, because the same one is asked for again with each id of each
    // row.
    known.set(target, new Set(ids));
  }
  return known.get(target)!;
}

/** The ids in a cell: the given fields of its groups. Empty cells and 0 refer to no row. */
function named(cell: Cell, fields: number[] | 'all'): string[] {
  // Groups are split at '&' and their fields at '#': from '7#5&8#1' field 0 gives 7 and 8. A list
  // has one group in each entry.
  const groups = (Array.isArray(cell) ? cell.map(String) : String(cell ?? '').split('&')) as string[];
  const ids = groups.flatMap((group) =>
    group.split('#').filter((_, field) => fields === 'all' || fields.includes(field)),
  );
  return ids.filter((id) => id !== '' && id !== '0');
}

test('every id that a row names exists', () => {
  // A set reports an id once for each column, however many rows name it.
  const missing = new Set<string>();
  for (const { name, columns } of tables) {
    // Columns without refers get an empty object and are passed over.
    for (const { name: column, refers = {} } of columns) {
      for (const [target, fields] of Object.entries(refers)) {
        for (const row of rows.of(name))
          for (const id of named(row[column], fields))
            if (!idsOf(target).has(id)) missing.add(`${name}.${column}: no ${id} in ${target}`);
      }
    }
  }
  expect([...missing]).toEqual([]);
});

/**
 * One check for each column type, chosen by name below. They are strict: 1.5 is no int, and
 * neither is the text '1'.
 */
const fits: Record<Column['type'], (cell: NonNullable<Cell>) => boolean> = {
  int: Number.isInteger,
  number: (cell) => typeof cell === 'number',
  text: (cell) => typeof cell === 'string',
  // Flags may also be written as 0 and 1.
  bool: (cell) => typeof cell === 'boolean' || cell === 0 || cell === 1,
  list: Array.isArray,
  any: () => true,
};

test('cells have the types of their columns, and no id stands twice', () => {
  const wrong = new Set<string>();
  for (const { name, columns, keys } of tables) {
    // Empty cells fit any type, so a missing value isn't reported here.
    for (const column of columns)
      for (const { [column.name]: cell } of rows.of(name))
        if (cell !== undefined && cell !== null && !fits[column.type](cell))
          wrong.add(`${name}.${column.name}: ${JSON.stringify(cell)} is no ${column.type}`);
    const ids = rows.of(name).map((row) => row.id);
    // Only tables whose first key is the id alone need unique ids; where the key has several
    // columns, an id may come back.
    if (keys?.[0]?.join() === 'id' && new Set(ids).size < ids.length) wrong.add(`${name}: an id stands twice`);
  }
  expect([...wrong]).toEqual([]);
});

/** What rows say beside their columns: notes, and how they follow the growth curve. */
const BESIDE: Record<string, string> = {
  t_const: 'what',
  t_server_const: 'what',
  t_copy_monster: 'at foes leader tough level heroes',
  t_drop: 'idle minutes of',
};

test('a misspelt column is no column', () => {
  const wrong = tables.flatMap(({ name, client, columns, rows: own }) => {
    // Notes that belong to no column are allowed by name, and only in the table that uses them.
    const known = new Set([...columns.map((column) => column.name), ...(BESIDE[name]?.split(' ') ?? [])]);
    // Collects the names that rows really use. Tables of the client count as using none and
    // therefore pass.
    const used = new Set(client ? [] : own.flatMap(Object.keys));
    return [...used].filter((column) => !known.has(column)).map((column) => `${name} has no column ${column}`);
  });
  expect(wrong).toEqual([]);
});

/**
 * Tables that aren't sorted by id, because screens show their rows in this order: shop tabs, chances by stars, upgrades
 * of each ship.
 */
const ORDERED_OTHERWISE = ['t_shop', 't_summon_lottery', 't_summon_star_map_camp', 't_zhan_jian_upgrade'];

test('rows stand in the order of their ids: whoever appends one meets nobody at the end of the file', () => {
  const mixed = tables.filter(({ name, client, keys, columns, rows: own }) => {
    // The order is judged by the first column of the first key, and only if that is an int.
    const key = keys?.[0]?.[0] ?? '';
    if (client || ORDERED_OTHERWISE.includes(name) || columns.find((column) => column.name === key)?.type !== 'int')
      return false;
    const ids = own.map((row) => Number(row[key] ?? 0));
    // Just a fall counts: 3, 3, 5 passes and 3, 5, 4 doesn't. The first row is compared with
    // itself.
    return ids.some((id, i) => id < (ids[i - 1] ?? id));
  });
  expect(mixed.map(({ name }) => name)).toEqual([]);
});

test('the campaign asks for more from checkpoint to checkpoint, and brings more', () => {
  // The last row is left out of all three comparisons.
  const checkpoints = rows.of('t_checkpoint').slice(0, -1);
  // Splitting at both signs puts the amount of the first reward at index 1: '7#500&8#2' gives 500.
  // The coins therefore have to stand first in the drop.
  const coins = checkpoints.map(({ dropId }) => Number(String(rows.get('t_drop', dropId).rewards).split(/[#&]/)[1]));
  const stars = checkpoints.map(({ copyMonsterId }) => {
    const foes = String(rows.get('t_copy_monster', copyMonsterId).monsters).split('&');
    // The last foe of the line-up speaks for the checkpoint, by its second field.
    return Number(foes.at(-1)!.split('#')[1]);
  });
  // Each series is compared with a sorted copy of itself, so equal neighbours are fine and only a
  // step down fails.
  for (const steps of [checkpoints.map(({ level }) => Number(level)), coins, stars])
    expect(steps).toEqual(steps.toSorted((a, b) => a - b));
});

test('each chapter ends with a few words of the crew', () => {
  const told = rows.of('t_checkpoint_plot').filter(({ kind }) => kind === 2);
  const ends = rows.of('t_checkpoint').filter(({ checkpoint }) => checkpoint === 10);
  // The row that is referred to has to be of kind 2; a plotId that leads to another kind counts as
  // silent.
  const silent = ends.filter(({ plotId }) => !told.some(({ id }) => id === plotId));
  expect(silent.map(({ name }) => name)).toEqual([]);
});

/** Conditions that ask for a place on a way, and the table of that way: no condition may lie beyond its end. */
const WAYS: Record<string, [way: string, step: string]> = {
  3: ['t_checkpoint', 'id'],
  9: ['t_level', 'level'],
  304: ['t_copy_endless', 'floor'],
  312: ['t_copy_tower', 'floor'],
};

test('missions and medals ask for places that can be reached', () => {
  // Missions and medals keep their conditions in different columns, so both are brought to pairs
  // of a text and its conditions.
  const asked = [
    ...rows.of('t_mission').map(({ text, conditions }) => [text, conditions]),
    ...rows.of('t_dress_show').map(({ name, earned }) => [name, earned]),
  ];
  const beyond = asked.filter(([, conditions]) =>
    String(conditions ?? '')
      .split('&')
      .map((condition) => condition.split('#'))
      .some(([kind, place]) => {
        // Kinds that WAYS doesn't list give no way, and their conditions pass unchecked.
        const [way, step] = WAYS[kind!] ?? [];
        // The end is the highest step in the table, not its last row: '9#50' fails if t_level
        // stops at 49.
        return way && Number(place) > Math.max(...rows.of(way).map((row) => Number(row[step!])));
      }),
  );
  expect(beyond).toEqual([]);
});

test('later files hold tables that exist, each once', () => {
  const placed = rows.of('splitConfig').flatMap(({ cfgs }) => cfgs as string[]);
  expect(placed.filter((name) => !tables.some((table) => table.name === name))).toEqual([]);
  // A name that is listed twice makes the set smaller than the list.
  expect(new Set(placed).size).toBe(placed.length);
});

test('letters fit their window, and texts with gaps name what fills them', () => {
  const wrong = [...rows.of('t_letter'), ...rows.of('t_career')].filter(({ title = '', text, words }) => {
    // A set, since a text may use the same gap more than once.
    const places = new Set(`${title}${text}`.match(/{\d}/g));
    // Two words give {1} and {2}, so gaps have to be numbered from 1 without holes and be as many
    // as the words. A gap without a word fails just like a word without a gap.
    const named = ((words ?? []) as string[]).map((_, i) => `{${i + 1}}`);
    return String(text).length > 200 || [...places].sort().join() !== named.join();
  });
  expect(wrong.map(({ name }) => name)).toEqual([]);
});

/** Tables that have something to say of every hero. */
const OF_HEROES = ['t_dress_show', 't_hero_raiders', 't_hero_star', 't_hero_story', 't_monster', 't_summon_lottery'];

test('a hero can be summoned, put together, raised, fought and read about', () => {
  const missing = rows.of('t_hero').flatMap(({ id, name }) => {
    // One row for the hero is enough in each table.
    const silent = OF_HEROES.filter((table) => !rows.of(table).some(({ heroId }) => heroId === id));
    // The hero's piece is found by putting a 4 in front of the id as text, not by adding: hero
    // 1001 needs 41001.
    if (!idsOf('t_item_equip').has(`4${id}`)) silent.push('t_item_equip');
    return silent.map((table) => `${name} is missing in ${table}`);
  });
  expect(missing).toEqual([]);
});

test('what heroes can do fits the sign below their names', () => {
  const long = rows.of('t_hero').filter(({ positioning }) => String(positioning).length > 21);
  expect(long.map(({ positioning }) => positioning)).toEqual([]);
});

test('the word filter reads its list, and masks nothing that the game itself says', () => {
  // the game only splits this file at \r\n
  const words = readFileSync(FILTER, 'utf8').split('\r\n').filter(Boolean);
  // If the line ends were wrong, the whole file would be a single word that masks nothing, and the
  // checks below would pass without having tested anything.
  expect(words.length).toBeGreaterThan(100);
  // Gaps in braces are cut out, because their names aren't part of what is said.
  const said = rows.of('t_neighbour_line').map(({ text }) => String(text).replace(/{\w+}/g, ''));
  const names = [...ITEMS, 't_hero'].flatMap((table) => rows.of(table).map(({ name }) => String(name)));
  // A word masks a text wherever it occurs in it, even in the middle of another word.
  const isMasked = (text: string): boolean => words.some((word) => text.includes(word));
  expect([...said, ...names].filter(isMasked)).toEqual([]);
  // Spoken lines are held to a few more patterns, among them five digits in a row; the names of
  // things aren't.
  expect(said.filter((text) => /y|外|大大|\d{5}/.test(text))).toEqual([]);
});

test('players get nothing that only the server knows', async () => {
  for (const file of readdirSync(PLAYERS)) {
    const name = file.slice(0, -'.data'.length);
    // The bytes have to be put in place first, since the parser is given just the name.
    await DataFiles.put(name, new Uint8Array(readFileSync(`${PLAYERS}/${file}`)));
    ConfigParse.parseArrayBuffer(name, '');
  }
  const isTold = ({ name }: TableData, { n }: Column): boolean => {
    // A table that players don't receive has no handle here, so it has no rows and tells nothing.
    const rows = (ConfigMap.instance.get(name) as TableHandle | undefined)?.all() ?? [];
    // One row with a real value is enough. 0, empty texts and empty lists don't count, as they
    // reveal nothing.
    return rows.some((row) => Object.hasOwn(row, n) && row[n] && String(row[n]));
  };
  // If a table is marked for the server, all its columns are checked; otherwise just the marked
  // ones.
  const told = tables.flatMap((table) =>
    table.columns
      .filter((column) => (table.server || column.server) && isTold(table, column))
      .map((column) => `${table.name}.${column.name}`),
  );
  expect(told).toEqual([]);
});
