/*
 * Pins down the order in which a dictionary lists its entries, and the exact index text that packs
 * sparse rows. The second test builds one row step by step, so its later expectations depend on
 * the earlier calls.
 */
import { expect, test } from 'vitest';
import { CompactedArray } from './jsonb/CompactedArray';
import { OrderedDict } from './jsonb/OrderedDict';

test('an ordered dictionary finds and lists by key', () => {
  const dict = new OrderedDict([
    [3, 'c'],
    [1, 'a'],
    [2, 'b'],
  ]);
  expect([...dict]).toEqual([
    [1, 'a'],
    [2, 'b'],
    [3, 'c'],
  ]);
  expect([dict.get(2), dict.get(4), dict.size()]).toEqual(['b', undefined, 3]);
  const numbers = new OrderedDict({ 2: 'b', 10: 'j', 1: 'a' }, Number);
  expect([...numbers].map(([key]) => key)).toEqual([1, 2, 10]);
  expect(numbers.get(10)).toBe('j');
});

test('a compacted array keeps only what is filled', () => {
  expect(CompactedArray.Make(['x', null, 'y'])).toEqual(['\u0200\u0400', 'x', 'y']);
  expect(CompactedArray.Make(['x', 'y'])).toEqual(['\u0202', 'x', 'y']);
  expect(CompactedArray.Make([null, 'x'])).toEqual(['\u0101', 'x']);

  const row = CompactedArray.Make<string>(['x']);
  CompactedArray.Set(row, 5, 'z');
  expect(row).toEqual(['\u0200\u0100\u0102', 'x', 'z']);
  row.defaults = ['0', '1', '2', '3', '4', '5', '6', '7'];
  expect([0, 4, 5, 7].map((slot) => CompactedArray.Get(row, slot))).toEqual(['x', '4', 'z', '7']);
  Object.setPrototypeOf(row, CompactedArray.MakeIndexer(['name', 'b', 'c', 'd', 'e', 'last']));
  expect(row).toMatchObject({ name: 'x', e: '4', last: 'z' });
  expect(() => CompactedArray.Set(row, 0, null as never)).toThrow("Unexpected set 'null' to c_arr");
});
