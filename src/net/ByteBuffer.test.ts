/*
 * Pins the byte layout of `ByteBuffer` by comparing written bytes with hex text and reading them
 * back. Most cases go through `from`, which wraps given bytes, and `hex`, which shows what has
 * been written. The later tests cover byte order, odd texts, failed reads, fixed memory and the
 * return of grown storage.
 */
import { describe, expect, test } from 'vitest';
import { ByteBuffer } from './ByteBuffer';
import { Identity, Identity12 } from './Identity';
import { Point, Point3 } from './Point';

const { Pool } = ByteBuffer;
/**
 * Shows only the bytes before `pos`, so it has to be called before `pos` is set back.
 */
const hex = (data: ByteBuffer) => Buffer.from(data.toArrayBufferView()).toString('hex');
const from = (text: string) => Pool.pop(Uint8Array.from(Buffer.from(text.replaceAll(' ', ''), 'hex')));

type Code =
  | 'B'
  | 'I1'
  | 'U1'
  | 'I2'
  | 'U2'
  | 'I4'
  | 'U4'
  | 'I8'
  | 'U8'
  | 'DT'
  | 'F'
  | 'D'
  | 'V4'
  | 'S'
  | 'Id'
  | 'Id12'
  | 'Pt'
  | 'Pt3';
const read = (data: ByteBuffer, code: Code) => (data[`g${code}`] as () => unknown)();
const write = (data: ByteBuffer, code: Code, value: unknown) => (data[`s${code}`] as (value: unknown) => void)(value);

const LINE = 'a plain line that is long enough for the platform to take it over, and then some more of it';

// I8 and DT double a value, and a negative one becomes -2n - 1: 5 is stored as 10 (0a), -6 as 11
// (0b). V4 puts ff before four bytes from 255 on, so 300 is ff 2c010000. The dragon emoji takes
// six bytes, three for each surrogate.
test.each<[Code, unknown, string]>([
  ['B', true, '01'],
  ['I1', -3, 'fd'],
  ['U1', 253, 'fd'],
  ['I2', -515, 'fdfd'],
  ['U2', 65021, 'fdfd'],
  ['I4', -16909061, 'fbfcfdfe'],
  ['U4', 4278058235, 'fbfcfdfe'],
  ['F', 1.5, '0000c03f'],
  ['D', -0.5, '000000000000e0bf'],
  ['I8', 5, '0a00000000000000'],
  ['I8', -6, '0b00000000000000'],
  ['I8', 2 ** 40, '0000000000020000'],
  ['I8', -(2 ** 40), 'ffffffffff010000'],
  ['DT', 1.6e12, '0000dd0ee9020000'],
  ['U8', 2 ** 40 + 1, '0100000000010000'],
  ['V4', 253, 'fd'],
  ['V4', 300, 'ff2c010000'],
  ['V4', 70000, 'ff70110100'],
  ['S', 'Zoë', '045a6fc3ab'],
  ['S', '龙', '03e9be99'],
  ['S', '🐉', '06eda0bdedb089'],
  ['S', LINE, '5b' + Buffer.from(LINE).toString('hex')],
  ['S', '龙'.repeat(100), 'ff2c010000' + 'e9be99'.repeat(100)],
  ['Id', new Identity(7, 1, 513, -2), '07010102feffffff'],
  ['Id12', new Identity12(7, 1, 513, 9, 3), '070101020900000003000000'],
  ['Pt', new Point(-1, 2), 'ffffffff02000000'],
  ['Pt3', new Point3(1, 2, 3), '010000000200000003000000'],
])('%s %s', (code, value, expected) => {
  for (const capacity of [512, 1]) {
    // the second has to grow
    const data = Pool.pop(capacity);
    write(data, code, value);
    expect(hex(data)).toBe(expected);
  }
  const data = from(expected);
  expect(read(data, code)).toEqual(value);
  expect(data.avaliable).toBe(0);

  // One byte less must fail for every code; a text fails because its length prefix promises more
  // than is left.
  const cut = from(expected.slice(0, -2));
  expect(() => read(cut, code)).toThrow('Out of range');
});

test('big-endian turns every number round, and an identity as a whole', () => {
  const data = Pool.pop(64);
  data.endian = ByteBuffer.BIG_ENDIAN;
  // Stored doubled as 2 ** 34, hence 00000004 in the high half, which comes first here.
  data.sI8(2 ** 33);
  data.sId(new Identity(2, 5, 77, 901));
  expect(hex(data)).toBe('0000000400000000' + '00000385004d0502');
  data.pos = 0;
  expect([data.gI8(), data.gId().sign]).toEqual([2 ** 33, '2_5_77_901']);
});

describe('texts', () => {
  // Malformed input is decoded, not refused. 81 a3 gives (1 << 6) + 0x23 = 0x63, a "c"; c3 without
  // its second byte gives 3 << 6 = 0xc0, an "À".
  test.each([
    ['a character in four bytes', '04 f09f9089', '🐉'],
    ['a NUL is dropped', '03 780079', 'xy'],
    ['a NUL in a long text', '5c 00' + Buffer.from(LINE).toString('hex'), LINE],
    ['surrogates in a long text', '61' + Buffer.from(LINE).toString('hex') + 'eda0bdedb089', `${LINE}🐉`],
    ['a lone continuation byte starts a pair', '04 6162 81a3', 'abc'],
    ['a character cut by the end of the data', '02 61c3', 'aÀ'],
  ])('%s', (_, bytes, text) => expect(from(bytes).gS()).toBe(text));

  test('a very long text with other than ASCII', () => {
    // 42 bytes a round, 840,000 in all, so the default block of 128 has to grow.
    const text = '海上生明月，天涯共此时。🐉'.repeat(20_000);
    const data = Pool.pop();
    data.sS(text);
    data.pos = 0;
    expect(data.gS()).toBe(text);
  });
});

test('a failed read leaves the position where it began', () => {
  // From position 1, ff announces four more bytes but only two follow.
  const data = from('05 ff0100');
  data.pos = 1;
  expect(() => data.gV4()).toThrow('Out of range');
  expect(data.pos).toBe(1);
});

test('an exact fit is enough for a text in memory that cannot grow', () => {
  // The quick estimate, 5 + 3 * 3 = 14 bytes, exceeds 4, so `sS` counts the exact size: 1 + 3.
  const data = Pool.pop(new Uint8Array(4));
  data.sS('fit');
  expect(hex(data)).toBe('03666974');
  expect(() => data.sU1(1)).toThrow('Not resizable buffer');
});

test('clear gives grown storage back', () => {
  const data = Pool.pop(128);
  // 300 bytes make the capacity double from 128 to 512.
  data.fill(7, 300);
  expect(data.buffer.byteLength).toBeGreaterThanOrEqual(512);
  data.clear();
  expect(data.buffer.byteLength).toBeLessThan(512);
  expect(data.length).toBe(0);
});
