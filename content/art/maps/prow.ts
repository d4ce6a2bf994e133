/*
 * Builds a pointed deck in a Scenery of its own and returns the finished result. The half function
 * gives the deck's half width at any z, and both planks and railings take their shape from it, so
 * changing the curve moves them together. The lamp at the tip is added last and can be left out.
 */
import type { Joined } from '../figure/figure';
import { SECTION } from '../geo/loft';
import { Scenery, shadeOf, slab } from './scenery';

/** Where the deck begins and where it ends in a point, and its half width between. */
const [BACK, TIP] = [8, -4.2];
/**
 * Clamping at zero keeps the root real for z in front of the tip. The width grows from 0 at the
 * tip to 3.1 at the back.
 */
const half = (z: number): number => 3.1 * Math.sqrt(Math.max(0, (z - TIP) / (BACK - TIP)));

/** The prow of the flagship, a stage for its crew. */
export function prow(hasLamp = true): Joined {
  const s = new Scenery(5);
  for (let z = TIP + 0.3; z < BACK; z += 0.6) {
    const wide = half(z);
    // This counts planks per half, at least one so that the divisions below hold. The last row,
    // 3.04 to a side, gets six, each about 0.51 wide.
    const planks = Math.max(1, Math.round(wide / 0.55));
    for (let i = 0; i < planks * 2; i++) {
      const x = ((i + 0.5) / planks - 1) * wide;
      const tone = Math.abs(x) < 0.45 ? '#6f7ac0' : '#46539c';
      s.put(
        { c: shadeOf(tone, 0.92 + s.random() * 0.16) },
        slab([x, -0.06, z], [wide / planks / 2 - 0.004, 0.06, 0.296], 0.012, 2),
      );
    }
  }
  for (const d of [1, -1]) {
    const edge = (y: number): [number, number, number][] =>
      Array.from({ length: 9 }, (_, i) => {
        // Squaring i cancels the root in half, so the points step outwards evenly by 3.1 / 8 and
        // crowd near the tip, where the edge turns fastest.
        const z = TIP + ((BACK - TIP) * i * i) / 64;
        return [d * half(z), y, z];
      });
    s.column(edge(-0.05), () => 0.13, { c: '#e8eefc', to: '#8a96c8' }, 24);
    s.column(edge(0.62), () => 0.045, { c: '#ffc85a', surface: 'metal' }, 24);
    // The first point is skipped because both sides meet there at x = 0 and would put two posts in
    // one place.
    for (const [x, , z] of edge(0).slice(1)) {
      s.column(
        [
          [x, 0, z],
          [x, 0.62, z],
        ],
        () => 0.035,
        { c: '#e8eefc', surface: 'metal' },
        1,
        SECTION.hexa,
      );
      s.put({ c: '#ffe9a8', surface: 'glow' }, slab([x, 0.72, z], [0.06, 0.075, 0.06], 0.03));
    }
  }
  if (!hasLamp) return s.finish();
  // the ship's own little lamp leads the way
  s.column(
    [
      [0, -0.1, TIP],
      [0, 0.6, TIP - 0.1],
      [0, 1.2, TIP - 0.4],
    ],
    (t) => 0.1 - t * 0.04,
    { c: '#ffc85a', surface: 'metal' },
    5,
    SECTION.hexa,
  );
  s.put({ c: '#fff4c8', surface: 'glow' }, slab([0, 1.42, TIP - 0.45], [0.14, 0.18, 0.14], 0.06));
  s.put({ c: '#ffc85a', surface: 'metal' }, slab([0, 1.64, TIP - 0.45], [0.19, 0.04, 0.19], 0.02));
  return s.finish();
}
