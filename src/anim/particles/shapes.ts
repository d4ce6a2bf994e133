/*
 * Reads the shape from which particles start, chooses places and directions in it, and tells how
 * far these reach. `readShape` makes one form of a file's settings, with gaps filled from `USUAL`,
 * and both `startIn` and `reachOf` work from that. The two must change together, or bounds would
 * leave out places where particles start.
 */
import type { Box3 } from 'three/src/math/Box3.js';
import type { Vector3 } from 'three/src/math/Vector3.js';

enum Form {
  Ball,
  HalfBall,
  Cone,
  Box,
  Circle = 7,
}
/**
 * The order counts: from `Within` on, particles are also spread along the cone's length.
 */
enum From {
  Floor,
  FloorEdge,
  Within,
  Side,
}

/** Where particles start, and that they fly away from its middle or along its axis, which is +z. */
export interface Shape {
  enable: boolean;
  shapeType: Form;
  radius: number;
  /** Between a cone's axis and its side, in radians. */
  angle: number;
  length: number;
  /** Sides of a box. */
  x: number;
  y: number;
  z: number;
  /** The part of a circle that is used, in radians. */
  arc: number;
  emitFromShell: boolean;
  emitFromEdge: boolean;
  emitType: From;
  randomDirection: boolean;
}

const USUAL: Shape = {
  enable: true,
  shapeType: Form.Ball,
  radius: 1,
  angle: (25 / 180) * Math.PI,
  length: 5,
  x: 1,
  y: 1,
  z: 1,
  arc: Math.PI * 2,
  emitFromShell: false,
  emitFromEdge: false,
  emitType: From.Floor,
  randomDirection: false,
};
/** Files may put the shape's name before each of its values. */
const OWNER = /^(sphere|hemiSphere|cone|box|circle)(?=[A-Z])/;

/** `unit` is that of the file's angles, in radians. */
export function readShape(document: object, unit: number): Shape {
  const shape: Record<string, unknown> = { ...USUAL };
  for (const [key, value] of Object.entries(document)) {
    // `hemiSphereRadius` becomes `radius` and `boxX` becomes `x`, while `shapeType` stays as it
    // is.
    const name = key.replace(OWNER, '').replace(/^./, (first) => first.toLowerCase());
    shape[name] = name === 'angle' || name === 'arc' ? (value as number) * unit : value;
  }
  const read = shape as unknown as Shape;
  // A numeric enum has its numbers as keys too, so 0 to 3 and 7 pass and 4 throws.
  if (!(read.shapeType in Form)) throw new Error(`particles can't start in shape ${read.shapeType}`);
  return read;
}

type Random = () => number;

function onBall(out: Vector3, random: Random): Vector3 {
  // Equal steps of z cut equal areas from a ball, so directions don't crowd at the poles. A z of
  // 0.6 leaves a circle of radius 0.8.
  const z = random() * 2 - 1;
  const angle = random() * Math.PI * 2;
  const wide = Math.sqrt(1 - z * z);
  return out.set(Math.cos(angle) * wide, Math.sin(angle) * wide, z);
}
function inCircle(out: Vector3, random: Random, isEdge: boolean, arc = Math.PI * 2): Vector3 {
  const angle = random() * arc;
  // The root spreads particles evenly over the area: 0.25 gives 0.5, and the circle within half
  // the radius is a quarter of the whole.
  const distance = isEdge ? 1 : Math.sqrt(random());
  return out.set(Math.cos(angle) * distance, Math.sin(angle) * distance, 0);
}

/** Chooses where a particle starts and where it heads. */
export function startIn(shape: Shape, position: Vector3, direction: Vector3, random: Random): void {
  const { radius, emitType } = shape;
  switch (shape.shapeType) {
    case Form.Ball:
    case Form.HalfBall:
      onBall(direction, random);
      if (shape.shapeType === Form.HalfBall) direction.z = Math.abs(direction.z);
      // The cube root does the same for a volume: 0.125 gives 0.5.
      position.copy(direction).multiplyScalar(radius * (shape.emitFromShell ? 1 : Math.cbrt(random())));
      break;
    case Form.Cone:
      inCircle(position, random, emitType === From.FloorEdge || emitType === From.Side);
      // Needs the position before it is multiplied by the radius. At 30 degrees a particle on the
      // rim heads for (0.5, 0, 0.87), and one nearer the axis flies straighter.
      direction.copy(position).multiplyScalar(Math.sin(shape.angle)).setZ(Math.cos(shape.angle)).normalize();
      position.multiplyScalar(radius);
      if (emitType >= From.Within) position.addScaledVector(direction, shape.length * random());
      break;
    case Form.Box:
      position.set((random() - 0.5) * shape.x, (random() - 0.5) * shape.y, (random() - 0.5) * shape.z);
      direction.set(0, 0, 1);
      break;
    case Form.Circle:
      inCircle(position, random, shape.emitFromEdge, shape.arc);
      direction.copy(position).normalize();
      position.multiplyScalar(radius);
      break;
  }
  // Comes last, since the places in a ball or along a cone are worked out from the shape's own
  // direction.
  if (shape.randomDirection) onBall(direction, random);
}

/** All places and directions between which `startIn` chooses. */
export function reachOf(shape: Shape, positions: Box3, directions: Box3): void {
  const { radius, x, y, z } = shape;
  positions.min.setScalar(-radius);
  positions.max.setScalar(radius);
  directions.min.setScalar(-1);
  directions.max.setScalar(1);
  if (shape.shapeType === Form.Cone) {
    const length = shape.emitType >= From.Within ? shape.length : 0;
    // Directions have length 1, so along the cone no coordinate changes by more than its length.
    positions.expandByScalar(length);
    directions.min.z = Math.min(0, Math.cos(shape.angle));
  } else if (shape.shapeType === Form.Box) {
    positions.max.set(x, y, z).multiplyScalar(0.5);
    positions.min.copy(positions.max).negate();
    directions.min.set(0, 0, 1);
    directions.max.set(0, 0, 1);
  }
  if (shape.randomDirection) {
    directions.min.setScalar(-1);
    directions.max.setScalar(1);
  }
}
