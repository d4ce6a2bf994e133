/** `content/tables` to the compressed files that the game loads, and the typed rows by which it reads them. */
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { zlibSync } from 'fflate';
import { clientEntry, writeClientConfig, writeTables } from './dataFiles';
import { Rows } from './Rows';
import { entryType, rowType } from './rowTypes';
import { readTables, type TableData } from './schema';

const PLAYERS = 'build/assets/data/zip';
/** The same files with all that only the server knows. */
const SERVER = 'build/sandbox/data';
const TYPES = 'src/core/tables';
/**
 * Takes the tables that no row of splitConfig assigns to a file.
 */
const PRELOADED = 'preloadData';

export async function buildTables(): Promise<void> {
  const sources = readTables();
  const rows = new Rows(sources);
  // Rows are completed here because the writers below only see plain rows and know nothing of the
  // growth curve.
  const whole = sources.map((table) => ({ ...table, rows: rows.of(table.name) }));
  const tables = whole.filter(({ client }) => !client);
  const entries = whole.filter(({ client }) => client);
  writeFolder(SERVER, dataFiles(whole));
  // Tables and entries marked for the server drop out whole; forPlayers then strips single columns
  // from the rest.
  writeFolder(PLAYERS, dataFiles(whole.filter(({ server }) => !server).map(forPlayers)));
  // Types also cover what only the server has. An entry without rows gets no type file, and
  // writeFolder removes one left from earlier.
  writeFolder(TYPES, {
    ...Object.fromEntries(tables.map((table) => [`${table.name}.ts`, rowType(table)])),
    ...Object.fromEntries(
      entries.filter((entry) => entry.rows.length).map((entry) => [`${entry.name}.ts`, entryType(entry)]),
    ),
  });
}

function dataFiles(whole: TableData[]): Record<string, Uint8Array> {
  const tables = whole.filter(({ client }) => !client);
  const entries = whole.filter(({ client }) => client);
  // splitConfig must be among the given tables, for players too: marked as server-only, it would
  // be filtered out before this call and the build would throw.
  const split = whole.find(({ name }) => name === 'splitConfig')!.rows as { dataName: string; cfgs: string[] }[];
  // From table name to file name. If two rows list the same table, the later row wins, so the
  // table lands in one file only.
  const placed = new Map(split.flatMap(({ dataName, cfgs }) => cfgs.map((name) => [name, dataName])));
  const pack = (plain: Uint8Array): Uint8Array => zlibSync(plain, { level: 9 });
  return {
    'clientCfg.data': pack(writeClientConfig(Object.fromEntries(entries.map((e) => [e.name, clientEntry(e.rows)])))),
    ...Object.fromEntries(
      [PRELOADED, ...split.map(({ dataName }) => dataName)].map((file) => [
        `${file}.data`,
        pack(writeTables(tables.filter(({ name }) => (placed.get(name) ?? PRELOADED) === file))),
      ]),
    ),
  };
}

/** Columns keep their places; those for the server only are empty. */
function forPlayers(table: TableData): TableData {
  // Removing the name from the row is enough: cellsOf writes the usual value of the column's type
  // in its place, such as 0 for an int, and later columns keep their n. Entries of the client
  // configuration go by name, so there the member vanishes.
  const hidden = new Set(table.columns.filter(({ server }) => server).map(({ name }) => name));
  if (!hidden.size) return table;
  const rows = table.rows.map((row) => Object.fromEntries(Object.entries(row).filter(([name]) => !hidden.has(name))));
  return { ...table, rows };
}

/** Writes only changed files, so that a running game doesn't reload the others. */
function writeFolder(folder: string, files: Record<string, string | Uint8Array>): void {
  mkdirSync(folder, { recursive: true });
  // Deletes everything that is not in files, subfolders included, so these folders must hold
  // nothing written by hand.
  for (const name of readdirSync(folder)) if (!(name in files)) rmSync(join(folder, name), { recursive: true });
  for (const [name, content] of Object.entries(files)) {
    const path = join(folder, name);
    // Buffer.from turns a string into UTF-8, as writeFileSync does, and takes a Uint8Array as it
    // is, so both kinds compare byte by byte.
    if (!existsSync(path) || !readFileSync(path).equals(Buffer.from(content as string))) writeFileSync(path, content);
  }
}
