/*
 * Plays transitions on a clock that the tests push by hand, so each expectation holds at an exact
 * moment. Tween.advance drives the movements, while timer.advance runs the deferred end of a
 * transition that found no objects. The last test goes through a built component, whose coming and
 * leaving the stage start and stop the loop.
 */
import { expect, test } from 'vitest';
import { timer } from '../stage/Timer';
import { Tween } from '../stage/Tween';
import { buildObject } from './buildObject';
import type { GComponent } from './GComponent';
import { GObject } from './GObject';
import { root } from './GRoot';
import { Transition } from './Transition';
import { testPackage } from './testPackage';

test('moves its objects from their places in the panel, at its own speed, and tells when all have arrived', () => {
  const star = new GObject();
  star.setXY(30, 50);
  const steps = [
    { target: 'star', prop: 'y', from: -20, to: 0, ms: 100 },
    { target: 'star', prop: 'alpha', from: 0, to: 1, ms: 100, delay: 100 },
  ];
  const transition = new Transition('show', steps, (name) => (name === 'star' ? star : null));
  let ends = 0;
  transition.timeScale = 2;
  transition.play(() => ends++);
  // Both starts are written at once, even that of the delayed step: y is 50 - 20 = 30.
  expect([star.y, star.alpha]).toEqual([30, 0]);
  // At double speed 50 ms count as 100: y has arrived, and the delay of alpha is just over.
  Tween.advance(50);
  expect([star.x, star.y, ends]).toEqual([30, 50, 0]);
  Tween.advance(50);
  expect([star.alpha, ends, transition.playing]).toEqual([1, 1, false]);

  // restarting it halfway begins at the same places
  transition.play();
  Tween.advance(10);
  transition.play();
  // The place is remembered from the first play; taken anew halfway, it would drift.
  expect(star.y).toBe(30);
});

test('what comes and goes begins hidden', () => {
  const word = new GObject();
  const steps = [
    { target: 'word', prop: 'alpha', from: 0, to: 1, ms: 100 },
    { target: 'word', prop: 'alpha', from: 1, to: 0, ms: 100, delay: 500 },
  ];
  new Transition('show', steps, () => word).play();
  // Only the first step for alpha writes its start, or the second would show the word with its 1.
  expect(word.alpha).toBe(0);
  Tween.advance(300);
  expect(word.alpha).toBe(1);
  // 550 ms in all: the second step is 50 of its 100 ms along.
  Tween.advance(250);
  expect(word.alpha).toBeCloseTo(0.5);
});

test('one without objects still tells its end', () => {
  let ends = 0;
  new Transition('none', [{ target: 'gone', prop: 'x', from: 0, to: 1, ms: 9 }], () => null).play(() => ends++);
  timer.advance(16);
  expect(ends).toBe(1);
});

testPackage('Movements', {
  Lamp: {
    kids: [{ k: 'graph', n: 'light', b: [0, 0, 10, 10] }],
    tr: { always: [{ target: 'light', prop: 'alpha', from: 0.2, to: 1, ms: 1000, ease: 'pulse' }] },
  },
});

test('what an author calls "always" moves as long as it is on the stage', () => {
  const lamp = root.addChild(buildObject('ui://Movements/Lamp') as GComponent);
  const light = lamp.getChild('light')!;
  Tween.advance(500);
  expect(light.alpha).toBeCloseTo(1);
  // The pulse is back at its start after 1000 ms, and its end plays it again.
  Tween.advance(500);
  expect(light.alpha).toBeCloseTo(0.2);
  Tween.advance(500);
  expect(light.alpha).toBeCloseTo(1);
  lamp.removeFromParent();
  // Still running, it would be on its way down to 0.2.
  Tween.advance(250);
  expect(light.alpha).toBeCloseTo(1);
});
