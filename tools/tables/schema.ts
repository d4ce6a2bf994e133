/** What `content/tables` says: a file for each table with its columns, its keys and its rows. */
import { readdirSync, readFileSync } from 'node:fs';
import { transformSync } from 'esbuild';

export interface Column {
  /** Place in the record; entries of the client configuration go by name. */
  n: number;
  name: string;
  type: 'int' | 'number' | 'text' | 'bool' | 'list' | 'any';
  what?: string;
  /** What single values mean. */
  values?: Record<string, string>;
  /**
   * Tables whose ids stand here, with the fields of a `field#field&field#field` text that hold them. `items` are the
   * four tables of items; of several tables joined by `|` one must know the id.
   */
  refers?: Record<string, number[] | 'all'>;
  /**
   * Names of the fields of an `a#b&a#b` text; one that may be missing ends with `?`. They are numbers unless `:text`
   * follows. The row then offers the list as `<name>List`. A single name stands for a list of plain numbers or texts.
   */
  fields?: string[];
  /** What players must not read: odds, rules, plans. */
  server?: boolean;
}

export interface Schema {
  what: string;
  columns: Column[];
  /** Columns by which rows are found, outermost first; the first key gives the table its order. */
  keys?: string[][];
  /** An entry of the client configuration instead of a table. */
  client?: boolean;
  /** The whole table is the server's alone. */
  server?: boolean;
}

export type Cell = undefined | null | number | string | boolean | Cell[] | { [name: string]: Cell };
/** A row by column names. Names that are no columns are notes, or say how the row follows the growth curve. */
export type RowData = Record<string, Cell>;

export interface TableData extends Schema {
  name: string;
  rows: RowData[];
}

const FOLDER = 'content/tables';

function read(file: string): Omit<TableData, 'name'> {
  const path = `${FOLDER}/${file}`;
  const text = readFileSync(path, 'utf8');
  try {
    return JSON.parse(text);
  } catch (error) {
    // fails with the line and what is wrong there
    transformSync(text, { loader: 'json', sourcefile: path });
    throw error;
  }
}

export function readTables(): TableData[] {
  return readdirSync(FOLDER)
    .filter((file) => file.endsWith('.json'))
    .sort()
    .map((file) => ({ name: file.slice(0, -'.json'.length), ...read(file) }));
}
