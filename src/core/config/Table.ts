import { ConfigMgr } from './ConfigMgr';
import type { KeyValue } from './DataReader';
import { prototypeOf, type Row } from './Row';
import type { TableHandle } from './TableHandle';

/** Spreads neighbouring ids over the array. */
const SPREAD = 0x9e3779b1;

type ColumnOf<T> = Exclude<keyof T, number | 'length'> & string;

/**
 * A table whose rows have named columns. Generated code makes one for each table; where rows are found by a name, `Id`
 * knows all names.
 */
export class Table<T extends Row, Id extends KeyValue = KeyValue> {
  private handle?: TableHandle;
  /** Rows that somebody has asked for by their id. */
  private readonly asked = new Map<KeyValue, T>();
  /**
   * The same rows in an array, at a place worked out from the id: faster than a map. A newer row replaces an older one
   * at its place.
   */
  private near: (T | undefined)[] = [undefined];
  private nearIds = new Int32Array(1);
  private shift = 31;
  /** Which key finds rows by certain columns. */
  private readonly known = new Map<string, number>();

  constructor(
    readonly name: string,
    rowClass: { prototype: T },
    /** Columns by which the file finds rows at once, outermost first. */
    private readonly keys: readonly (readonly string[])[] = [],
  ) {
    Object.setPrototypeOf(prototypeOf(name), rowClass.prototype);
  }

  /** The row of an id. */
  get(id: Id): T | undefined {
    if (typeof id !== 'number') return this.asked.get(id) ?? this.read(id);
    const place = Math.imul(id, SPREAD) >>> this.shift;
    const row = this.nearIds[place] === id ? this.near[place] : undefined;
    return row ?? this.bring(id, place);
  }
  private bring(id: number, place: number): T | undefined {
    const row = this.asked.get(id) ?? this.read(id);
    if (row && place < this.near.length) {
      this.near[place] = row;
      this.nearIds[place] = id;
    }
    return row;
  }
  private read(id: KeyValue): T | undefined {
    if (!this.handle) {
      this.handle = ConfigMgr.getCfg(this.name);
      if (this.handle) this.makeRoom(this.handle.total);
    }
    const row = this.handle?.first(0, id) as T | undefined;
    if (row) this.asked.set(id, row);
    return row;
  }
  private makeRoom(total: number): void {
    const bits = Math.ceil(Math.log2(2 * total + 2));
    this.near = new Array<undefined>(2 ** bits).fill(undefined);
    this.nearIds = new Int32Array(2 ** bits);
    this.shift = 32 - bits;
  }
  /** The rows of these ids, without those that aren't there. Rows are lists themselves: `flatMap` would take them apart. */
  pick(ids: readonly Id[]): T[] {
    return ids.map((id) => this.get(id)).filter((row) => row !== undefined);
  }
  /** The rows whose columns have these values: at once where a key knows them, else by going through all. */
  where(values: Partial<Record<ColumnOf<T>, KeyValue>>): readonly T[] {
    const columns = Object.keys(values) as ColumnOf<T>[];
    const key = this.keyOf(columns);
    if (key < 0) {
      return this.all().filter((row) => columns.every((column) => String(row[column]) === String(values[column])));
    }
    const path = this.keys[key]!.slice(0, columns.length).map((column) => values[column as ColumnOf<T>]!);
    return ConfigMgr.getConfig(this.name, key, null, path) as readonly T[];
  }
  /** Every row, in the order of the first key. */
  all(): readonly T[] {
    return ConfigMgr.getAllConfig(this.name) as readonly T[];
  }

  /** The key of just these columns, or one that begins with them. */
  private keyOf(columns: string[]): number {
    const name = columns.join();
    const known = this.known.get(name) ?? this.findKey(columns);
    this.known.set(name, known);
    return known;
  }
  private findKey(columns: string[]): number {
    const begins = (path: readonly string[]): boolean =>
      path.length >= columns.length && path.slice(0, columns.length).every((column) => columns.includes(column));
    const exact = this.keys.findIndex((path) => path.length === columns.length && begins(path));
    return exact < 0 ? this.keys.findIndex(begins) : exact;
  }
}
