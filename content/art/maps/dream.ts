/*
 * Builds a water sheet with flat rings on it, then on both sides a sand bank, fanned shells,
 * bubbles and a hanging crescent, adding each piece to the passed Scenery. Positions come from
 * fixed tables and the code here rolls no random numbers, so a layout change means editing a table
 * row. The side loop multiplies x by d to mirror the pieces.
 */
import { loft, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** The shore of the sea of dreams: still water with rings in it, shells and moons on strings. */
export function dream(s: Scenery): void {
  const { length: L, width: W } = TILE;
  s.put({ c: '#4a4694' }, slab([0, -0.1, 0], [W / 2 + 1, 0.08, L / 2], 0.001, 10));
  // rings that somebody's steps left
  for (const [x, z, r] of [
    [-2.2, -3.6, 1.5],
    [1.6, -0.6, 1.9],
    [-1.4, 3.4, 1.7],
    [3.4, 4.4, 0.9],
    [-3.9, 0.2, 0.8],
  ] as const)
    for (const share of [1, 0.62, 0.28]) {
      // Sixteen steps need seventeen points: the last repeats the first, which closes the ring.
      // The height -0.015 is just above the water's top at -0.02. For r = 1.5 the three radii are
      // 1.5, 0.93 and 0.42.
      const line = Array.from({ length: 17 }, (_, i): [number, number, number] => {
        const a = (i / 16) * Math.PI * 2;
        return [x + Math.cos(a) * r * share, -0.015, z + Math.sin(a) * r * share];
      });
      s.put(
        { c: share < 0.5 ? '#d8c8ff' : '#9a90e8' },
        loft(line, { section: SECTION.blade, steps: 24, width: () => 0.04, thick: () => 0.02, face: [0, 1, 0] }),
      );
    }
  for (const d of [1, -1]) {
    // the sand begins
    s.put({ c: '#7c689c', to: '#5c4c8c' }, slab([d * 6.9, -0.05, 0], [1.7, 0.12, L / 2], 0.11, 5));
    for (const [x, z, size, c] of [
      [5.7, -4.4, 0.8, '#ffc8d8'],
      [6.3, 3.8, 1.05, '#c8e0ff'],
    ] as const)
      for (let i = -3; i <= 3; i++) {
        // Seven ribs fan out from one root, up to 1.08 radians either way. At size 0.8 the middle
        // tip stands 1 high and the outermost ones about 0.47.
        const a = i * 0.36;
        s.put(
          { c, to: shadeOf(c, 0.62) },
          loft(
            [
              [d * x, 0, z],
              [d * (x + 0.25 * size), size * Math.cos(a) * 0.75, z + size * Math.sin(a) * 0.8],
              [d * (x + 0.05), size * Math.cos(a) * 1.25, z + size * Math.sin(a) * 1.3],
            ],
            { steps: 4, width: (t) => 0.09 + t * 0.14 * size, thick: () => 0.07, face: [d, 0, 0] },
          ),
          50,
        );
      }
    // bubbles with a light asleep in them
    for (const [x, y, z, r, c] of [
      [6.1, 0.8, -1.9, 0.62, '#b8a0ff'],
      [7, 1.9, -0.9, 0.42, '#8ad8ff'],
      [5.4, 0.4, 1.2, 0.3, '#ffb0e0'],
    ] as const) {
      s.solid({ c, surface: 'jelly' }, (b) => b.ball([d * x, y, z], [r, r, r], 'root'), 0.14, 0.05);
      // The core sits half a radius above the centre and reaches 0.66 r, so it stays inside the
      // ball.
      s.put({ c: '#fff2c8', surface: 'glow' }, slab([d * x, y + r * 0.5, z], [r * 0.16, r * 0.16, r * 0.16], 0.03));
    }
    // a moon that hangs from nothing
    s.column(
      [
        [d * 6.6, 4.6, 1.7],
        [d * 6.6, 3.1, 1.7],
      ],
      () => 0.015,
      { c: '#e8dcff' },
      1,
      SECTION.hexa,
    );
    // The sine makes a crescent, widest halfway and thin at both ends; the added 0.01 keeps the
    // tips from shrinking to nothing.
    s.put(
      { c: '#ffe9a8', surface: 'glow' },
      loft(
        [
          [d * 6.3, 3.15, 2],
          [d * 6.75, 2.8, 1.9],
          [d * 6.75, 2.3, 1.9],
          [d * 6.3, 1.98, 2],
        ],
        { steps: 8, width: (t) => 0.2 * Math.sin(t * Math.PI) + 0.01, thick: () => 0.07, face: [0, 0, 1] },
      ),
      60,
    );
  }
}
