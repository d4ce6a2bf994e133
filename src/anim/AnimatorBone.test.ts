/*
 * Checks the turn between two directions by a table, then lets a small chain of bones swing
 * without a real animator. A step puts the bones at rest, moves the head and runs the springs, in
 * that order, and the place of the tip tells how far the hair lags.
 */
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, test } from 'vitest';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import type { Animator2 } from './Animator2';
import { AnimatorBone } from './AnimatorBone';
import { FromToRotation } from './FromToRotation';
import { SharedSkeleton } from './SharedSkeleton';

type Triple = [number, number, number];

// Opposite directions give a half turn about an axis at right angles to both. Other results aren't
// normalised: a quarter turn is [0, 0, 1, 1], so ApplyParticlesToTransforms normalises after
// multiplying. A zero vector gives no turn.
test.each<[Triple, Triple, number[]]>([
  [
    [1, 0, 0],
    [-1, 0, 0],
    [0, 1, 0, 0],
  ],
  [
    [0, 3, 0],
    [0, -1, 0],
    [1, 0, 0, 0],
  ],
  [[1, 1, 1], [-2, -2, -2], [-2, 1, 1, 0].map((value) => value / Math.sqrt(6))],
  [
    [2, 0, 0],
    [0, 0.5, 0],
    [0, 0, 1, 1],
  ],
  [
    [1, 0.0005, 0],
    [1, 0, 0],
    [0, 0, 0, 2],
  ],
  [
    [1, 0, 1],
    [-1, 0, -1],
    [Math.SQRT1_2, 0, -Math.SQRT1_2, 0],
  ],
  [
    [0, 0, 0],
    [1, 0, 0],
    [0, 0, 0, 1],
  ],
])('%j turns into %j', (from, to, turn) => {
  const found = FromToRotation(new Vector3(...from), new Vector3(...to), new Quaternion());
  expect(found.toArray()).toEqual(turn.map((value) => expect.closeTo(value)));
});

/** A chain of three bones, one metre each, that hangs down from a head. */
function hair(damping: number, elasticity: number) {
  const head = new Sprite3D('head');
  const middle = head.addChild(new Sprite3D());
  const tip = middle.addChild(new Sprite3D());
  for (const { transform } of [middle, tip]) transform.localPositionY = -1;
  const springs = new AnimatorBone();
  springs.SetupParticles(['head', 'no such bone'], damping, elasticity);
  // The springs read nothing of the animator but its skeleton.
  const animator = { skeleton: new SharedSkeleton([head], []) } as unknown as Animator2;
  const step = (x: number): Vector3 => {
    // Without this, the turns of the last step would count as part of the pose.
    animator.skeleton!.rest();
    head.transform.localPositionX = x;
    springs.UpdateDynamicBones(animator);
    return tip.transform.position;
  };
  return { springs, step, middle };
}

test('hair stays behind, keeps its length and comes back to its pose', () => {
  const { step, middle } = hair(0.2, 0.3);
  step(0);
  // The first step only sets the particles up, without speed. Now the head jumps by 1 while the
  // tip gets to about 0.17.
  expect(step(1).x).toBeLessThan(0.9);
  expect(middle.transform.position.distanceTo(step(1))).toBeCloseTo(1);
  for (let i = 0; i < 100; i++) step(1);
  expect(step(1).toArray()).toEqual([1, -2, 0].map((value) => expect.closeTo(value)));
});

test('hair that is held still shows the pose alone', () => {
  const { springs, step } = hair(0, 0);
  // The first update still creates the particles, at x = 0; after that they wait there until
  // playing is on again.
  springs.playing = false;
  step(0);
  expect(step(1).toArray()).toEqual([1, -2, 0]);
  springs.playing = true;
  expect(step(1).x, 'goes on from where it was held').toBeLessThan(0.9);
});
