import type { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';

/** Smaller parts of a direction are left over from rounding. */
const NOISE = 0.001;
const half = new Vector3();

/** Turns one direction into another. Both vectors are overwritten, and the result still has to be normalised. */
export function FromToRotation(from: Vector3, to: Vector3, out: Quaternion): Quaternion {
  if (!from.lengthSq() || !to.lengthSq()) return out.identity();
  clean(from);
  clean(to);
  half.addVectors(from, to);
  if (half.lengthSq() > 1e-12) {
    const w = half.dot(to);
    half.cross(to);
    return out.set(half.x, half.y, half.z, w);
  }
  // half a turn, about an axis that is perpendicular to the direction
  const { x, y, z } = from;
  if (!x) return out.set(1, 0, 0, 0);
  if (y && z) {
    half.set(0, z, -y).normalize().cross(to);
    return out.set(half.x, half.y, half.z, 0);
  }
  // both signs are the same turn
  const first = -(z || y);
  const sign = first + x < 0 || (first + x === 0 && first < 0) ? -1 : 1;
  return z ? out.set(first * sign, 0, x * sign, 0) : out.set(first * sign, x * sign, 0, 0);
}

function clean(way: Vector3): void {
  way.divideScalar(Math.max(Math.abs(way.x), Math.abs(way.y), Math.abs(way.z)));
  for (let i = 0; i < 3; i++) if (Math.abs(way.getComponent(i)) <= NOISE) way.setComponent(i, 0);
  way.normalize();
}
