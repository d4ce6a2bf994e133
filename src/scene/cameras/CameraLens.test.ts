/*
 * Checks that the lens narrows for a lone fighter in the middle, widens for one further aside, and
 * shows the whole field again when nobody is left.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, test } from 'vitest';
import { timer } from '#engine/stage/Timer';
import { Camera } from '#engine/world/scene/Camera';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { CameraLens } from './CameraLens';

test('the camera closes in on a fight, and opens for whoever stands aside', () => {
  const camera = new Scene3D().addChild(new Camera());
  const lens = new CameraLens(camera);
  lens.fieldOfView = 46;
  const whole = camera.fieldOfView;
  const fighterAt = (x: number): HeadObject => {
    const fighter = Object.assign(new Sprite3D(), { headHeight: 0 }) as unknown as HeadObject;
    fighter.transform.position = new Vector3(x, 0, -10);
    return fighter;
  };
  const watch = (...fighters: HeadObject[]): number => {
    // 300 steps of 16 ms are 4.8 seconds. Each step goes 1.92% of the remaining way, so less than
    // 1% of it is left and the view has settled.
    for (let i = 0; i < 300; i++) {
      timer.advance(16);
      lens.follow(fighters);
    }
    return camera.fieldOfView;
  };
  const closest = watch(fighterAt(0));
  expect(closest).toBeLessThan(whole * 0.75);
  const wider = watch(fighterAt(0), fighterAt(2.6));
  expect(wider).toBeGreaterThan(closest);
  expect(wider).toBeLessThan(whole);
  expect(watch(fighterAt(8))).toBeCloseTo(whole, 0);
  // Closes in first, so that the empty list after it has something to open.
  watch(fighterAt(0));
  expect(watch()).toBeCloseTo(whole, 0);
});
