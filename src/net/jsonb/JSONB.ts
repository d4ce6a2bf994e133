import { type BaseValue, JSONBBuilder, type RefFunc, type WrapperType } from './JSONBBuilder';
import { JSONBParser } from './JSONBParser';
import { MOST_REFS, SHORT_REFS } from './jsonbTags';
import { keyPaths } from './keyPaths';

/** How often a key or value stands in a document, and what it takes each time. */
export interface RefEntry<T> {
  key: T;
  count: number;
  size: number;
  /** What all of them take together. */
  value: number;
}
interface Refs<T> {
  refSet: T[];
  refFunc: RefFunc<T>;
}

const HINT = 10_240;
/** Bytes that each reference costs outside the document. */
const COST = 16;

const isTree = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !(value instanceof ArrayBuffer);

class Tally<T extends BaseValue> {
  private readonly counts = new Map<T, number>();

  add(key: T): void {
    this.counts.set(key, (this.counts.get(key) ?? 0) + 1);
  }
  /** The most frequent ones first; equal ones in the order of the document. */
  entries(): RefEntry<T>[] {
    const entries = [...this.counts].map(([key, count]) => {
      const size = JSONB.CountBaseValueSize(key);
      return { key, count, size, value: count * size };
    });
    return entries.sort((a, b) => b.count - a.count);
  }
}

/** Chooses what is worth a reference. */
function choose<T extends BaseValue>(entries: RefEntry<T>[], most: number, check: (key: T) => void): Refs<T> {
  const refSet: T[] = [];
  for (const { key, count, size, value } of entries) {
    const long = refSet.length >= SHORT_REFS;
    if (count <= 1 || size <= 1 || (long && size === 2)) continue;
    check(key);
    const text = typeof key === 'string' ? 2 * key.length : 0;
    if (value >= (long ? 2 * count : count) + COST + text) refSet.push(key);
  }
  refSet.length = Math.min(refSet.length, most || SHORT_REFS - 1, MOST_REFS - 1);
  const indices = new Map(refSet.map((key, i) => [key, i]));
  return { refSet, refFunc: (key) => indices.get(key) };
}

/** Binary JSON in one call, and tables of what repeats in a document. */
export const JSONB = {
  Encode(value: unknown, keys?: RefFunc<string>, values?: RefFunc<BaseValue>): ArrayBuffer {
    const builder = JSONBBuilder.Pool.pop(HINT, keys, values);
    builder.setValue(value);
    const bytes = builder.toArrayBuffer();
    JSONBBuilder.Pool.push(builder);
    return bytes;
  },
  Decode(
    data: ArrayBuffer | Uint8Array<ArrayBuffer>,
    keys?: string[],
    values?: BaseValue[],
    wrappers?: Record<number, WrapperType>,
  ): unknown {
    const parser = JSONBParser.Pool.pop(data, keys, values, wrappers);
    const value = parser.parse();
    JSONBParser.Pool.push(parser);
    return value;
  },

  CountBaseValueSize(value: unknown): number {
    if (typeof value === 'number') return JSONBBuilder.GetNumberSize(value);
    if (typeof value === 'string') return JSONBBuilder.GetStringSize(value);
    return typeof value === 'boolean' ? JSONBBuilder.GetBoolSize() : 0;
  },

  MakeKeys(root: unknown): RefEntry<string>[] {
    const tally = new Tally<string>();
    const walk = (value: unknown): void => {
      if (!isTree(value)) return;
      for (const [key, item] of Object.entries(value)) {
        if (!Array.isArray(value)) tally.add(key);
        walk(item);
      }
    };
    walk(root);
    return tally.entries();
  },
  MakeValues(root: unknown): RefEntry<BaseValue>[] {
    const tally = new Tally<BaseValue>();
    const walk = (value: unknown): void => {
      if (!isTree(value)) return;
      for (const item of Object.values(value)) {
        if (/^(number|string|boolean)$/.test(typeof item)) tally.add(item);
        else walk(item);
      }
    };
    walk(root);
    return tally.entries();
  },
  /** The keys worth a reference: their list for the parser, their numbers for the builder. */
  MakeRefKeys: (keys: RefEntry<string>[], maxRefNum = 0): Refs<string> =>
    choose(keys, maxRefNum, (key) => {
      if (typeof key !== 'string') throw new Error('Unexpected ref key');
    }),
  MakeRefValues: (values: RefEntry<BaseValue>[], maxRefNum = 0): Refs<BaseValue> =>
    choose(values, maxRefNum, (value) => {
      if (!/^(number|string)$/.test(typeof value)) throw new Error('Unexpected ref value');
    }),

  MakeKeyPath: keyPaths,
};
