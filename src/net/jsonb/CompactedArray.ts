/**
 * A row with many empty slots, packed: first a text with the places of its values, then the values. Each character
 * serves two slots: its upper seven bits hold the even one's place, its lower seven the odd one's; 0 is empty.
 */
export type Compacted<T> = [index: string, ...values: T[]] & { defaults?: T[] };

/** Marks a pair whose even slot is empty. */
const EVEN_EMPTY = 0x100;
const MOST_VALUES = 127;

function append<T>(row: Compacted<T>, value: T): number {
  if (row.length > MOST_VALUES) throw new Error('Too many values for a c_arr');
  return row.push(value) - 1;
}

export const CompactedArray = {
  Make<T>(list: (T | null | undefined)[]): Compacted<T> {
    const row: Compacted<T> = [''];
    list.forEach((value, i) => {
      if (value !== null && value !== undefined) CompactedArray.Set(row, i, value);
    });
    // empty slots at the end have their place too
    row[0] = row[0].padEnd((list.length + 1) >> 1, String.fromCharCode(EVEN_EMPTY));
    return row;
  },

  Set<T>(row: Compacted<T>, i: number, value: T): void {
    if (value === null || value === undefined) throw new Error("Unexpected set 'null' to c_arr");
    const at = i >> 1;
    const odd = i & 1;
    const index = row[0].padEnd(at + 1, String.fromCharCode(EVEN_EMPTY));
    const pair = index.charCodeAt(at);
    const place = odd ? pair & 0x7f : pair >> 9;
    if (place) {
      row[place] = value;
      return;
    }
    const next = append(row, value);
    const changed = odd ? (pair & 0xff80) | next : (next << 9) | (pair & 0xff);
    row[0] = index.slice(0, at) + String.fromCharCode(changed) + index.slice(at + 1);
  },

  Get: <T>(row: Compacted<T>, i: number): T | undefined =>
    i & 1 ? CompactedArray.Getter1(row, i, i >> 1) : CompactedArray.Getter0(row, i, i >> 1),
  /** Reads an even slot whose character is known. */
  Getter0<T>(row: Compacted<T>, i: number, at: number): T | undefined {
    const place = row[0].charCodeAt(at) >> 9;
    return place ? (row[place] as T) : row.defaults?.[i];
  },
  Getter1<T>(row: Compacted<T>, i: number, at: number): T | undefined {
    const place = row[0].charCodeAt(at) & 0x7f;
    return place ? (row[place] as T) : row.defaults?.[i];
  },

  /** A prototype through which rows are read by the names of their columns. */
  MakeIndexer(names: string[]): object {
    const indexer = Object.create(Array.prototype, { __length__: { value: names.length } }) as object;
    names.forEach((name, i) => {
      const read = i & 1 ? CompactedArray.Getter1 : CompactedArray.Getter0;
      const at = i >> 1;
      Object.defineProperty(indexer, name, {
        get(this: Compacted<unknown>) {
          return read(this, i, at);
        },
      });
    });
    return indexer;
  },
};
