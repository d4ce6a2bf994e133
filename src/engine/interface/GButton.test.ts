/*
 * Checks that the shrinking of a pressed button leaves its scale, pivot and touch area intact.
 * Time moves only through Tween.advance, so each step lasts exactly 100.
 */
import { expect, test } from 'vitest';
import { Tween } from '../stage/Tween';
import { GButton } from './GButton';

// The numbers are the steps of press and release. The tween starts at step 1 and lasts two steps,
// so each case overlaps it at one end.
test.each([
  ['from before it swells', 0, 2],
  ['until after it has swollen', 2, 4],
])('a button that is pressed %s keeps its own size', (_, down, up) => {
  const button = new GButton();
  for (let step = 0; step < 5; step++) {
    if (step === 1) Tween.to(button, { scaleX: 2 }, 200, 'pulse');
    if (step === down) button.setState('down');
    if (step === up) button.setState('up');
    Tween.advance(100);
  }
  // Reads the display because `scaleX` divides the shrinking out and would hide a remainder.
  expect(button.display.scale.x).toBeCloseTo(1);
});

test('a button that sways about its foot still does so after a press', () => {
  const button = new GButton();
  button.setPivot(0.5, 0.95);
  for (const state of ['down', 'up'] as const) button.setState(state);
  expect([button.pivotX, button.pivotY]).toEqual([0.5, 0.95]);
});

test('a button that shrinks under the finger is still there for a press at its edge', () => {
  const button = new GButton();
  button.setSize(600, 300);
  button.setState('down');
  // At 0.94 about its middle the button is drawn from 18 to 582, so both points lie outside the
  // picture.
  expect([3, 597].map((x) => button.hit(x, 2))).toEqual([button, button]);
  expect(button.hit(601, 2)).toBeNull();
});
