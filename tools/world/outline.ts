/** Cells to each side of the picture in which outlines are compared. */
const FINE = 128;
/** From ahead, from the side, from above: the two axes that are seen. */
const VIEWS = [
  [0, 1],
  [2, 1],
  [0, 2],
] as const;

/** Which cells a body covers, seen along one axis. Plain numbers, since it looks at millions of cells. */
function outline(
  places: Float32Array,
  corners: ArrayLike<number>,
  [across, up]: readonly [number, number],
): Uint8Array {
  let [left, right, low, high] = [Number.POSITIVE_INFINITY, -Infinity, Number.POSITIVE_INFINITY, -Infinity];
  for (let i = 0; i < places.length; i += 3) {
    left = Math.min(left, places[i + across]!);
    right = Math.max(right, places[i + across]!);
    low = Math.min(low, places[i + up]!);
    high = Math.max(high, places[i + up]!);
  }
  const scale = (FINE - 1) / Math.max(right - left, high - low);
  const x = (i: number): number => (places[corners[i]! * 3 + across]! - left) * scale;
  const y = (i: number): number => (places[corners[i]! * 3 + up]! - low) * scale;
  const covered = new Uint8Array(FINE * FINE);
  for (let i = 0; i < corners.length; i += 3) {
    const [ax, bx, cx] = [x(i), x(i + 1), x(i + 2)];
    const [ay, by, cy] = [y(i), y(i + 1), y(i + 2)];
    // which way round the corners go: inside is on the same side of all three edges
    const turn = Math.sign((bx - ax) * (cy - ay) - (by - ay) * (cx - ax));
    if (!turn) continue;
    const [lastX, lastY] = [Math.max(ax, bx, cx), Math.max(ay, by, cy)];
    for (let py = Math.floor(Math.min(ay, by, cy)); py <= lastY; py++) {
      for (let px = Math.floor(Math.min(ax, bx, cx)); px <= lastX; px++) {
        if (
          turn * ((bx - ax) * (py - ay) - (by - ay) * (px - ax)) >= 0 &&
          turn * ((cx - bx) * (py - by) - (cy - by) * (px - bx)) >= 0 &&
          turn * ((ax - cx) * (py - cy) - (ay - cy) * (px - cx)) >= 0
        ) {
          covered[py * FINE + px] = 1;
        }
      }
    }
  }
  return covered;
}

const count = (cells: Uint8Array): number => cells.reduce((sum, cell) => sum + cell, 0);

/**
 * Tells which share of a body's outline fewer triangles between its corners still cover, from where they cover least.
 */
export function coverageOf(places: Float32Array, all: ArrayLike<number>): (few: ArrayLike<number>) => number {
  const wholes = VIEWS.map((view) => outline(places, all, view));
  return (few) =>
    Math.min(
      ...wholes.map((whole, i) => {
        const rest = outline(places, few, VIEWS[i]!);
        return count(whole.map((cell, at) => cell & rest[at]!)) / count(whole);
      }),
    );
}
