/**
 * Keeps keys at even indexes of a single array, each with its value right behind. The constructor
 * converts the keys before it sorts them, so `get` can halve the range and iteration runs in
 * ascending order. The other walks go through the iterator, and `every` is the negation of `some`,
 * so both stop at the first entry that decides.
 */
type Key = string | number;

/** A dictionary in one flat array, sorted by key and searched by halving. Made once, then only read. */
export class OrderedDict<V> {
  private readonly flat: (Key | V)[];

  constructor(from: Iterable<readonly [Key, V]> | Record<string, V>, convert: (key: Key) => Key = (key) => key) {
    // A plain object yields string keys, so lookups by number need a `convert` such as `Number`:
    // `get` compares with `===`, and '5' is not 5.
    const pairs = Symbol.iterator in from ? [...(from as Iterable<readonly [Key, V]>)] : Object.entries(from);
    this.flat = pairs
      .map(([key, value]) => [convert(key), value] as const)
      .sort(([a], [b]) => (a === b ? 0 : a < b ? -1 : 1))
      .flatMap((pair) => [pair[0], pair[1]]);
  }

  size(): number {
    return this.flat.length >> 1;
  }
  get(key: Key): V | undefined {
    let begin = 0;
    let end = this.size();
    while (begin < end) {
      const middle = (begin + end) >> 1;
      const found = this.flat[middle * 2] as Key;
      if (found === key) return this.flat[middle * 2 + 1] as V;
      if (key < found) end = middle;
      else begin = middle + 1;
    }
    return undefined;
  }

  *[Symbol.iterator](): Generator<[Key, V]> {
    for (let i = 0; i < this.flat.length; i += 2) yield [this.flat[i] as Key, this.flat[i + 1] as V];
  }
  forEach(each: (value: V, key: Key) => void): void {
    for (const [key, value] of this) each(value, key);
  }
  every(test: (value: V, key: Key) => boolean): boolean {
    return !this.some((value, key) => !test(value, key));
  }
  some(test: (value: V, key: Key) => boolean): boolean {
    for (const [key, value] of this) if (test(value, key)) return true;
    return false;
  }
}
