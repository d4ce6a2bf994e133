/*
 * Checks how a number is held within its bounds whether it comes from a button, from typing or
 * from code, and what the player and the listener are told. Each test gets a new input with plain
 * parts; the last swaps in a real text input over a faked browser field.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { notices } from '#core/device/notices';
import { GTextField } from '#engine/interface/GTextField';
import { GTextInput } from '#engine/interface/GTextInput';
import { GButton } from '#ui/parts/GButton';
import { NumberInput } from './NumberInput';

const LEAST = '已经是最小数量';
const MOST = '已经是最大数量';
let input: NumberInput;
let tips: unknown[];
let heard: number[];

beforeEach(() => {
  [tips, heard] = [[], []];
  vi.spyOn(notices, 'roll').mockImplementation((text) => void tips.push(text));
  const buttons = ['btn_minus', 'btn_add', 'btn_max'].map((name) => [name, new GButton()]);
  input = Object.assign(new NumberInput(), { txt_num: new GTextField(), ...Object.fromEntries(buttons) });
  input.initOptUI();
  input.setChangeFun(null, (value) => heard.push(value));
});
const press = (name: 'btn_minus' | 'btn_add' | 'btn_max') => (): void => void input.view[name].event('click', {});
const type = (text: string) => (): void => {
  input.view.txt_num.text = text;
  input.view.txt_num.event('input');
};

test.each([
  ['a step up', 1, press('btn_add'), 11, []],
  ['a step beyond the most', 995, press('btn_add'), 999, [MOST]],
  ['a step below the least', 1, press('btn_minus'), 1, [LEAST]],
  ['all at once', 5, press('btn_max'), 999, []],
  ['no number', 7, type('abc'), 7, []],
  ['nothing', 7, type(''), 1, []],
  ['too much', 7, type('5000'), 999, []],
])('%s', (_, value, act, result, told) => {
  // The setter doesn't call the listener, so heard holds just the one call made by the act, even
  // where the value ends as it was.
  input.value = value;
  act();
  expect([input.value, input.view.txt_num.text, tips, heard]).toEqual([result, String(result), told, [result]]);
});

// With min 1 and max 0, max(1, 5) gives 5 and then min(0, 5) gives 0. In the last row -1 equals
// minus the step of 1, which turns both bounds off.
test.each([
  ['the upper bound wins', 1, 0, 5, 0],
  ['a fixed amount', 3, 3, 9, 3],
  ['bounds that are switched off', -1, -1, -40, -40],
])('%s', (_, min, max, value, result) => {
  Object.assign(input, { min, max });
  input.value = value;
  expect(input.value).toBe(result);
});

test('without an upper bound a step says nothing', () => {
  input.max = -1;
  press('btn_add')();
  expect([input.value, tips]).toEqual([11, []]);
});

// The 7 must give way to the first sign: kept, it would make 71 and end at 26 instead of 12. A 0
// on its own is taken as the least, 1, yet 05 has to give 5, not 15.
test.each([
  ['999', 26],
  ['12', 12],
  ['05', 5],
])('who types %s signs with 7 chosen and 26 at most gets %i', (signs, result) => {
  /** The browser's field: what is selected goes with the next sign. */
  const field = Object.assign(new EventTarget(), { value: '', style: {}, isSelected: false, remove: () => {} });
  const select = (): void => void (field.isSelected = true);
  vi.stubGlobal('HTMLInputElement', class {});
  vi.stubGlobal('document', {
    createElement: () => Object.assign(field, { select, focus: () => {} }),
    body: { appendChild: () => {} },
  });
  const text = new GTextInput();
  Object.assign(input, { txt_num: text });
  // Run again, since the first call put its listener on the old text field.
  input.initOptUI();
  input.max = 26;
  input.value = 7;
  text.focus();
  for (const sign of signs) {
    field.value = field.isSelected ? sign : field.value + sign;
    field.isSelected = false;
    field.dispatchEvent(new Event('input'));
  }
  vi.unstubAllGlobals();
  expect(input.value).toBe(result);
});
