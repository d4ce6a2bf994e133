/** Fits clothes and armour to the bodies that wear them, so that nothing cuts through them. */
import { subdivide } from '../geo/loft';
import type { Tri } from '../geo/mesh';
import type { Solid, V3 } from '../geo/solid';

/** How far a place is from the surface of a body; less than nothing inside. */
export type Away = (x: number, y: number, z: number) => number;

/** Several bodies as one. */
export const together =
  (...bodies: readonly Solid[]): Away =>
  (x, y, z) => {
    let low = 1e3;
    for (const body of bodies) low = Math.min(low, body.at(x, y, z));
    return low;
  };

/** A shell everywhere as thick over a body, around `c` as far as `r`; slices cut it to size. */
export function shell(s: Solid, from: Away, thick: number, bone: string, c: V3, r: number): Solid {
  return s.field((x, y, z) => from(x, y, z) - thick, bone, c, r);
}

/** What lies this much further out is moved, too: thick things stay thick. */
const SOFT = 0.024;
const STEP = 0.002;
/** Bends triangles until they keep a distance from a body. */
export function lifted(t: Tri, from: Away, gap: number, fine = 0.036): Tri {
  const out = subdivide(t, fine);
  const { pos } = out;
  for (let i = 0; i < pos.length; i += 3) {
    for (let round = 0; round < 3; round++) {
      const [x, y, z] = [pos[i]!, pos[i + 1]!, pos[i + 2]!];
      const d = from(x, y, z);
      if (d >= gap + SOFT) break;
      const wanted = round ? Math.max(d, gap) : gap + SOFT * Math.exp((d - gap - SOFT) / SOFT);
      const way = [
        from(x + STEP, y, z) - from(x - STEP, y, z),
        from(x, y + STEP, z) - from(x, y - STEP, z),
        from(x, y, z + STEP) - from(x, y, z - STEP),
      ];
      const length = Math.hypot(...way) || 1;
      for (let k = 0; k < 3; k++) pos[i + k]! += (way[k]! / length) * (wanted - d);
    }
  }
  return out;
}
