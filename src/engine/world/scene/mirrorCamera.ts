import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import type { Camera } from './Camera';
import type { Transform3D } from './Transform3D';

/** Only things at least so many metres above the plane are reflected: the ground itself isn't. */
const CLEARANCE = 0.01;
/** Corners of the mirror, a level square of ten metres. */
const A = new Vector3(5, 0, -5);
const B = new Vector3(-5, 0, -5);
const C = new Vector3(5, 0, 5);

/**
 * Puts a camera where the mirror image of the main camera's eye is, with a view that just fits the mirror: its picture
 * then covers the mirror exactly, turned from left to right.
 */
export function mirrorCamera(mirror: Camera, main: Camera, plane: Transform3D): void {
  const world = plane.worldMatrix;
  const eye = main.transform.position.clone().applyMatrix4(world.clone().invert());
  eye.y = -eye.y;
  eye.applyMatrix4(world);

  const a = A.clone().applyMatrix4(world);
  const b = B.clone().applyMatrix4(world);
  const c = C.clone().applyMatrix4(world);
  const right = b.clone().sub(a);
  const up = c.clone().sub(a);
  const fromEye = (corner: Vector3): Vector3 => corner.clone().sub(eye);
  if (fromEye(a).cross(fromEye(c)).dot(fromEye(b)) < 0) {
    // seen from behind, the square starts at its other edge
    up.negate();
    a.copy(c);
    b.copy(a).add(right);
    c.copy(a).add(up);
  }
  right.normalize();
  up.normalize();
  const normal = right.clone().cross(up).normalize();

  // the normal points away from where the mirrored eye looks
  const distance = -fromEye(a).dot(normal);
  const near = distance + CLEARANCE;
  const far = mirror.farPlane;
  mirror.nearPlane = near;
  const scale = near / distance;
  const l = right.dot(fromEye(a)) * scale;
  const r = right.dot(fromEye(b)) * scale;
  const bottom = up.dot(fromEye(a)) * scale;
  const top = up.dot(fromEye(c)) * scale;

  const projection = new Matrix4();
  projection.elements.fill(0);
  projection.elements[0] = (2 * near) / (r - l);
  projection.elements[5] = (2 * near) / (top - bottom);
  projection.elements[8] = (r + l) / (r - l);
  projection.elements[9] = (top + bottom) / (top - bottom);
  projection.elements[10] = far / (near - far);
  projection.elements[11] = -1;
  projection.elements[14] = (far * near) / (near - far);
  mirror.projectionMatrix = projection;
  mirror.transform.worldMatrix = new Matrix4().makeBasis(right, up, normal).setPosition(eye);
}
