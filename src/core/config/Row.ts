/**
 * One record of a table: the list of its columns itself, to which the tables' own classes give names, so that
 * `hero.name` and `hero[3]` are the same thing. Columns that a record leaves out read as the table's usual values.
 * Rows are shared by everyone and never changed.
 */
export class Row {
  readonly [column: number]: unknown;
  declare readonly length: number;
}
// the reader sets this prototype on the lists that it decodes, so that rows stay lists
Object.setPrototypeOf(Row.prototype, Array.prototype);

const prototypes = new Map<string, Row>();

/** What the rows of a table inherit. Rows may be read before the code that names their columns has arrived. */
export function prototypeOf(table: string): Row {
  let prototype = prototypes.get(table);
  if (!prototype) {
    prototype = Object.create(Row.prototype) as Row;
    prototypes.set(table, prototype);
  }
  return prototype;
}
