/*
 * Checks the binary format from both sides: exact bytes for small values, and round trips for
 * references and wrapped records. The hex strings fix the wire format, so a change that breaks
 * them also breaks data already encoded. Later tests feed truncated or oversized input straight to
 * the decoder, and check which key paths a document yields.
 */
import { describe, expect, test } from 'vitest';
import { JSONB } from './JSONB';
import { JSONBParser } from './JSONBParser';

const bytes = (...args: Parameters<typeof JSONB.Encode>): string =>
  Buffer.from(JSONB.Encode(...args))
    .toString('hex')
    .toUpperCase();
const from = (hex: string): Uint8Array<ArrayBuffer> => Uint8Array.from(Buffer.from(hex, 'hex'));

describe('binary JSON', () => {
  test.each([
    [15, '3F'],
    [16, '4001'],
    [-1, '4FFF'],
    [2047, '4F7F'],
    [-2048, '4080'],
    [2048, '508000'],
    [524_288, '0900000800'],
    [2 ** 31, '08000000000000E041'],
    [1.5, '08000000000000F83F'],
    ['', '60'],
    ['abc', '63616263'],
    ['x'.repeat(31), `7F${'78'.repeat(31)}`],
    ['x'.repeat(32), `0720${'78'.repeat(32)}`],
    [[], '20'],
    [Array(16).fill(null), `0510${'00'.repeat(16)}`],
    [{ a: 1 }, '0461613101'],
  ])('writes %j in its shortest form and reads it back', (value, hex) => {
    expect(bytes(value)).toBe(hex);
    expect(JSONB.Decode(from(hex))).toEqual(value);
  });

  test('references stand for keys and values that both sides know', () => {
    // Index 5 fits into the tag byte. 200 needs two bytes: its low four bits, 8, go into `18`, and
    // 200 >> 4 = 12 follows as `0C`.
    expect(bytes('x', undefined, () => 5)).toBe('85');
    expect(bytes('x', undefined, () => 200)).toBe('180C');
    expect(() => bytes('x', undefined, () => 4096)).toThrow('Invalid refference index! limit to [0, 4096).');
    expect(() => JSONB.Decode(from('85'))).toThrow('No refference key set!');
    expect(() => JSONB.Decode(from('180C'))).toThrow('No refference set!');

    const rows = Array.from({ length: 40 }, (_, i) => ({ description: `row ${i}`, kind: 'a long and common kind' }));
    expect(JSONB.MakeKeys({ a: { b: 1 }, c: 2 }).map(({ key }) => key)).toEqual(['a', 'b', 'c']);
    const keys = JSONB.MakeRefKeys(JSONB.MakeKeys(rows));
    const values = JSONB.MakeRefValues(JSONB.MakeValues(rows));
    // The `row n` texts occur once each and so earn no reference. The common kind takes 23 bytes
    // 40 times, 920 in all, far above its cost of 40 + 16 + 44.
    expect([keys.refSet, values.refSet]).toEqual([['description', 'kind'], ['a long and common kind']]);
    const packed = JSONB.Encode(rows, keys.refFunc, values.refFunc);
    expect(packed.byteLength).toBeLessThan(JSONB.Encode(rows).byteLength / 3);
    expect(JSONB.Decode(packed, keys.refSet, values.refSet)).toEqual(rows);
  });

  test('wrapped records travel as their values', () => {
    class Point {
      static readonly __wrapper_id = 3;
      static readonly __wrapper_columns = ['x', 'y'];
      x = 1;
      y = [2];
    }
    const packed = JSONB.Encode(new Point());
    // Column names aren't in the bytes, only the id 3 and the values; without the wrapper table
    // the decoder can give back no more than a list.
    expect(JSONB.Decode(packed, undefined, undefined, { 3: Point })).toEqual({ x: 1, y: [2] });
    expect(JSONB.Decode(packed)).toEqual([1, [2]]);
  });

  test('data that end early end what holds them; made-up sizes take no memory', () => {
    expect(JSONB.Decode(from('04616131'))).toEqual({ a: 1 });
    expect(JSONB.Decode(from('2331'))).toHaveLength(3);
    expect(() => JSONB.Decode(from('05FFFFFFFFFF31'))).toThrow('Out of range');
    expect(() => JSONB.Decode(from('06FFFFFFFFFF'))).toThrow('Out of range');
    // The bytes hold 1, 2, an end mark and 3; parsing stops at the mark, so 3 is not returned.
    const parser = JSONBParser.Pool.pop(from('31320133'));
    expect(parser.parseAll()).toEqual([1, 2]);
  });

  test('the paths of a document tell records from maps', () => {
    const row = { a: 1, b: [2] };
    expect(JSONB.MakeKeyPath({ x: row, y: row, z: row })).toEqual(['{}', '{}.a', '{}.b']);
    expect(JSONB.MakeKeyPath({ x: row, y: row })).toEqual(['{}']);
    const named = { constructor: { c: 1 }, ...row };
    expect(JSONB.MakeKeyPath([row, named, named, named])).toContain('[].constructor.c');
  });
});
