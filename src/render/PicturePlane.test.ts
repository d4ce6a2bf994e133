import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, it } from 'vitest';
import { PicturePlane } from './PicturePlane';

it.each([
  ['lies where it always lay as long as it is not turned', 0, [100, 50]],
  // 100 to the right is then 50 to the right and 87 deeper
  ['is found where it is seen after it was turned about its left edge', -60, [42.62, 42.62]],
])('a picture %s', (_, degrees, [x, y]) => {
  const plane = new PicturePlane();
  plane.place(new Vector3(), new Vector3(0, degrees, 0), new Vector3(1, 1, 1), { x: 0, y: 0 }, 500);
  const found = plane.find(x!, y!);
  expect([found.x, found.y]).toEqual([expect.closeTo(100, 1), expect.closeTo(50, 1)]);
});
