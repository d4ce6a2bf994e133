/**
 * One record of a table. The tables' own classes name its columns, so that code reads `hero.name`. Rows are shared by
 * everyone and never changed.
 */
export class Row {
  constructor(protected readonly $: readonly unknown[]) {}

  /** A column by its number, for tools that know no names. */
  at(column: number): unknown {
    return this.$[column];
  }
}

export type RowClass<T extends Row = Row> = new (cells: readonly unknown[]) => T;

/** The classes of rows by table. */
export const rowClasses = new Map<string, RowClass>();
