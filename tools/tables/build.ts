/** `content/tables` to the compressed files that the game loads, and the typed rows by which it reads them. */
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { zlibSync } from 'fflate';
import { clientEntry, type TableData, writeClientConfig, writeTables } from './dataFiles';
import { rowType } from './rowTypes';
import { type Cell, type RowData, rowsOf, schemas } from './schema';

const DATA = 'build/assets/data/zip';
const TYPES = 'src/core/tables';

export async function buildTables(): Promise<void> {
  for (const folder of [DATA, TYPES]) {
    rmSync(folder, { recursive: true, force: true });
    mkdirSync(folder, { recursive: true });
  }
  const tables: TableData[] = [];
  const entries: Record<string, Cell> = { language: {} };
  for (const [name, schema] of Object.entries(schemas)) {
    const rows = rowsOf(name);
    if (schema.client) entries[name] = clientEntry(rows);
    else {
      tables.push({ name, schema, rows });
      writeFileSync(`${TYPES}/${name}.ts`, rowType(name, schema, rows));
    }
  }
  const write = (name: string, plain: Uint8Array): void =>
    writeFileSync(`${DATA}/${name}.data`, zlibSync(plain, { level: 9 }));
  write('clientCfg', writeClientConfig(entries));
  const split = rowsOf('splitConfig') as (RowData & { dataName: string; cfgs: string[] })[];
  const placed = new Map(split.flatMap(({ dataName, cfgs }) => cfgs.map((name) => [name, dataName])));
  for (const file of ['preloadData', ...split.map(({ dataName }) => dataName)]) {
    write(file, writeTables(tables.filter(({ name }) => (placed.get(name) ?? 'preloadData') === file)));
  }
}
