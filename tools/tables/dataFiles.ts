/** The plain contents of the data files: tables with their keys, the client configuration, the version map. */
import { DataWriter, Texts } from './DataWriter';
import type { Cell, Column, RowData, Schema, TableData } from './schema';

const USUAL: Record<Column['type'], Cell> = { int: 0, number: 0, text: '', bool: false, list: [], any: null };

/** A record as the list of its columns, without the usual values at its end. */
function cellsOf({ columns }: Schema, row: RowData): Cell[] {
  const cells: Cell[] = [];
  for (const { n, name, type } of columns) cells[n] = row[name] ?? USUAL[type];
  for (let i = 0; i < cells.length; i++) cells[i] ??= null;
  const isUsual = (i: number): boolean => {
    const column = columns.find(({ n }) => n === i);
    return JSON.stringify(cells[i]) === JSON.stringify(column ? USUAL[column.type] : null);
  };
  while (cells.length && isUsual(cells.length - 1)) cells.pop();
  return cells;
}

/** Nested records from key values to the places of rows. Rows without a key are numbered. */
function indexOf({ columns, rows }: TableData, path: string[], places: number[]): Cell {
  const index: Record<string, Cell> = {};
  const usual = new Map(columns.map(({ name, type }) => [name, USUAL[type]]));
  rows.forEach((row, i) => {
    const values = path.length ? path.map((column) => String(row[column] ?? usual.get(column))) : [String(i + 1)];
    let level = index;
    for (const value of values.slice(0, -1)) level = (level[value] ??= {}) as Record<string, Cell>;
    const leaf = (level[values.at(-1)!] ??= []) as Cell[];
    leaf.push(places[i]!);
  });
  return index;
}

export function writeTables(tables: TableData[]): Uint8Array {
  const out = new DataWriter();
  out.u32(0); // place of the directory
  const blocks = tables.map((table) => writeTable(out, table));
  out.u32At(0, out.pos);
  out.u32(tables.length);
  tables.forEach(({ name }, i) => {
    out.text(name);
    out.u32(blocks[i]!);
  });
  return out.result();
}

function writeTable(out: DataWriter, table: TableData): number {
  const { name, rows } = table;
  const texts = new Texts();
  const block = out.pos;
  out.u32(block + 8);
  out.u32(0); // place of the header
  const places = rows.map((row) => {
    const place = out.pos;
    out.value(cellsOf(table, row), texts);
    return place;
  });
  const usual = out.pos;
  const columns: Cell[] = [];
  for (const { n, type } of table.columns) columns[n] = USUAL[type];
  out.value(
    Array.from(columns, (cell) => cell ?? null),
    texts,
  );
  const keys = (table.keys?.length ? table.keys : [[]]).map((path) => {
    const place = out.pos;
    out.value(indexOf(table, path, places), texts);
    return { depth: Math.max(1, path.length), place };
  });
  if (texts.list.length > 0xffff) throw new RangeError(`${name} has too many texts`);
  const textPlaces = texts.list.map((text) => {
    const place = out.pos;
    out.text(text);
    return place;
  });
  out.u32At(block + 4, out.pos);
  out.u32(rows.length);
  out.u32(usual);
  out.u32(textPlaces.length);
  for (const place of textPlaces) out.u32(place);
  out.u32(keys.length);
  for (const { depth, place } of keys) {
    out.u8(depth);
    out.u32(place);
  }
  return block;
}

/** Rows with a key become a map, others a list; a row with a single value is that value. */
export function clientEntry(rows: RowData[]): Cell {
  const bare = ({ key: _, ...rest }: RowData): Cell => (Object.keys(rest).join() === 'value' ? rest.value! : rest);
  if (rows.length && !('key' in rows[0]!)) return rows.map(bare);
  return Object.fromEntries(rows.map((row) => [String(row.key), bare(row)]));
}

export function writeClientConfig(entries: Record<string, Cell>): Uint8Array {
  const texts = new Texts();
  const body = new DataWriter();
  body.value(entries, texts);
  const out = new DataWriter();
  out.u16(texts.list.length);
  for (const text of texts.list) out.text(text);
  const value = body.result();
  const whole = new Uint8Array(out.pos + value.length);
  whole.set(out.result());
  whole.set(value, out.pos);
  return whole;
}

/** The version of every file, by folder: what stands behind its address. */
export function writeVersionMap(files: Record<string, string>): Uint8Array {
  const folders = new Map<string, [string, string][]>();
  for (const [path, version] of Object.entries(files)) {
    const cut = path.lastIndexOf('/') + 1;
    const folder = path.slice(0, cut);
    folders.set(folder, [...(folders.get(folder) ?? []), [path.slice(cut), version]]);
  }
  const out = new DataWriter();
  out.u16(folders.size);
  for (const [folder, entries] of folders) {
    out.u16(entries.length);
    out.text(folder);
    for (const [name, version] of entries) {
      out.text(name);
      out.text(version);
    }
  }
  return out.result();
}
