import type { DataReader, DataValue } from './DataReader';
import { Row, rowClasses } from './Row';

export type KeyValue = number | string;

/** The rows under one key value: places in the file until somebody asks for them. */
interface Leaf {
  places: number[];
  rows?: Row[];
}
type Index = Map<KeyValue, Index | Leaf>;

const NOTHING: readonly Row[] = Object.freeze([]);

/** Numbers and their texts name the same key. */
function keyOf(value: KeyValue): KeyValue {
  if (typeof value === 'number') return value;
  const number = Number(value);
  return value !== '' && String(number) === value ? number : value;
}

const isLeaf = (found: Index | Leaf): found is Leaf => !(found instanceof Map);

/** A table of a data file. Its header, keys, rows and texts are read when first needed, and kept. */
export class TableHandle {
  private readonly texts: string[] = [];
  private readonly rows = new Map<number, Row>();
  private readonly indexes: (Index | undefined)[] = [];
  private everything?: Row[];
  private header?: {
    total: number;
    texts: number[];
    keys: { depth: number; place: number }[];
    usual: DataValue[];
  };

  constructor(
    readonly name: string,
    private readonly reader: DataReader,
    private readonly block: number,
  ) {}

  get total(): number {
    return this.open().total;
  }

  /** The first row under a key: what a look-up by id wants. */
  first(key: number, value: KeyValue): Row | undefined {
    const found = this.index(key).get(keyOf(value));
    return found && isLeaf(found) ? (found.rows ?? this.rowsOf(found))[0] : undefined;
  }

  /** The rows under a key value, or under a path of them; the same list every time. */
  find(key: number, path: readonly KeyValue[]): readonly Row[] {
    let found: Index | Leaf | undefined = this.index(key);
    for (const value of path) {
      if (!found || isLeaf(found)) return NOTHING;
      found = found.get(keyOf(value));
    }
    if (!found) return NOTHING;
    return isLeaf(found) ? this.rowsOf(found) : this.collect(found, []);
  }

  /** Every row in the order of the first key, whatever was looked up before. */
  all(): readonly Row[] {
    this.everything ??= [...new Set(this.collect(this.index(0), []))];
    return this.everything;
  }

  private collect(index: Index, into: Row[]): Row[] {
    for (const found of index.values()) {
      if (isLeaf(found)) into.push(...this.rowsOf(found));
      else this.collect(found, into);
    }
    return into;
  }

  private readonly text = (index: number): string => {
    const known = this.texts[index];
    if (known !== undefined) return known;
    const place = this.open().texts[index];
    if (place === undefined) throw new RangeError(`${this.name} has no text ${index}`);
    this.texts[index] = this.reader.textAt(place);
    return this.texts[index];
  };

  private open(): NonNullable<TableHandle['header']> {
    if (this.header) return this.header;
    const { reader } = this;
    reader.pos = this.block + 4;
    reader.pos = reader.u32();
    const total = reader.u32();
    const usualPlace = reader.u32();
    const texts = Array.from({ length: this.counted(4) }, () => reader.u32());
    const keys = Array.from({ length: this.counted(5) }, () => ({ depth: reader.u8(), place: reader.u32() }));
    this.header = { total, texts, keys, usual: [] };
    reader.pos = usualPlace;
    this.header.usual = reader.value(this.text) as DataValue[];
    return this.header;
  }
  /** A count that the rest of the file can hold. */
  private counted(size: number): number {
    const count = this.reader.u32();
    if (count * size > this.reader.bytes.length - this.reader.pos) throw new RangeError(`${this.name} is damaged`);
    return count;
  }

  private index(key: number): Index {
    const known = this.indexes[key];
    if (known) return known;
    const described = this.open().keys[key];
    if (!described) return new Map();
    this.reader.pos = described.place;
    const index = toIndex(this.reader.value(this.text), described.depth);
    this.indexes[key] = index;
    return index;
  }

  private rowsOf(leaf: Leaf): Row[] {
    leaf.rows ??= leaf.places.map((place) => this.row(place));
    return leaf.rows;
  }

  private row(place: number): Row {
    const known = this.rows.get(place);
    if (known) return known;
    const { usual } = this.open();
    this.reader.pos = place;
    const values = this.reader.value(this.text) as DataValue[];
    // columns at the end that hold the usual value are not stored
    for (let i = values.length; i < usual.length; i++) values.push(usual[i]!);
    const row = new (rowClasses.get(this.name) ?? Row)(values);
    this.rows.set(place, row);
    return row;
  }
}

/** Whole numbers come first, in order, then the other names as they are stored. */
function toIndex(value: DataValue, depth: number): Index {
  const entries = Object.entries((value ?? {}) as Record<string, DataValue>);
  return new Map(
    entries.map(([name, inner]) => [
      keyOf(name),
      depth > 1 ? toIndex(inner, depth - 1) : { places: inner as number[] },
    ]),
  );
}
