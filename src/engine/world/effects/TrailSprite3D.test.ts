/*
 * Checks the life of a trail's points by moving its owner and calling the filter's update by hand,
 * without drawing.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, it } from 'vitest';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { TrailSprite3D } from './TrailSprite3D';

it('a trail grows, fades, and breaks off where its owner jumps', () => {
  const scene = new Scene3D();
  const trail = scene.addChild(new TrailSprite3D());
  const { trailFilter } = trail;
  let now = 0;
  // Takes absolute times and hands the filter the difference, then tells how many points are left.
  const fly = (x: number, time: number): number => {
    trail.transform.position = new Vector3(x, 0, 0);
    trailFilter._update(time - now);
    now = time;
    return trailFilter._points.length;
  };
  // The step of 0.05 is below the minimum distance of 0.1 and adds nothing.
  expect([fly(0, 0), fly(0.05, 0.1), fly(1, 0.2), fly(51, 0.4)]).toEqual([1, 1, 2, 3]); // 50 metres are a flight
  expect(fly(52, 0.6)).toBe(3); // the first piece is gone
  expect(fly(103, 0.61)).toBe(0);
  expect(fly(103, 0.62)).toBe(1);
  trail.active = false;
  trail.active = true;
  expect(trailFilter._points).toHaveLength(0);
});
