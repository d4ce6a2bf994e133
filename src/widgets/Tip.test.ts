/*
 * Rolls toasts into a layer of its own and moves tweens and timers by hand, in steps of 20 ms. The
 * tests share the module's state and must run in this order: the second continues with the toasts
 * of the first and leaves the layer empty for the third.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { GComponent } from '#engine/interface/GComponent';
import { root } from '#engine/interface/GRoot';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { PackageManager } from '#ui/packages/PackageManager';
import { LayerManager } from '#ui/views/LayerManager';
import { Tip } from './Tip';

const layer = new GComponent();
const pass = (milliseconds: number): void => {
  for (let i = 0; i < milliseconds; i += 20) {
    Tween.advance(20);
    timer.advance(20);
  }
};
/** The shown texts with their distance from the lower edge, the newest first. */
const shown = (): [text: string, up: number][] =>
  [...layer.children]
    .reverse()
    .map((line) => [(line as unknown as { txt_tips: { text: string } }).txt_tips.text, root.height - line.y]);

beforeAll(() => {
  LayerManager.UI_Lock = layer as never;
  vi.spyOn(PackageManager, 'isPackageLoaded').mockReturnValue(true);
  // The fake text has no textHeight, so the loop that shrinks long texts ends at once.
  vi.spyOn(FuiUtil, 'createComponent').mockImplementation(
    () => Object.assign(new GComponent(), { txt_tips: {} }) as never,
  );
});

test('five toasts stand above each other; a sixth sends the oldest away', () => {
  for (const text of ['1', '2', '3', '4', '5', '6']) Tip.roll(text);
  pass(400);
  // The newest rests at 325 + 80 = 405 and each older one 43 higher, as in 405 + 2 * 43 = 491.
  expect(shown()).toEqual([
    ['6', 405],
    ['5', 448],
    ['4', 491],
    ['3', 534],
    ['2', 577],
  ]);
});

test('each new toast lets the others stay on, then all go', () => {
  // Now 900 of the 1000 ms of rest are over. The seventh toast restarts them for those that
  // remain, else they would be gone at the check.
  pass(800);
  Tip.roll('7', '#ffffff', 800);
  pass(800);
  expect(shown()[0]).toEqual(['7', 880]);
  expect(shown()).toHaveLength(5);
  pass(1000);
  expect(shown()).toEqual([]);
});

test.each([
  ['', []],
  [undefined, []],
  ['#2e6523 and #2e6523', ['#58e03d and #2e6523']],
])('%j is shown as %j', (text, texts) => {
  Tip.roll(text);
  expect(shown().map(([each]) => each)).toEqual(texts);
});
