/*
 * Lays a glowing sheet under a honeycomb of stone columns, then adds spires, fire bowls and a long
 * pipe on each side. The columns start at -0.4, below the sheet's top at -0.22, so the glow shows
 * between them and where one is left out. Everything goes into the passed Scenery, and x offsets
 * are multiplied by d for the side pieces.
 */
import { loft, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** The foundry star: black stone over glowing rivers. */
export function forge(s: Scenery): void {
  const { length: L, width: W } = TILE;
  s.put({ c: '#ff7a2a', surface: 'glow' }, slab([0, -0.3, 0], [W / 2 + 1, 0.08, L / 2], 0.001));
  // six-sided columns of cooled stone, sunk a little here and there
  const r = 0.86;
  for (let row = 0; row < 8; row++) {
    for (let x = -4; x <= 4; x++) {
      // Odd rows shift by half the 1.51 pitch, so their columns sit between those of the rows
      // beside them.
      const cx = x * r * 1.76 + (row % 2 ? r * 0.88 : 0);
      const cz = (row + 0.5) * 1.5 - L / 2;
      const away = Math.abs(cx) > 4.7;
      if (away && s.random() < 0.5) continue;
      // Columns on the way sink 0.03 at most, which keeps the footing level; outer ones end
      // anywhere from -0.16 to 0.34.
      const top = away ? -0.16 + s.random() * 0.5 : -s.random() * 0.03;
      const tone = shadeOf(s.random() < 0.25 ? '#6a4f58' : '#5a4652', 0.88 + s.random() * 0.24);
      // The radius steps from 0.82 to 0.77 for a bevelled rim, then to 0.001 over the last sliver
      // of height, which closes the top as a flat face.
      s.column(
        [
          [cx, -0.4, cz],
          [cx, top - 0.05, cz],
          [cx, top, cz],
          [cx, top + 0.001, cz],
        ],
        (t) => (t > 0.96 ? 0.001 : t > 0.85 ? r - 0.09 : r - 0.04),
        { c: tone, to: '#c8482a', span: [-0.36, -0.06] },
        7,
        SECTION.hexa,
      );
    }
  }
  for (const d of [1, -1]) {
    for (const [z, tall, lean] of [
      [-4.6, 2.9, 0.3],
      [-3.6, 1.5, -0.2],
      [0.4, 3.6, -0.3],
      [1.5, 1.3, 0.4],
      [4.6, 2.2, 0.2],
    ] as const) {
      const x = d * (6.3 + s.random() * 0.5);
      s.put(
        { c: '#4a3844', to: '#d8542a' },
        loft(
          [
            [x, -0.3, z],
            [x + d * 0.1, tall * 0.5, z + lean * 0.4],
            [x - d * 0.2, tall, z + lean],
          ],
          { section: SECTION.hexa, steps: 3, width: (t) => 0.62 * (1.04 - t) },
        ),
        25,
      );
    }
    for (const z of [-1.8, 3]) {
      const x = d * 5.1;
      // The parts overlap so that no gap shows: the block ends at 0.5 and the bowl starts at 0.45,
      // while the flame starts at 0.9, below the rim at 0.95.
      s.block([x, 0.2, z], [0.3, 0.3, 0.3], { c: '#6a5a68', surface: 'metal' }, 0.08);
      s.column(
        [
          [x, 0.45, z],
          [x, 0.7, z],
          [x, 0.95, z],
        ],
        (t) => 0.16 + t * 0.22,
        { c: '#8a6a58', surface: 'metal' },
        3,
        SECTION.hexa,
      );
      s.put(
        { c: '#ffc04a', surface: 'glow' },
        loft(
          [
            [x, 0.9, z],
            [x + 0.06, 1.25, z],
            [x, 1.65, z],
          ],
          { section: SECTION.hexa, steps: 4, width: (t) => 0.3 * (1.03 - t) },
        ),
        60,
      );
    }
    s.column(
      [
        [d * 7.1, 0.9, -L / 2],
        [d * 7.1, 0.9, L / 2],
      ],
      () => 0.22,
      { c: '#7a5a4c', surface: 'metal' },
      1,
    );
  }
}
