/** Cells to each side of the picture in which outlines are compared. */
const FINE = 128;
/** From ahead, from the side, from above: the two axes that are seen. */
const VIEWS = [
  [0, 1],
  [2, 1],
  [0, 2],
] as const;

type Corner = [x: number, y: number];

/** Which cells a body covers, seen along one axis. */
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
  const cornerAt = (i: number): Corner => {
    const at = corners[i]! * 3;
    return [(places[at + across]! - left) * scale, (places[at + up]! - low) * scale];
  };
  const side = ([ax, ay]: Corner, [bx, by]: Corner, x: number, y: number): number =>
    (bx - ax) * (y - ay) - (by - ay) * (x - ax);
  const covered = new Uint8Array(FINE * FINE);
  for (let i = 0; i < corners.length; i += 3) {
    const [a, b, c] = [cornerAt(i), cornerAt(i + 1), cornerAt(i + 2)];
    const area = side(a, b, ...c);
    const [xs, ys] = [0, 1].map((axis) => [a, b, c].map((corner) => corner[axis]!)) as [number[], number[]];
    for (let y = Math.floor(Math.min(...ys)); area && y <= Math.max(...ys); y++) {
      for (let x = Math.floor(Math.min(...xs)); x <= Math.max(...xs); x++) {
        if ([side(a, b, x, y), side(b, c, x, y), side(c, a, x, y)].every((each) => each / area >= 0)) {
          covered[y * FINE + x] = 1;
        }
      }
    }
  }
  return covered;
}

/** The share of a body's outline that fewer triangles between its corners still cover, from where they cover least. */
export function covers(places: Float32Array, all: ArrayLike<number>, few: ArrayLike<number>): number {
  const shares = VIEWS.map((view) => {
    const [whole, rest] = [outline(places, all, view), outline(places, few, view)];
    const count = (cells: Uint8Array): number => cells.reduce((sum, cell) => sum + cell, 0);
    return count(whole.map((cell, i) => cell & rest[i]!)) / count(whole);
  });
  return Math.min(...shares);
}
