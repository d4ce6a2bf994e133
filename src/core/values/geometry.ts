/** Directions and areas that battles ask for. Angles are degrees from -180 to 180. */
const ONE_RADIANS = 180 / Math.PI;
/**
 * Keeps `across` in getJumpControl below the whole horizontal distance: (5.95 + 6) / 12 is just
 * under 1.
 */
const STEEPEST = 5.95;

export interface Place {
  x: number;
  y: number;
}

export const getRadiansByXY = (x1: number, y1: number, x2: number, y2: number): number => Math.atan2(y2 - y1, x2 - x1);
export const getAngleByPoint = (x1: number, y1: number, x2: number, y2: number): number =>
  x1 === x2 && y1 === y2 ? 0 : getRadiansByXY(x1, y1, x2, y2) * ONE_RADIANS;

/** The arguments are both x first, then both y. */
export const getDistance = (x1: number, x2: number, y1: number, y2: number): number => Math.hypot(x2 - x1, y2 - y1);

/** The control point of a jump's arc. */
export function getJumpControl(x1: number, y1: number, x2: number, y2: number): Place {
  // A nearly vertical jump takes the cap outright, which also avoids a division by zero.
  const steep = Math.abs(x2 - x1) < 1 ? STEEPEST : Math.min(STEEPEST, Math.abs((y2 - y1) / (x2 - x1)));
  const across = ((x2 - x1) * (steep + 6)) / 12;
  const up = Math.abs((x2 - x1) * (0.5 + 0.5 * steep));
  // The height counts from the end with the smaller y, `across` from the other end. From (0, 0) to
  // (100, 50) steep is 0.5, across 54.2 and up 75, so the point is (45.8, -75).
  return y1 < y2 ? { x: x2 - across, y: y1 - up } : { x: x1 + across, y: y2 - up };
}

export const getDieCtrlPoint = (x1: number, y1: number, x2: number, y2: number): Place =>
  y2 < y1 ? { x: x1, y: y1 - 150 } : { x: x2, y: y1 };

/** The angle between two directions, the shorter way round. */
function turnBetween(a: number, b: number): number {
  // 170 and -170 differ by 340 here, which the next line turns into 20.
  const turn = Math.abs(a - b) % 360;
  return turn > 180 ? 360 - turn : turn;
}

/**
 * `facingX` and `facingY` are a point to look at, not a direction; `angle` is the whole opening,
 * half of it to each side.
 */
export function isInSector(
  originX: number,
  originY: number,
  facingX: number,
  facingY: number,
  radius: number,
  angle: number,
  x: number,
  y: number,
): boolean {
  // No direction leads from the origin to itself, so it counts as inside before any angle is
  // compared.
  if (x === originX && y === originY) return true;
  if (getDistance(originX, x, originY, y) > radius) return false;
  const facing = getAngleByPoint(originX, originY, facingX, facingY);
  return turnBetween(facing, getAngleByPoint(originX, originY, x, y)) <= angle / 2;
}

/**
 * The facing only rules out the half behind. The rectangle stays along the axes: half of `width`
 * to either side in y, `height` in x.
 */
export function isInFaceRect(
  originX: number,
  originY: number,
  facingX: number,
  facingY: number,
  x: number,
  y: number,
  width: number,
  height: number,
): boolean {
  const facing = getAngleByPoint(originX, originY, facingX, facingY);
  const ahead = turnBetween(facing, getAngleByPoint(originX, originY, x, y)) <= 90;
  if (!ahead && (x !== originX || y !== originY)) return false;
  return Math.abs(y - originY) <= width / 2 && Math.abs(x - originX) <= height;
}
