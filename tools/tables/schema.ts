/** What `content/tables` says: the columns and keys of every table, and its rows. */
import { existsSync, readFileSync } from 'node:fs';

export interface Column {
  /** Place in the record; entries of the client configuration go by name. */
  n: number;
  name: string;
  type: 'int' | 'number' | 'text' | 'bool' | 'list' | 'any';
  what?: string;
}

export interface Schema {
  what: string;
  columns: Column[];
  /** Columns by which rows are found, outermost first; the first key gives the table its order. */
  keys?: string[][];
  /** An entry of the client configuration instead of a table. */
  client?: boolean;
}

export type Cell = null | number | string | boolean | Cell[] | { [name: string]: Cell };
export type RowData = Record<string, Cell>;

const FOLDER = 'content/tables';

export const schemas = JSON.parse(readFileSync(`${FOLDER}/schema.json`, 'utf8')) as Record<string, Schema>;

export function rowsOf(table: string): RowData[] {
  const file = `${FOLDER}/rows/${table}.json`;
  return existsSync(file) ? (JSON.parse(readFileSync(file, 'utf8')) as RowData[]) : [];
}
