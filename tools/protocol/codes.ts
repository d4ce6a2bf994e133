import type { Type } from './types';

/** A code of fixed size, which generated code reads and writes in place at an index of `view`. */
interface Fixed {
  size: number;
  type: string;
  empty: string;
  read: (at: string) => string;
  write: (at: string, value: string) => string;
}

const number = (name: string, size: number): Fixed => {
  const order = size > 1 ? ', true' : '';
  return {
    size,
    type: 'number',
    empty: '0',
    read: (at) => `view.get${name}(${at}${order})`,
    write: (at, value) => `view.set${name}(${at}, ${value}${order})`,
  };
};

const helped = (code: string, size: number, type = 'number', empty = '0'): Fixed => ({
  size,
  type,
  empty,
  read: (at) => `read${code}(view, ${at})`,
  write: (at, value) => `write${code}(view, ${at}, ${value})`,
});

const FIXED: Record<string, Fixed | undefined> = {
  B: {
    size: 1,
    type: 'boolean',
    empty: 'false',
    read: (at) => `view.getUint8(${at}) !== 0`,
    write: (at, value) => `view.setUint8(${at}, ${value} ? 1 : 0)`,
  },
  I1: number('Int8', 1),
  I2: number('Int16', 2),
  I4: number('Int32', 4),
  U1: number('Uint8', 1),
  U2: number('Uint16', 2),
  U4: number('Uint32', 4),
  D: number('Float64', 8),
  I8: helped('I8', 8),
  U8: helped('U8', 8),
  DT: helped('I8', 8),
  Id: helped('Id', 8, 'Identity', 'new Identity()'),
  Id12: helped('Id12', 12, 'Identity12', 'new Identity12()'),
};

const OTHER: Record<string, [type: string, empty: string, least: number]> = {
  V4: ['number', '0', 1],
  S: ['string', "''", 1],
  IM: ['Message | null', 'null', 4],
  Pt: ['Point', 'new Point()', 8],
  Pt3: ['Point3', 'new Point3()', 12],
};

/** Types that hold others, and how many. */
const HOLDERS: Record<string, number> = { Arr: 1, Map: 2, Pair: 2 };

/** Whether there is such a type; `isRecord` knows the records. */
export function isKnown({ code, inner, record }: Type, isRecord: (name: string) => boolean): boolean {
  if (record) return isRecord(record);
  const isCode = code in HOLDERS ? inner.length === HOLDERS[code] : code in FIXED || code in OTHER;
  return isCode && inner.every((type) => isKnown(type, isRecord));
}

/** `Map<I4,Arr<S>>` gives `MapI4ArrS`, for the names of its reader and writer. */
export const nameOf = (type: Type): string => type.record ?? type.code + type.inner.map(nameOf).join('');

export function typeOf({ code, inner: [a, b], record }: Type): string {
  if (record) return record;
  if (code === 'Arr') return /^\w+$/.test(typeOf(a)) ? `${typeOf(a)}[]` : `Array<${typeOf(a)}>`;
  if (code === 'Map') return `Record<${/^[IU][124]$/.test(a.code) ? 'number' : 'string'}, ${typeOf(b)}>`;
  if (code === 'Pair') return `Pair<${typeOf(a)}, ${typeOf(b)}>`;
  return FIXED[code]?.type ?? OTHER[code][0];
}

/** What a new record's field holds. */
export function emptyOf({ code, record }: Type): string {
  if (record) return `new ${record}()`;
  return code === 'Arr' ? '[]' : code === 'Map' ? '{}' : (FIXED[code]?.empty ?? OTHER[code][1]);
}

/** The number of bytes that every value of the type takes, or 0 when they differ. */
export function sizeOf({ code, inner: [a, b] }: Type): number {
  if (code === 'Pair') return sizeOf(a) && sizeOf(b) && sizeOf(a) + sizeOf(b);
  return FIXED[code]?.size ?? 0;
}

/** The least number of bytes that a value takes; `ofRecord` knows that of records. */
export function leastOf({ code, inner: [a, b], record }: Type, ofRecord: (name: string) => number): number {
  if (record) return ofRecord(record);
  if (code === 'Pair') return leastOf(a, ofRecord) + leastOf(b, ofRecord);
  return FIXED[code]?.size ?? OTHER[code]?.[2] ?? 1;
}

const plus = (at: string, offset: number) => (offset ? `${at} + ${offset}` : at);

/** Reads a value of fixed size `offset` bytes behind `at`. */
export function readAt({ code, inner: [a, b] }: Type, at: string, offset = 0): string {
  if (code === 'Pair') return `{ first: ${readAt(a, at, offset)}, second: ${readAt(b, at, offset + sizeOf(a))} }`;
  return FIXED[code]!.read(plus(at, offset));
}

export function writeAt({ code, inner: [a, b] }: Type, value: string, at: string, offset = 0): string[] {
  if (code === 'Pair') {
    return [...writeAt(a, `${value}.first`, at, offset), ...writeAt(b, `${value}.second`, at, offset + sizeOf(a))];
  }
  return [FIXED[code]!.write(plus(at, offset), value)];
}

/** Reads a value of any type at the buffer's position. */
export function read(type: Type): string {
  const {
    code,
    inner: [a, b],
    record,
  } = type;
  if (record) return `${record}.read(data)`;
  if (code === 'Arr' || code === 'Map') return `read${nameOf(type)}(data)`;
  return code === 'Pair' ? `{ first: ${read(a)}, second: ${read(b)} }` : `data.g${code}()`;
}

export function write(type: Type, value: string): string[] {
  const {
    code,
    inner: [a, b],
    record,
  } = type;
  if (record) return [`${value}.__write(data)`];
  if (code === 'Arr' || code === 'Map') return [`write${nameOf(type)}(data, ${value})`];
  return code === 'Pair'
    ? [...write(a, `${value}.first`), ...write(b, `${value}.second`)]
    : [`data.s${code}(${value})`];
}

/** Maps are keyed by text: how a key that was read becomes one, and how it turns back. */
export const keyOf = ({ code }: Type, value: string) => (code.startsWith('Id') ? `${value}.sign` : value);
export const fromKey = ({ code }: Type) =>
  code === 'S' ? 'key' : code.startsWith('Id') ? `${FIXED[code]!.type}.parse(key)` : '+key';
