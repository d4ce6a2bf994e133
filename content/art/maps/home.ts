/*
 * Builds a round terrace from the middle outwards: a base, a low dais with a glowing rim, three
 * rings of planks, then rails and planters on both sides. The ring helper turns a radius range and
 * a plank count into slabs set around the centre. Pieces go straight into the passed Scenery, and
 * heights are chosen so that each layer sinks into or rests on the one below.
 */
import { loft, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** The terrace of the flagship, where the crew meets between voyages. */
export function home(s: Scenery): void {
  const { length: L } = TILE;
  // rings of light planks around the place where the hero stands
  const ring = (inner: number, outer: number, parts: number, tone: string): void => {
    for (let i = 0; i < parts; i++) {
      const a = ((i + 0.5) / parts) * Math.PI * 2;
      const middle = (inner + outer) / 2;
      // The tangent gives half the side of a polygon with this many sides, measured at the middle
      // radius; 0.02 off each end leaves a seam. Twenty planks from 1.5 to 2.5 get 0.158 * 2 -
      // 0.02, about 0.297.
      const half = Math.tan(Math.PI / parts) * middle - 0.02;
      const c = shadeOf(tone, 0.94 + s.random() * 0.12);
      s.put(
        { c },
        slab(
          [Math.sin(a) * middle, -0.08, Math.cos(a) * middle],
          [half, 0.08, (outer - inner) / 2 - 0.015],
          0.025,
          2,
          a,
        ),
      );
    }
  };
  s.put({ c: '#3c4a78' }, slab([0, -0.22, 0], [7.4, 0.1, L / 2], 0.02, 8));
  s.column(
    [
      [0, -0.2, 0],
      [0, 0.04, 0],
      [0, 0.06, 0],
      [0, 0.061, 0],
    ],
    (t) => (t > 0.96 ? 0.001 : t > 0.9 ? 1.28 : 1.34),
    { c: '#c4cfe8' },
    8,
    SECTION.fine,
  );
  // This disc is wider than the dais but lower, 1.42 against 1.34 and 0.035 against 0.06, so only
  // a thin glowing rim shows.
  s.column(
    [
      [0, 0.0, 0],
      [0, 0.035, 0],
    ],
    () => 1.42,
    { c: '#ffd27a', surface: 'glow' },
    1,
    SECTION.fine,
  );
  // Plank counts grow with the radius to keep widths alike, about 0.6 to 0.7, and the rings stand
  // 0.05 apart.
  ring(1.5, 2.5, 20, '#b98a68');
  ring(2.55, 3.6, 28, '#a87a5c');
  ring(3.65, 4.8, 36, '#b98a68');
  for (const d of [1, -1]) {
    // rail with lamps, behind it plants from many worlds
    s.column(
      [
        [d * 6.2, 0.95, -L / 2],
        [d * 6.2, 0.95, L / 2],
      ],
      () => 0.06,
      { c: '#ffd27a', surface: 'metal' },
      1,
    );
    for (let z = -5; z <= 5; z += 2) {
      s.column(
        [
          [d * 6.2, -0.1, z],
          [d * 6.2, 0.95, z],
        ],
        () => 0.05,
        { c: '#e8ecf8', surface: 'metal' },
        1,
        SECTION.hexa,
      );
      // The lamp's underside is at 1.01, exactly the top of the rail.
      s.put({ c: '#7ad8ff', surface: 'glow' }, slab([d * 6.2, 1.08, z], [0.07, 0.07, 0.07], 0.035));
    }
    for (const z of [-4, -0.4, 3.6]) {
      const x = d * 5.4;
      s.block([x, 0.2, z], [0.42, 0.3, 0.7], { c: '#d4dcf0', to: '#8a96c0' }, 0.1);
      for (let i = 0; i < 9; i++) {
        const a = s.random() * 6.28;
        const long = 0.5 + s.random() * 0.5;
        // The second roll happens only when the first misses, so a quarter of the leaves are pink
        // on average and each green gets three eighths.
        const c = s.random() < 0.25 ? '#f08ab0' : s.random() < 0.5 ? '#58b87a' : '#3f9a72';
        // Roots spread at most 0.45 either way, inside the planter's half length of 0.7, and start
        // at 0.4, below its top at 0.5.
        const from = z + (s.random() - 0.5) * 0.9;
        s.put(
          { c, to: shadeOf(c, 0.6) },
          loft(
            [
              [x, 0.4, from],
              [x + Math.cos(a) * long * 0.2, 0.45 + long * 0.7, from + Math.sin(a) * long * 0.2],
              [x + Math.cos(a) * long * 0.7, 0.4 + long * 0.75, from + Math.sin(a) * long * 0.7],
            ],
            {
              section: SECTION.blade,
              steps: 3,
              width: (t) => 0.11 * Math.sin(Math.min(1, t + 0.15) * Math.PI * 0.92),
              thick: () => 0.01,
              face: [0, 1, 0],
            },
          ),
          50,
        );
      }
    }
  }
}
