import { growth } from '../../content/tables/growth';
import type { Cell, RowData, TableData } from './schema';

/** The rows of all tables, whole: with the columns that follow the growth curve. */
export class Rows {
  private readonly whole = new Map<string, RowData[]>();
  private readonly found = new Map<string, Map<string, RowData>>();

  constructor(private readonly tables: readonly TableData[]) {}

  of(table: string): RowData[] {
    const known = this.whole.get(table);
    if (known) return known;
    const rows = this.tables.find(({ name }) => name === table)?.rows ?? [];
    const grow = growth[table];
    const whole = grow ? rows.map((row) => ({ ...grow(row, this), ...row })) : rows;
    this.whole.set(table, whole);
    return whole;
  }

  /** The row whose column has a value; the column is the table's first key unless it is named. */
  get(table: string, value: Cell, column = this.keyOf(table)): RowData {
    const name = `${table}.${column}`;
    if (!this.found.has(name)) this.found.set(name, new Map(this.of(table).map((row) => [String(row[column]), row])));
    const row = this.found.get(name)!.get(String(value));
    if (!row) throw new RangeError(`${name} has no ${value}`);
    return row;
  }

  keyOf(table: string): string {
    return this.tables.find(({ name }) => name === table)?.keys?.[0]?.[0] ?? 'id';
  }
}
