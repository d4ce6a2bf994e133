/*
 * Checks the value helpers by plain input and output, with no state shared between tests. The
 * number formats run from one table that pairs a function with its expected texts. The other tests
 * pin down edge cases of filling, splitting, sorting, flags, sectors and merging.
 */
import { expect, test } from 'vitest';
import { ArrayUtil } from './ArrayUtil';
import { isInSector } from './geometry';
import { MathUitl } from './MathUitl';
import { MathUtil } from './MathUtil';
import { ObjectUtil } from './ObjectUtil';
import { StringUtil } from './StringUtil';

// The formats shorten differently: StringUtil.formatNumber cuts digits off, so 199999999 gives
// 1.99亿, while MathUitl rounds to four significant digits, so 999999 gives 100万.
test.each([
  [StringUtil.formatNumber, { 999999: '999999', 1000000: '100万', 150000000: '1.5亿', 199999999: '1.99亿' }],
  [StringUtil.formatNumber3, { 9999: '9999', 10000: '1万', 12345: '1.23万', 999999: '99.99万', 1234567: '123万' }],
  [StringUtil.formatNumber2, { 999: '999', 1000: '1K', 999999: '999K', 12345678: '12M' }],
  [MathUtil.formatNum, { 99999: '99999', 123456: '12万', 1234567890: '12.34亿' }],
  [
    MathUitl.formatNum,
    {
      99999: '99999',
      100000: '10万',
      123456: '12.35万',
      704450: '70.45万',
      999999: '100万',
      1234567: '123.5万',
      12345678: '1235万',
      123456789: '1.235亿',
      12345678901: '123.5亿',
      1234567890123: '1.235万亿',
    },
  ],
  [
    StringUtil.getChineseNum,
    {
      0: '零',
      10: '十',
      11: '十一',
      20: '二十',
      101: '一百零一',
      110: '一百一十',
      10010: '一万零一十',
      12345: '一万二千三百四十五',
    },
  ],
])('numbers as players read them: %o', (format, cases) => {
  // Object keys are texts, hence the Number. The function is called without its class, so it must
  // not rely on `this`.
  for (const [value, text] of Object.entries(cases)) expect(format(Number(value))).toBe(text);
});

test('placeholders are filled in one pass, so that a name may look like one', () => {
  // Replacing one mark after the other would fill the inserted {1} too and give 甲和甲.
  expect(StringUtil.format('{0}和{1}', '{1}', '甲')).toBe('{1}和甲');
  expect(StringUtil.format('{0}-{1}', [1, 2])).toBe('1-2');
  expect(StringUtil.format('{0}/{1}', 3)).toBe('3/{1}');
  expect(StringUtil.color('<c2>{0}</c2>', 5)).toBe("<font color='#25703c'>5</font>");
});

test('lists of the tables', () => {
  expect(StringUtil.split('1#2&3#4')).toEqual([
    ['1', '2'],
    ['3', '4'],
  ]);
  expect(StringUtil.split('')).toEqual([]);
  // A trailing & opens one more row with a single empty field, whereas an empty text has no rows
  // at all.
  expect(StringUtil.split('7#1&')).toEqual([['7', '1'], ['']]);
});

test('records are sorted by several fields', () => {
  const heroes = [
    { star: 3, id: 1 },
    { star: 5, id: 2 },
    { star: 5, id: 1 },
  ];
  // The copy keeps `heroes` in its order even if the sort works in place. The last argument makes
  // both fields descend.
  expect(ArrayUtil.sortOn([...heroes], 'star, id', true).map(({ star, id }) => [star, id])).toEqual([
    [5, 2],
    [5, 1],
    [3, 1],
  ]);
});

test('flags beyond 32 bits, and sectors across the back', () => {
  // The & of the language keeps 32 bits and would turn 2 ** 33 into 0.
  expect([MathUtil.bitwiseAND(2 ** 33 + 1, 2 ** 33), MathUtil.bitwiseAND(1, 2)]).toEqual([true, false]);
  // The directions are about 174 and -174 degrees: 348 apart by subtraction, but 11 the short way,
  // within the 20 on each side.
  expect(isInSector(0, 0, -10, 1, 100, 40, -10, -1)).toBe(true);
  expect(isInSector(0, 0, 10, 0, 100, 40, -10, 0)).toBe(false);
});

test('adding records', () => {
  const sum = { x: '1' };
  // The first record is changed in place. The text '1' counts as a number, giving 3 and not '12',
  // and the absent y starts from nothing.
  ObjectUtil.mergeObj(sum, { x: 2, y: 5 });
  expect(sum).toEqual({ x: 3, y: 5 });
});
