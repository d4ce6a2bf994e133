/*
 * Checks where a point of the screen lands on a turned or moved picture, with expected values
 * worked out by hand.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, it } from 'vitest';
import { PicturePlane } from './PicturePlane';

/**
 * The resize has to come last, because only it builds the matrices from the values set before.
 */
function plane(degrees: number, z = 0, offset = { x: 0, y: 0 }): PicturePlane {
  const made = new PicturePlane();
  made.setValue(new Vector3(0, 0, z), new Vector3(0, degrees, 0), new Vector3(1, 1, 1), offset);
  made.onResize(720, 1280);
  return made;
}

it.each([
  ['lies where it always lay as long as it is not moved', plane(0), [100, 50]],
  // 100 to the right is then 50 to the right and 87 deeper
  ['is found where it is seen after it was turned about its left edge', plane(-60), [42.62, 42.62]],
  ['is half as large from twice as far', plane(0, 500), [50, 25]],
  ['runs away to the middle of the screen', plane(0, 500, { x: 360, y: 640 }), [410, 665]],
])('a picture %s', (_, picture, [x, y]) => {
  // For the turned picture, depth is 500 + 86.6, so 50 · 500 / 586.6 gives 42.62.
  expect(picture.find(x!, y!)).toEqual({ x: expect.closeTo(100, 1), y: expect.closeTo(50, 1) });
});

it('what is nearer than half the usual distance is neither seen nor found', () => {
  // The limit is a depth of 250: 500 - 249 is 251 and still seen, 500 - 251 is 249 and not.
  expect(plane(0, -249).find(100, 100)).not.toBeNull();
  expect(plane(0, -251).find(100, 100)).toBeNull();
});

it('follows the size of the screen', () => {
  const picture = plane(-60);
  picture.onResize(720, 1600);
  expect(picture.find(42.62, 42.62)).toEqual({ x: expect.closeTo(100, 1), y: expect.closeTo(50, 1) });
});
