/**
 * One record of a table: the list of its columns itself, to which the tables' own classes give names, so that
 * `hero.name` and `hero[3]` are the same thing. Columns that a record leaves out read as the table's usual values.
 * Rows are shared by everyone and never changed.
 */
export class Row {
  readonly [column: number]: unknown;
  declare readonly length: number;
}
// the reader turns the lists that it decodes into rows, which stay lists
Object.setPrototypeOf(Row.prototype, Array.prototype);

/** The classes of rows by table. */
export const rowClasses = new Map<string, { prototype: Row }>();
