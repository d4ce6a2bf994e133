import { Framework } from '../device/Framework';
import { type DataReader, type KeyValue, toKey } from './DataReader';
import { prototypeOf, type Row } from './Row';

/** By key value: further levels, rows, or the place of their list while nobody has asked for them. */
type Index = Map<KeyValue, Index | readonly Row[] | number>;

interface Header {
  total: number;
  textCount: number;
  /** Where the places of the texts stand. */
  texts: number;
  keys: { depth: number; place: number }[];
  usual: number;
}

const NOTHING: readonly Row[] = Object.freeze([]);

/**
 * A table of a data file. Its header, keys, rows and texts are read when first needed, and kept. What is damaged is
 * told once and then counts as absent.
 */
export class TableHandle {
  private readonly strings: string[] = [];
  private readonly rows = new Map<number, Row>();
  private readonly indexes: Index[] = [];
  private header?: Header;
  private rowPrototype?: Row;
  private everything?: readonly Row[];

  constructor(
    readonly name: string,
    private readonly reader: DataReader,
    private readonly block: number,
  ) {}

  get total(): number {
    return this.attempt(() => this.open().total) ?? 0;
  }

  /** The first row under a key value: what a look-up by id wants. */
  first(key: number, value: KeyValue): Row | undefined {
    const index = this.indexes[key] ?? this.index(key);
    const found = index.get(typeof value === 'number' ? value : toKey(value));
    if (Array.isArray(found)) return found[0];
    return found === undefined ? undefined : this.find(key, [value])[0];
  }

  /** The rows under a path of key values, outermost first; the same list every time. */
  find(key: number, path: readonly KeyValue[]): readonly Row[] {
    let level = this.index(key);
    for (const [depth, value] of path.entries()) {
      const found = this.settled(level, toKey(value));
      if (!(found instanceof Map)) return depth === path.length - 1 && found ? found : NOTHING;
      level = found;
    }
    return path.length ? this.collect(level, []) : NOTHING;
  }

  /** Every row in the order of the first key, whatever was looked up before. */
  all(): readonly Row[] {
    this.everything ??= [...new Set(this.collect(this.index(0), []))];
    return this.everything;
  }

  private collect(index: Index, into: Row[]): Row[] {
    for (const key of inOrder(index)) {
      const found = this.settled(index, key)!;
      if (found instanceof Map) this.collect(found, into);
      else into.push(...found);
    }
    return into;
  }

  /** What stands under a key; rows that haven't been read yet are read now. */
  private settled(index: Index, key: KeyValue): Index | readonly Row[] | undefined {
    const found = index.get(key);
    if (typeof found !== 'number') return found;
    const places = this.attempt(() => this.reader.integersAt(found)) ?? [];
    const rows = places.map((place) => this.row(place)).filter((row) => row !== undefined);
    index.set(key, rows);
    return rows;
  }

  private row(place: number): Row | undefined {
    const known = this.rows.get(place);
    if (known) return known;
    return this.attempt(() => {
      this.rowPrototype ??= this.readUsual();
      this.reader.pos = place;
      const cells = this.reader.readObject(this.text);
      if (typeof cells !== 'object' || !cells) throw new RangeError('no row where one should be');
      const row = Object.setPrototypeOf(cells, this.rowPrototype) as Row;
      this.rows.set(place, row);
      return row;
    });
  }
  /** The prototype of the table's rows: names of the columns, and their default values. */
  private readUsual(): Row {
    this.reader.pos = this.open().usual;
    return Object.assign(prototypeOf(this.name), this.reader.readObject(this.text));
  }

  private index(key: number): Index {
    const known = this.indexes[key];
    if (known) return known;
    const index = this.attempt(() => {
      const described = this.open().keys[key];
      if (!described) return undefined;
      this.reader.pos = described.place;
      return this.readIndex(described.depth);
    });
    this.indexes[key] = index ?? new Map();
    return this.indexes[key];
  }
  private readIndex(depth: number): Index {
    const { reader } = this;
    const index: Index = new Map();
    for (let left = reader.openRecord(); left > 0; left--) {
      const key = reader.keyAt(this.placeOfText(reader.u16()));
      index.set(key, depth > 1 ? this.readIndex(depth - 1) : reader.skipIntegers());
    }
    return index;
  }

  private readonly text = (index: number): string => {
    const known = this.strings[index];
    if (known !== undefined) return known;
    const text = this.reader.textAt(this.placeOfText(index));
    this.strings[index] = text;
    return text;
  };
  private placeOfText(index: number): number {
    const { texts, textCount } = this.open();
    if (index >= textCount) throw new RangeError(`there is no text ${index}`);
    return this.reader.u32At(texts + 4 * index);
  }

  private open(): Header {
    if (this.header) return this.header;
    const { reader } = this;
    const back = reader.pos;
    reader.pos = this.block + 4;
    reader.pos = reader.u32();
    const total = reader.u32();
    const usual = reader.u32();
    const textCount = reader.u32();
    const texts = reader.pos;
    reader.pos += 4 * textCount;
    const keys: Header['keys'] = [];
    for (let left = reader.u32(); left > 0; left--) keys.push({ depth: reader.u8(), place: reader.u32() });
    reader.pos = back;
    this.header = { total, usual, textCount, texts, keys };
    return this.header;
  }

  private attempt<T>(read: () => T): T | undefined {
    try {
      return read();
    } catch (error) {
      Framework.logError(`配置表损坏：${this.name}`, error);
      return undefined;
    }
  }
}

/** Whole numbers come first, ascending, then the other keys as they are stored. */
function inOrder(index: Index): KeyValue[] {
  const keys = [...index.keys()];
  const isNumber = (key: KeyValue): key is number => typeof key === 'number' && key >= 0 && Number.isInteger(key);
  return [...keys.filter(isNumber).sort((a, b) => a - b), ...keys.filter((key) => !isNumber(key))];
}
