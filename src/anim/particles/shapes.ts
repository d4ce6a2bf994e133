import type { Vector3 } from 'three/src/math/Vector3.js';
import type { ParticleShape } from '#engine/world/ParticleProps';

enum Shape {
  Ball,
  HalfBall,
  Cone,
  Box,
  Circle = 7,
}

type Random = () => number;

function onBall(out: Vector3, random: Random): Vector3 {
  const z = random() * 2 - 1;
  const angle = random() * Math.PI * 2;
  const wide = Math.sqrt(1 - z * z);
  return out.set(Math.cos(angle) * wide, Math.sin(angle) * wide, z);
}
function inCircle(out: Vector3, random: Random, arc = 360): Vector3 {
  const angle = (random() * arc * Math.PI) / 180;
  const distance = Math.sqrt(random());
  return out.set(Math.cos(angle) * distance, Math.sin(angle) * distance, 0);
}

/** Where a particle starts and where it heads. The axis of a shape is +z. */
export function startIn(shape: ParticleShape, position: Vector3, direction: Vector3, random: Random): void {
  switch (shape.shapeType as Shape) {
    case Shape.Ball:
    case Shape.HalfBall: {
      onBall(direction, random);
      const isHalf = shape.shapeType === Shape.HalfBall;
      if (isHalf) direction.z = Math.abs(direction.z);
      const radius = (isHalf ? shape.hemiSphereRadius : shape.sphereRadius) ?? 1;
      position.copy(direction).multiplyScalar(radius * Math.cbrt(random()));
      break;
    }
    case Shape.Cone: {
      inCircle(position, random);
      const angle = ((shape.coneAngle ?? 25) * Math.PI) / 180;
      direction.copy(position).multiplyScalar(Math.sin(angle)).setZ(Math.cos(angle)).normalize();
      position.multiplyScalar(shape.coneRadius ?? 1);
      break;
    }
    case Shape.Box:
      position.set(random() - 0.5, random() - 0.5, random() - 0.5);
      position.x *= shape.boxX ?? 1;
      position.y *= shape.boxY ?? 1;
      position.z *= shape.boxZ ?? 1;
      direction.set(0, 0, 1);
      break;
    case Shape.Circle:
      inCircle(position, random, shape.circleArc);
      direction.copy(position).normalize();
      position.multiplyScalar(shape.circleRadius ?? 1);
      break;
    default:
      throw new Error(`particles can't start in shape ${shape.shapeType}`);
  }
  if (shape.randomDirection) onBall(direction, random);
}
